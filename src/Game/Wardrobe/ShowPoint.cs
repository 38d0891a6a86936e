using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Characters;

namespace Hitline.Game.Wardrobe;

/// <summary>What is shown on stages: characters, the stages themselves, and who sings a song.</summary>
static class ShowPoint
{
    /// <summary>Down to the water.</summary>
    public const float Height = 940;

    /// <summary>A character against its size in a run.</summary>
    const float Size = 1.18f;
    const float PixelsPerUnit = Height / (Measures.HalfHeight - Measures.WaterLine);
    const float PosterSize = 420;

    static readonly Vector2 front = new(0, 0.83f);

    public static void Singer(Node place, CharacterResource chosen) => SetStage(place, new() { myPlayer = Stand(chosen.Drawing), opPlayer = new() });

    public static void Opponent(Node place, CharacterResource chosen) => SetStage(place, new() { myPlayer = new(), opPlayer = Stand(chosen.Drawing) });

    /// <summary>The stage of a song, without anybody on it.</summary>
    public static void Stage(Node place, CharacterResource song) =>
        SetStage(place, new() { backdrop = BackdropOf(song), myPlayer = new(), opPlayer = new() });

    /// <summary>The large shape in its sky.</summary>
    public static string IconOfStage(CharacterResource song) => $"stage-{BackdropOf(song)}-2/moon";

    /// <summary>Of a song that leads through several places, the last one: the first may be that of another.</summary>
    static string BackdropOf(CharacterResource song)
    {
        var stage = StageRecord.Load(song.id, "");
        return stage.script.listMapId is [.., var last] ? StageRecord.Read(last.mapId).backdrop : stage.backdrop;
    }

    public static void Song(Node place, CharacterResource song)
    {
        var stage = StageRecord.Load(song.id, "");
        SetStage(place, new() { backdrop = stage.backdrop, myPlayer = new(), opPlayer = Stand(stage.opPlayer.character) });
    }

    /// <summary>Who is still to be won hangs there as a picture.</summary>
    public static void Closed(Node place, CharacterResource closed)
    {
        SetStage(place, new() { myPlayer = new(), opPlayer = new() });
        var poster = place.Plate("poster", "panel").Sized(PosterSize, PosterSize).Bottom(170);
        var portrait = Portrait.Add(poster, PosterSize - 48);
        portrait.Node.Center();
        portrait.Show(closed.iconSprite);
    }

    static StageSinger Stand(string id) => new() { character = id, at = front, scale = Size * CastRecord.Load(id).characterSelectionScale };

    /// <summary>Who is there sings to the menu's music.</summary>
    static void SetStage(Node place, StageRecord record)
    {
        record.companionPlayer = new();
        var stage = StageBuilder.Build(record);
        if (stage.myPlayer is null) stage.SwapCharacter();
        stage.Node.LocalScale = new(PixelsPerUnit);
        stage.Node.LocalPosition = new(0, -Measures.HalfHeight * PixelsPerUnit);
        stage.Node.SetParent(place, keepWorldPlace: false);
        var beat = MenuStage.AddBeat(stage.Node, Tune.Menu);
        beat.AddRange(stage.MovingOnBeat);
        beat.Add(new Node("serenade", stage.Node).Add(new Serenade(stage)).Node);
    }
}
