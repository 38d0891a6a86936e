using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

public enum GameState { PREPARING = 0, PLAYING = 1, PAUSE = 2, GAME_OVER = 3, PRE_GAME_OVER = 4, PAUSE_TUTORIAL = 5 }

/// <summary>The music of a run: the song's player, or a stand-in that only counts.</summary>
public interface IMusic
{
    /// <summary>Seconds of the song that are heard now.</summary>
    double Position { get; }

    /// <summary>Seconds of the song that are heard in one second. A new speed is heard as soon as can be.</summary>
    float Speed { get; set; }

    /// <summary>Starts the music, or lets it go on, so that it is heard in so many seconds, or as soon as can be.</summary>
    void Play(double heardIn);

    void Pause();
    void Seek(double seconds);
}

/// <summary>
/// Decides how far the run goes in a frame: nowhere while it is counted in or paused, with the frames while the
/// first notes travel in silence, and with the music from then on. Each frame: <see cref="Read"/>, then
/// <see cref="Handle"/> for every touch, then <see cref="Finish"/>.
/// </summary>
public sealed class RunClock(Run run, IMusic music)
{
    const double CountIn = 2;
    /// <summary>The song ends this long before its last sample.</summary>
    public const double Tail = 0.1;
    /// <summary>The last second of a song brings no new notes.</summary>
    const double NoNewNotes = 1;

    /// <summary>Sound needs some time from its start until it is heard, so it is asked for this long before.</summary>
    const double Ahead = 0.25;

    /// <summary>The music has begun to sound once it is this far on.</summary>
    const double Joined = 0.001;

    double until, delay, latency;
    /// <summary>Where the music was put last, in its own seconds: it is heard from there on.</summary>
    double joinsAt;
    /// <summary>Seconds of the song that go by in one second of this frame.</summary>
    double pace = 1;
    bool isStarted, hasMoved, sounds;
    /// <summary>Goes back to its hint after the pause.</summary>
    bool pausedAtHint;
    bool awaitsTouch;

    public GameState State { get; private set; } = GameState.PREPARING;

    /// <summary>Seconds left of the count-in.</summary>
    public double Wait { get; private set; }

    /// <summary>The count-in goes on; without one, preparing means loading.</summary>
    public bool IsCountingIn { get; private set; }

    /// <summary>Seconds of the song, at its present speed.</summary>
    double Delay => delay - latency * (1 - run.GameSpeed.At(run.Now));

    /// <summary>Notes travel in silence up to this time of the run.</summary>
    double MusicJoins => joinsAt - Delay;

    /// <summary>The part of the music that is played; empty until the music is loaded.</summary>
    public PlayRange Range { get; private set; }

    /// <summary>Chooses the part of the song to play, once the music is loaded.</summary>
    /// <param name="delay">Seconds by which notes come after their place in the music.</param>
    /// <param name="latency">As much of it comes from the player's device: that passes at any speed of the song.</param>
    public void Begin(PlayRange range, double delay, double latency = 0)
    {
        (Range, this.delay, this.latency) = (range, delay, latency);
        var end = range.End - Tail - delay;
        if (range.Start > 0) run.Skip(range.Start);
        run.Begin(range.Start - delay, end, end - NoNewNotes);
        SeekMusic();
    }

    /// <summary>The player, or another output, has changed the delay while the run stood still.</summary>
    public void SetDelay(double seconds, double latency = 0)
    {
        run.Shift(delay - seconds);
        (delay, this.latency) = (seconds, latency);
        Silence();
        SeekMusic();
    }

    /// <summary>Counts in and starts, or goes on after a loss. A pause puts it off.</summary>
    public void Start()
    {
        isStarted = true;
        if (State != GameState.PAUSE) StartCountIn();
    }

    public void Pause()
    {
        if (State is GameState.GAME_OVER or GameState.PRE_GAME_OVER) return;
        if (State != GameState.PAUSE) pausedAtHint = State == GameState.PAUSE_TUTORIAL;
        if (State == GameState.PLAYING) run.StepBack();
        State = GameState.PAUSE;
        IsCountingIn = false;
        Silence();
        SeekMusic();
    }

    public void Resume()
    {
        if (State != GameState.PAUSE) return;
        State = pausedAtHint ? GameState.PAUSE_TUTORIAL : GameState.PREPARING;
        if (pausedAtHint) run.GoOn();
        else if (isStarted) StartCountIn();
    }

    /// <summary>Holds the run for a hint.</summary>
    /// <param name="awaitsTouch">A touch goes on; without that none counts.</param>
    public void PauseTutorial(bool awaitsTouch = true)
    {
        if (State == GameState.PAUSE_TUTORIAL) this.awaitsTouch |= awaitsTouch;
        if (State != GameState.PLAYING) return;
        (State, this.awaitsTouch) = (GameState.PAUSE_TUTORIAL, awaitsTouch);
        run.IsWaiting = true;
        Silence();
        SeekMusic();
    }

    public void ResumeTutorial()
    {
        if (State == GameState.PAUSE && pausedAtHint) pausedAtHint = run.IsWaiting = false; // it was closed as the pause began
        if (State != GameState.PAUSE_TUTORIAL) return;
        State = GameState.PLAYING;
        run.IsWaiting = false;
        run.GoOn();
    }

    /// <summary>Waits for a singer who stands alone, at each note until it is sung.</summary>
    public void Hear(in Happening happening)
    {
        if (!run.Rules.WaitsForSinger || happening.Side != Side.Player) return;
        if (happening is { What: What.AtLine, Note: { State: NoteState.Coming, Hurts: false } }) PauseTutorial();
        else if (happening.What == What.Hit) ResumeTutorial();
    }

    /// <summary>Goes back by some seconds of music and waits for <see cref="Start"/>.</summary>
    /// <param name="spares">For a while nothing hurts.</param>
    public void Rewind(double seconds, bool spares = true)
    {
        run.Rewind(seconds, spares);
        State = GameState.PREPARING;
        IsCountingIn = isStarted = hasMoved = false;
        Silence();
        SeekMusic();
    }

    /// <summary>Leaves out some seconds of the song, and the notes on their way.</summary>
    public void Skip(double seconds)
    {
        run.Skip(seconds);
        SeekMusic();
    }

    /// <summary>Goes to any time of the music; the notes after it come, also those already played.</summary>
    public void Jump(double to)
    {
        if (State == GameState.PAUSE_TUTORIAL) State = GameState.PLAYING;
        pausedAtHint = run.IsWaiting = false; // the note of the hint may not come again
        run.Jump(to - delay);
        SeekMusic();
    }

    /// <summary>The sound has moved to another device: a run that was playing goes back and waits for <see cref="Start"/>.</summary>
    public bool ChangeDevice()
    {
        if (State != GameState.PLAYING) return false;
        Rewind(GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
        return true;
    }

    /// <summary>The song time up to which this frame goes.</summary>
    public double Read(double frameSeconds)
    {
        until = run.Now;
        if (IsCountingIn && (Wait -= frameSeconds) > 0) StartMusic(Wait);
        else if (IsCountingIn)
        {
            (State, IsCountingIn) = (GameState.PLAYING, false);
            frameSeconds = -Wait;
            run.GoOn();
        }
        if (State != GameState.PLAYING) return until;

        hasMoved = true;
        var position = music.Position;
        var heard = position < Range.End - Joined ? position - Delay : run.End; // else a faster song would never come to its end
        var travelsInSilence = run.Now < MusicJoins && position <= joinsAt + Joined;
        pace = travelsInSilence ? run.GameSpeed.At(run.Now) : music.Speed;
        until = travelsInSilence ? Math.Min(MusicJoins, run.Now + frameSeconds * pace) : Math.Max(run.Now, heard);
        StartMusic(0);
        return until;
    }

    /// <summary>The moment of the song so many seconds before the end of this frame.</summary>
    public double TimeBefore(double secondsAgo) => until - secondsAgo * pace;

    /// <summary>Gives the run a touch that happened so many seconds before the end of this frame.</summary>
    public void Handle(in LaneTouch touch, double secondsAgo)
    {
        if (State == GameState.PLAYING) run.Handle(touch with { Time = TimeBefore(secondsAgo) });
        else if (State == GameState.PAUSE_TUTORIAL && awaitsTouch) run.Handle(touch with { Time = run.Now });
        else run.Rest(touch);
    }

    /// <summary>Advances the run to the frame's end. If it stops before, the music goes back to that moment.</summary>
    public void Finish()
    {
        if (State is not (GameState.PLAYING or GameState.PAUSE_TUTORIAL)) return;
        run.Advance(State == GameState.PLAYING ? until : run.Now);
        music.Speed = run.GameSpeed.At(run.Now);
        if (!run.IsOver) return;
        State = run.IsLost ? GameState.GAME_OVER : GameState.PRE_GAME_OVER;
        Silence();
        SeekMusic();
    }

    /// <summary>The first notes need their time to travel, too, so that before them the count-in is shorter.</summary>
    void StartCountIn() =>
        (State, IsCountingIn, Wait) = (GameState.PREPARING, true, hasMoved ? CountIn : Math.Abs(CountIn - run.Lead));

    /// <summary>In time for it to be heard when the run is there.</summary>
    /// <param name="wait">Seconds until the run goes on.</param>
    void StartMusic(double wait)
    {
        var heardIn = wait + Math.Max(0, MusicJoins - until) / run.GameSpeed.At(run.Now);
        if (sounds || heardIn > Ahead) return;
        sounds = true;
        music.Play(heardIn);
    }

    /// <summary>Puts the music where the run is, or where it will join.</summary>
    void SeekMusic() => music.Seek(joinsAt = Math.Max(0, Math.Max(run.Now, run.MusicFrom) + Delay));

    void Silence()
    {
        sounds = false;
        music.Pause();
    }
}
