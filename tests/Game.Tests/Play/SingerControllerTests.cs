using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Tests;

public sealed class SingerControllerTests : RunTest
{
    sealed class Recorded : MusicPlayer
    {
        public float Voices { get; private set; } = -1;

        public override void SetVolume(bool voice, float volume) => Voices = volume;
    }

    [Theory]
    [InlineData("", Side.Player, -1)] // both have voices of their own
    [InlineData("klatch", Side.Player, -1)]
    [InlineData("klatch", Side.Opponent, 1)]
    [InlineData("rio", Side.Player, 1)]
    public void The_voice_track_is_turned_up_only_for_singers_whose_own_voice_is_off(string silent, Side side, float expected)
    {
        if (silent.Length > 0) Base.Prefs.SetInt("CharacterVoice" + silent, 0);
        OpenSong("sideways");
        var recorded = NewNode().Add(new Recorded());
        Game.musicController.musicPlayer = recorded;
        var note = Game.CurrentRun.Lanes.All.First(note => note.Side == side);
        new SingerController(Game).Show(new(RunEventType.Hit, 0, side, note.Lane, note));
        Assert.Equal(expected, recorded.Voices);
    }

    [Fact]
    public void The_health_bar_shows_who_sang_last()
    {
        Play();
        var vesper = Cast.Build("vesper").Get<Character>()!;
        vesper.Node.SetParent(Game.mapData.Node);
        vesper.tags = ["moth"];
        Game.mapData.myPlayers.Add(vesper);
        Game.CurrentRun.Lanes.All.First(note => note.Side == Side.Player).Data.note_tag = "moth";
        Game.AutoPlay();
        RunUntil(() => Game.combo > 0);
        Assert.Equal(vesper.icon[0], Ui.healthBar.myIcon.Sprite);
    }
}
