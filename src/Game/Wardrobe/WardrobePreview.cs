using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;

namespace Hitline.Game.Wardrobe;

/// <summary>Shows characters, stages and the singers of songs at the top of the wardrobe.</summary>
static class WardrobePreview
{
    /// <summary>Pixels from the top of the screen to the water.</summary>
    public const float Height = 940;

    /// <summary>Scale of a character, compared with a run.</summary>
    const float Size = 1.18f;
    const float PixelsPerUnit = Height / (Metrics.HalfHeight - Metrics.WaterLine);
    const float PosterSize = 420;

    static readonly Vector2 front = new(0, 0.83f);

    public static void Singer(Node parent, CharacterResource chosen) =>
        SetStage(parent, new() { myPlayer = SingerOf(chosen.Drawing), opPlayer = new() });

    public static void Opponent(Node parent, CharacterResource chosen) =>
        SetStage(parent, new() { myPlayer = new(), opPlayer = SingerOf(chosen.Drawing) });

    /// <summary>Shows the stage of a song, without characters.</summary>
    public static void Stage(Node parent, CharacterResource song) =>
        SetStage(parent, new() { backdrop = BackdropOf(song), myPlayer = new(), opPlayer = new() });

    /// <summary>Returns the picture of the large shape in the stage's sky.</summary>
    public static string IconOfStage(CharacterResource song) => $"stage-{BackdropOf(song)}-2/moon";

    /// <summary>The backdrop of a song. With several stages, it is the last one's, as the first may be another song's.</summary>
    static string BackdropOf(CharacterResource song)
    {
        var stage = StageRecord.Load(song.id, "");
        return stage.script.listMapId is [.., var last] ? StageRecord.Read(last.mapId).backdrop : stage.backdrop;
    }

    public static void Song(Node parent, CharacterResource song)
    {
        var stage = StageRecord.Load(song.id, "");
        SetStage(parent, new() { backdrop = stage.backdrop, myPlayer = new(), opPlayer = SingerOf(stage.opPlayer.character) });
    }

    /// <summary>Shows an item that is locked or not downloaded as a picture on an empty stage.</summary>
    public static void Closed(Node parent, CharacterResource closed)
    {
        SetStage(parent, new() { myPlayer = new(), opPlayer = new() });
        var poster = parent.Plate("poster", "panel").Sized(PosterSize, PosterSize).Bottom(170);
        var portrait = Portrait.Add(poster, PosterSize - 48);
        portrait.Node.Center();
        portrait.Show(closed.iconSprite);
    }

    static StageSinger SingerOf(string id) =>
        new() { character = id, at = front, scale = Size * CastRecord.Load(id).characterSelectionScale };

    /// <summary>Builds a stage, on which the character sings to the music of the menu.</summary>
    static void SetStage(Node parent, StageRecord record)
    {
        record.companionPlayer = new();
        var stage = StageBuilder.Build(record);
        if (stage.myPlayer is null) stage.SwapCharacter();
        stage.Node.LocalScale = new(PixelsPerUnit);
        stage.Node.LocalPosition = new(0, -Metrics.HalfHeight * PixelsPerUnit);
        stage.Node.SetParent(parent, keepWorldTransform: false);
        var beat = MenuStage.AddBeat(stage.Node, Tune.Menu);
        beat.AddRange(stage.BeatListeners);
        beat.Add(new Node("singing", stage.Node).Add(new MenuSinging(stage)).Node);
    }
}
