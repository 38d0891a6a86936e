using Hitline.Studio.Music.Band;
using Hitline.Studio.Music.Score;
using Hitline.Studio.Music.Sound;
using Hitline.Studio.Music.Voices;

namespace Hitline.Studio.Music;

/// <summary>The recording of a piece: one track with the band and one with the singers.</summary>
public sealed record Recording(Stereo Band, Stereo Voices)
{
    /// <summary>Silence at the start of a song, in seconds, as encoders and players may lose the beginning of a file.</summary>
    const double SilentStart = 0.025;

    public static Recording Of(Song song)
    {
        Stereo opponent = null!, player = null!;
        BandPlayer band = null!;
        Parallel.Invoke(
            () => opponent = Sing(song, Part.Opponent),
            () => player = Sing(song, Part.Player),
            () => band = new BandPlayer(song));
        var dry = Pan(opponent, player);
        var voices = AddRoom(dry, (int)(song.Bars[0].BeatLength * Stereo.Rate));
        var mix = band.Mix(dry);
        if (song.IsSung && mix.Left.AsSpan(0, (int)(SilentStart * Stereo.Rate)).ContainsAnyExcept(0f))
            throw new ScoreError($"{song.Id}: the first 25 ms must be silent; begin with a rest");
        Master.Finish(mix, voices, [.. song.Bars.Select(bar => (bar.Start, bar.Level))]);
        return song.Loops ? new(SecondRound(mix), SecondRound(voices)) : new(mix, voices);
    }

    public Stereo Sum()
    {
        var sum = Band.Cut(0, Band.Length);
        sum.Add(Voices);
        return sum;
    }

    static Stereo Sing(Song song, Part part) => Singer.Sing(song.Cast[part], song.NotesOf(part), song.Length);

    static Stereo Pan(Stereo opponent, Stereo player)
    {
        Pan(opponent, Part.Opponent);
        Pan(player, Part.Player);
        player.Add(opponent);
        player.Filter(Filter.High(110), Filter.Peak(3300, 1, -1), Filter.Shelf(5000, 3));
        return player;
    }

    /// <summary>Pans a singer as on the stage: the player a little to the left, the opponent a little to the right.</summary>
    public static void Pan(Stereo singer, Part part)
    {
        float near = (float)Stereo.Gain(1.8), far = 1 / near;
        var (left, right) = part == Part.Opponent ? (far, near) : (near, far);
        for (var i = 0; i < singer.Length; i++)
        {
            singer.Left[i] *= left;
            singer.Right[i] *= right;
        }
    }

    /// <summary>Adds an echo from the other side one beat later, and the reverb of a small room.</summary>
    static Stereo AddRoom(Stereo dry, int beat)
    {
        var voices = dry.Cut(0, dry.Length);
        for (var i = beat; i < voices.Length; i++)
        {
            voices.Left[i] += 0.07f * dry.Right[i - beat];
            voices.Right[i] += 0.07f * dry.Left[i - beat];
        }
        new Reverb(Seconds: 0.9, Level: 0.16, Brightness: 0.6, Delay: 0.018).AddTo(dry, voices);
        return voices;
    }

    static Stereo SecondRound(Stereo sound) => sound.Cut(sound.Length / 2, sound.Length / 2);
}
