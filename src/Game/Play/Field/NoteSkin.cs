using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Storage;

namespace Hitline.Game.Play;

/// <summary>The pictures of one lane, and the colour in which the player wants them.</summary>
/// <param name="Glow">Of the lane while a note is held in it, and of splashes.</param>
public sealed record LaneLook(Atlas Page, string Name, Color Tint, Color Glow)
{
    readonly Sprite[] heads = Pictures(Page, $"head-{Name}"), opponentHeads = Pictures(Page, $"head-opponent-{Name}");

    /// <summary>Of a head that moves, two pictures take turns every half second.</summary>
    public Sprite Head => heads[(int)(GameTime.Now * 2) % heads.Length];
    public Sprite OpponentHead => opponentHeads[(int)(GameTime.Now * 2) % opponentHeads.Length];
    public Sprite Hold { get; } = Page[$"hold-{Name}"];
    public Sprite Cap { get; } = Page[$"cap-{Name}"];
    public Sprite OpponentHold { get; } = Page[$"hold-opponent-{Name}"];
    public Sprite OpponentCap { get; } = Page[$"cap-opponent-{Name}"];
    public Sprite Unlit { get; } = Page[$"unlit-{Name}"];
    public Sprite Receptor { get; } = Page[$"receptor-{Name}"];
    public Sprite PressedReceptor { get; } = Page[$"receptor-pressed-{Name}"];

    static Sprite[] Pictures(Atlas page, string name) => page.Has(name + "-2") ? [page[name], page[name + "-2"]] : [page[name]];
}

/// <summary>How notes and the hit line look, lane by lane.</summary>
public sealed class NoteSkin
{
    static readonly (string Name, Color Glow)[] lanes =
        [("left", Color.Hex("#FFE98F")), ("down", Color.Hex("#6FE0E2")), ("up", Color.Hex("#A98BFF")), ("right", Color.Hex("#FF6A45"))];

    /// <param name="glows">In place of the usual ones.</param>
    NoteSkin(Atlas page, IReadOnlyList<Color> glows, Func<int, Color> tint) => Lanes =
        [.. lanes.Select((lane, number) => new LaneLook(page, lane.Name, tint(number), (number < glows.Count ? glows[number] : lane.Glow) * tint(number)))];

    public IReadOnlyList<LaneLook> Lanes { get; }

    public static NoteSkin Default => field ??= new(Atlas.Get("run"), [], _ => Color.White);

    /// <summary>The skin in use, with the player's own colours; the usual one when it is missing.</summary>
    public static NoteSkin Chosen() => SelectedCosmetics.Instance.notes.GetCustom() is { } chosen ? Of(chosen) : Default;

    public static NoteSkin Of(CharacterResource choice) =>
        new(Atlas.Get(choice.Drawing), choice.laneColors, lane => PlayerDataStore.GetNoteColor($"{choice.id}_{lane}"));
}
