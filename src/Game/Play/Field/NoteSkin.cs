using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Storage;

namespace Hitline.Game.Play;

/// <summary>The sprites of one lane, and the colour that the player has chosen for them.</summary>
/// <param name="Glow">Colour of splashes, and of the lane while a note is held.</param>
public sealed record LaneSkin(Atlas Page, string Name, Color Tint, Color Glow)
{
    readonly Sprite[] heads = Page.Frames($"head-{Name}"), opponentHeads = Page.Frames($"head-opponent-{Name}"),
        holds = Page.Frames($"hold-{Name}"), opponentHolds = Page.Frames($"hold-opponent-{Name}"),
        caps = Page.Frames($"cap-{Name}"), opponentCaps = Page.Frames($"cap-opponent-{Name}");

    public Sprite Head => FrameAnimation.CurrentPicture(heads);
    public Sprite OpponentHead => FrameAnimation.CurrentPicture(opponentHeads);
    public Sprite Hold => FrameAnimation.CurrentPicture(holds);
    public Sprite Cap => FrameAnimation.CurrentPicture(caps);
    public Sprite OpponentHold => FrameAnimation.CurrentPicture(opponentHolds);
    public Sprite OpponentCap => FrameAnimation.CurrentPicture(opponentCaps);
    public Sprite Unlit { get; } = Page[$"unlit-{Name}"];
    public Sprite Receptor { get; } = Page[$"receptor-{Name}"];
    public Sprite PressedReceptor { get; } = Page[$"receptor-pressed-{Name}"];
}

/// <summary>How notes and the hit line look, lane by lane.</summary>
public sealed class NoteSkin
{
    static readonly (string Name, Color Glow)[] lanes =
    [
        ("left", Color.Hex("#FFE98F")), ("down", Color.Hex("#6FE0E2")),
        ("up", Color.Hex("#A98BFF")), ("right", Color.Hex("#FF6A45")),
    ];

    /// <param name="glows">Glow colours lane by lane; lanes without one keep the default.</param>
    NoteSkin(Atlas page, IReadOnlyList<Color> glows, Func<int, Color> tint)
    {
        Lanes = [.. lanes.Select((lane, number) => NewLane(lane.Name, number, lane.Glow))];

        LaneSkin NewLane(string name, int number, Color usualGlow)
        {
            var glow = number < glows.Count ? glows[number] : usualGlow;
            return new(page, name, tint(number), glow * tint(number));
        }
    }

    public IReadOnlyList<LaneSkin> Lanes { get; }

    public static NoteSkin Default => field ??= new(Atlas.Get("run"), [], _ => Color.White);

    /// <summary>The player's chosen skin and colours; otherwise the stage's own notes, or the default skin.</summary>
    /// <param name="stage">The stage of the song, which may have notes of its own.</param>
    public static NoteSkin Chosen(StageRecord? stage = null)
    {
        if (SelectedCosmetics.Instance.Notes is { } chosen) return Of(chosen);
        return stage is { notes.Length: > 0 } ? new(Atlas.Get(stage.notes), stage.laneColors, _ => Color.White) : Default;
    }

    public static NoteSkin Of(CharacterResource choice) =>
        new(Atlas.Get(choice.Drawing), choice.laneColors, lane => PlayerDataStore.GetNoteColor($"{choice.id}_{lane}"));
}
