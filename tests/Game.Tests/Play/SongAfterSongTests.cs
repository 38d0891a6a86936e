using Hitline.Base;
using Hitline.Engine;
using Hitline.Rules.Config;

namespace Hitline.Game.Tests;

public sealed class SongAfterSongTests : RunTest
{
    [Fact]
    public void Earlier_songs_do_not_change_how_a_song_plays_or_looks()
    {
        AdjustChoice = choice => choice with { isBotPlay = true };
        var alone = PlaySome("wingbeat", GameMode.FreePlay);
        PlaySome("last-lantern", GameMode.FreePlay);
        PlaySome("pinch", GameMode.FreePlayLandscape);
        PlaySome("pay-the-crow", GameMode.FreePlayNoteUp);
        PlaySome("wingbeat", GameMode.TwoRumbler);
        PlaySome("wingbeat", GameMode.FreePlayShottingGame);
        Assert.Equal(alone, PlaySome("wingbeat", GameMode.FreePlay));
    }

    /// <summary>Plays 20 s of a song, then returns the score, the health and everything that is visible.</summary>
    List<string> PlaySome(string song, GameMode mode)
    {
        Dice.Shared = new(1);
        Play(song, mode);
        RunUntil(() => Game.CurrentRun.Now > 20);
        return
        [
            $"{Game.score} points, health {Game.CurrentRun.Health.Current}",
            .. Scenes.FindAll<SpriteView>().Select(view => $"{view.Node.Name}: {view.Sprite?.Name}, {view.Color}"),
            .. Scenes.FindAll<Label>().Select(label => $"{label.Node.Name}: {label.Text}, {label.Color}"),
        ];
    }
}
