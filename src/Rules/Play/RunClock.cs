using Hitline.Rules.Config;

namespace Hitline.Rules.Play;

public enum GameState
{
    /// <summary>Loading, counting in, or waiting to be started.</summary>
    PREPARING = 0,
    PLAYING = 1,
    PAUSE = 2,
    /// <summary>The run is lost.</summary>
    GAME_OVER = 3,
    /// <summary>The song has been played to its end.</summary>
    PRE_GAME_OVER = 4,
    /// <summary>Song time stands still for a hint, or until the singer's next note is sung.</summary>
    PAUSE_TUTORIAL = 5,
}

/// <summary>The music of a run: a real player, or a silent substitute that only keeps the time.</summary>
public interface IMusic
{
    /// <summary>Position in the song that is heard now, in seconds.</summary>
    double Position { get; }

    /// <summary>Speed of the music; 1 is normal. A change is heard as soon as possible.</summary>
    float Speed { get; set; }

    /// <summary>Starts or resumes the music, to be heard in this many seconds or as soon as possible after that.</summary>
    void Play(double heardIn);

    void Pause();
    void Seek(double seconds);
}

/// <summary>
/// Decides how far the run advances in each frame: not at all during a count-in or a pause, with the frame time while
/// the first notes travel in silence, and with the music from then on. Each frame calls <see cref="Read"/>, then <see
/// cref="Handle"/> for every touch, then <see cref="FinishFrame"/>.
/// </summary>
public sealed class RunClock(Run run, IMusic music)
{
    const double CountIn = 2;
    /// <summary>Seconds between the end of the song and the last sample of its music.</summary>
    public const double TailSeconds = 0.1;
    /// <summary>Seconds before the end of the song in which no new notes appear.</summary>
    const double QuietEndSeconds = 1;

    /// <summary>How many seconds early the music is started, because it takes some time to be heard.</summary>
    const double MusicLeadSeconds = 0.25;

    /// <summary>The music has started to play once it has moved by this many seconds.</summary>
    const double Epsilon = 0.001;

    double until, delay, latency;
    /// <summary>Position to which the music was last moved, in seconds. It is heard from there on.</summary>
    double musicPosition;
    /// <summary>Seconds of song time that pass in one second of this frame.</summary>
    double pace = 1;
    bool isStarted, hasMoved, isMusicStarted;
    /// <summary>Whether the run was showing a hint when it was paused, and returns to this hint.</summary>
    bool pausedAtHint;
    bool awaitsTouch;

    public GameState State { get; private set; } = GameState.PREPARING;

    /// <summary>Seconds left of the count-in.</summary>
    public double CountInLeft { get; private set; }

    /// <summary>
    /// Whether the count-in is running. If not, <see cref="GameState.PREPARING"/> means that the run waits for <see
    /// cref="Start"/>.
    /// </summary>
    public bool IsCountingIn { get; private set; }

    /// <summary>How late notes come after their time in the music at the current speed, in seconds of song time.</summary>
    double Delay => delay - latency * (1 - run.GameSpeed.At(run.Now));

    /// <summary>Time of the run at which the music starts. Notes travel in silence until then.</summary>
    double MusicStart => musicPosition - Delay;

    /// <summary>The part of the music that is played; empty until the music is loaded.</summary>
    public PlayRange Range { get; private set; }

    /// <summary>Sets the part of the song to play, once the music is loaded.</summary>
    /// <param name="delay">Seconds by which notes come later than their time in the music.</param>
    /// <param name="latency">
    /// The part of <paramref name="delay"/> that comes from the audio device, at any speed of the song.
    /// </param>
    public void Begin(PlayRange range, double delay, double latency = 0)
    {
        Range = range;
        this.delay = delay;
        this.latency = latency;
        var end = range.End - TailSeconds - delay;
        if (range.Start > 0) run.Skip(range.Start);
        run.Begin(range.Start - delay, end, end - QuietEndSeconds);
        SeekMusic();
    }

    /// <summary>Changes the delay while the run stands still, after a change of the setting or of the audio device.</summary>
    public void SetDelay(double seconds, double latency = 0)
    {
        run.Shift(delay - seconds);
        delay = seconds;
        this.latency = latency;
        StopMusic();
        SeekMusic();
    }

    /// <summary>Starts the run with a count-in, also after a loss. If paused, the count-in waits for the run to resume.</summary>
    public void Start()
    {
        isStarted = true;
        if (State != GameState.PAUSE) StartCountIn();
    }

    public void Pause()
    {
        if (State is GameState.GAME_OVER or GameState.PRE_GAME_OVER) return;
        if (State != GameState.PAUSE) pausedAtHint = State == GameState.PAUSE_TUTORIAL;
        if (State == GameState.PLAYING) run.RewindToResumePoint();
        State = GameState.PAUSE;
        IsCountingIn = false;
        StopMusic();
        SeekMusic();
    }

    public void Resume()
    {
        if (State != GameState.PAUSE) return;
        State = pausedAtHint ? GameState.PAUSE_TUTORIAL : GameState.PREPARING;
        if (pausedAtHint) run.Resume();
        else if (isStarted) StartCountIn();
    }

    /// <summary>Holds the run for a hint.</summary>
    /// <param name="awaitsTouch">Whether touches can hit notes during the hint.</param>
    public void PauseTutorial(bool awaitsTouch = true)
    {
        if (State == GameState.PAUSE_TUTORIAL) this.awaitsTouch |= awaitsTouch;
        if (State != GameState.PLAYING) return;
        State = GameState.PAUSE_TUTORIAL;
        this.awaitsTouch = awaitsTouch;
        run.IsWaiting = true;
        StopMusic();
        SeekMusic();
    }

    public void ResumeTutorial()
    {
        if (State != GameState.PAUSE_TUTORIAL) return;
        State = GameState.PLAYING;
        run.IsWaiting = false;
        run.Resume();
    }

    /// <summary>Makes a run with a single singer wait at each note until it is sung.</summary>
    public void OnRunEvent(in RunEvent runEvent)
    {
        if (!run.Rules.WaitsForSinger || runEvent.Side != Side.Player) return;
        var isAtLine = runEvent.Type == RunEventType.AtLine;
        if (isAtLine && runEvent.Note is { State: NoteState.Coming, IsTrap: false }) PauseTutorial();
        else if (runEvent.Type == RunEventType.Hit) ResumeTutorial();
    }

    /// <summary>Goes back by some seconds and waits for <see cref="Start"/>.</summary>
    /// <param name="withGrace">Whether the player can't be hurt for a while afterwards.</param>
    public void Rewind(double seconds, bool withGrace = true)
    {
        run.Rewind(seconds, withGrace);
        State = GameState.PREPARING;
        IsCountingIn = isStarted = hasMoved = false;
        StopMusic();
        SeekMusic();
    }

    /// <summary>Skips some seconds of the song, and the notes on their way.</summary>
    public void Skip(double seconds)
    {
        run.Skip(seconds);
        SeekMusic();
    }

    /// <summary>Jumps to any time of the music. All notes after it come, even those already played.</summary>
    public void Jump(double to)
    {
        if (State == GameState.PAUSE_TUTORIAL) State = GameState.PLAYING;
        pausedAtHint = run.IsWaiting = false; // the note of the hint may not come again
        run.Jump(to - delay);
        SeekMusic();
    }

    /// <summary>
    /// Called when the sound has moved to another device. A run that was playing goes back and waits for <see
    /// cref="Start"/>; only then is the result true.
    /// </summary>
    public bool ChangeDevice()
    {
        if (State != GameState.PLAYING) return false;
        Rewind(GameConfig.TIME_MUSIC_ROLLBACK_AFTER_REVIVAL);
        return true;
    }

    /// <summary>Begins a frame. Returns the song time up to which it goes.</summary>
    public double Read(double frameSeconds)
    {
        until = run.Now;
        if (IsCountingIn)
        {
            CountInLeft -= frameSeconds;
            if (CountInLeft > 0) StartMusic(CountInLeft);
            else
            {
                State = GameState.PLAYING;
                IsCountingIn = false;
                frameSeconds = -CountInLeft;
                run.Resume();
            }
        }
        if (State != GameState.PLAYING) return until;

        hasMoved = true;
        var position = music.Position;
        if (run.Now < MusicStart && position <= musicPosition + Epsilon)
        {
            // Notes travel in silence
            pace = run.GameSpeed.At(run.Now);
            until = Math.Min(MusicStart, run.Now + frameSeconds * pace);
        }
        else
        {
            // A faster song would never reach its end if only the music counted there
            var heard = position < Range.End - Epsilon ? position - Delay : run.End;
            pace = music.Speed;
            until = Math.Max(run.Now, heard);
        }
        StartMusic(0);
        return until;
    }

    /// <summary>Returns the song time at a moment this many seconds before the end of the frame.</summary>
    public double TimeBefore(double secondsAgo) => until - secondsAgo * pace;

    /// <summary>Gives the run a touch that happened this many seconds before the end of the frame.</summary>
    public void Handle(in LaneTouch touch, double secondsAgo)
    {
        if (State == GameState.PLAYING) run.Handle(touch with { Time = TimeBefore(secondsAgo) });
        else if (State == GameState.PAUSE_TUTORIAL && awaitsTouch) run.Handle(touch with { Time = run.Now });
        else run.HandlePaused(touch);
    }

    /// <summary>Advances the run to the end of the frame. If the run ends earlier, the music goes back to that time.</summary>
    public void FinishFrame()
    {
        if (State is not (GameState.PLAYING or GameState.PAUSE_TUTORIAL)) return;
        run.Advance(State == GameState.PLAYING ? until : run.Now);
        music.Speed = run.GameSpeed.At(run.Now);
        if (!run.IsOver) return;
        State = run.IsLost ? GameState.GAME_OVER : GameState.PRE_GAME_OVER;
        StopMusic();
        SeekMusic();
    }

    /// <summary>Starts the count-in. It is shorter before the first notes, because these take some time to travel.</summary>
    void StartCountIn()
    {
        State = GameState.PREPARING;
        IsCountingIn = true;
        CountInLeft = hasMoved ? CountIn : Math.Abs(CountIn - run.Lead);
    }

    /// <summary>Starts the music early enough to be heard when the run gets to its position.</summary>
    /// <param name="wait">Seconds until the run goes on.</param>
    void StartMusic(double wait)
    {
        var heardIn = wait + Math.Max(0, MusicStart - until) / run.GameSpeed.At(run.Now);
        if (isMusicStarted || heardIn > MusicLeadSeconds) return;
        isMusicStarted = true;
        music.Play(heardIn);
    }

    /// <summary>Moves the music to the position of the run, or to where the music will start.</summary>
    void SeekMusic()
    {
        musicPosition = Math.Max(0, Math.Max(run.Now, run.MusicFrom) + Delay);
        music.Seek(musicPosition);
    }

    void StopMusic()
    {
        isMusicStarted = false;
        music.Pause();
    }
}
