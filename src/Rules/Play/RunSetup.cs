using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Play;

/// <summary>Turns what was chosen, the song, its stage, difficulty and mode, into the pieces of a run.</summary>
/// <param name="Song">The one that was started; the result is its.</param>
public sealed record RunSetup(Song Song, StageRecord Stage)
{
    /// <summary>The player has chosen its music for this run.</summary>
    public Song? Borrowed { get; init; }

    /// <summary>The one that is heard and sung.</summary>
    public Song Music => Borrowed ?? Song;

    public Difficulty Difficulty { get; init; } = Difficulty.normal;
    public Mode Mode { get; init; } = Mode.Of(GameMode.FreePlay);

    /// <summary>The mode whose run it is: in a challenge, that in which its goal is tried.</summary>
    public Mode Played { get => field ?? Mode; init; }
    public RunKind Kind => RunKind.Of(Played.Id);

    /// <summary>Place of the song in the list of its mode.</summary>
    public int Number { get; init; }
    /// <summary>Points of the songs that were sung before, in one go with this one.</summary>
    public int ScoreBefore { get; init; }

    /// <summary>The player sings the opponent's part.</summary>
    public bool SwapsCharacters { get; init; }

    /// <summary>The notes that the chart gives to the opponent are the player's.</summary>
    public bool SwapSides => SwapsCharacters != Music.isDataSwap;

    /// <summary>The game plays by itself, and no points count.</summary>
    public bool IsBotPlay { get; init; }

    /// <summary>Played in place of the song's own.</summary>
    public SongChart? Chart { get; init; }

    /// <summary>The seconds of the music to play; below 1 the song's own.</summary>
    public int startTimeCustom { get; init; }
    public int endTimeCustom { get; init; }

    /// <summary>Of two players, the first has the first character.</summary>
    public bool FirstIsPlayer1 { get; init; } = true;

    /// <summary>What the player has switched on for this run.</summary>
    public BoostType Boosts { get; init; }

    /// <summary>One that outlives the run; none for a fresh one.</summary>
    public Health? Health { get; init; }

    /// <summary>The run's own, for all that may change its result.</summary>
    public Dice Dice { get; init; } = new(0);

    public bool IsTutorial => Song.id == Song.TutorialId;

    /// <summary>The very first song, before the player has seen a menu.</summary>
    public bool IsFirstLesson { get; init; }

    /// <summary>Points are all that it brings.</summary>
    public bool OnlyScores => IsFirstLesson || Mode.Id == GameMode.Food;

    /// <summary>What the player has chosen in the menus.</summary>
    /// <param name="stage">In place of the song's own, and of what the player has borrowed.</param>
    public static RunSetup Chosen(StageRecord? stage = null)
    {
        var chosen = LevelController.ins;
        var (song, music, kind) = (chosen.GetCurrentSong() ?? new Song(), default(Song), RunKind.Of(chosen.gameMode));
        if (kind.Soloist is { } soloist)
        {
            stage = StageRecord.Load(song.id, chosen.gameDifficultyText);
            stage = stage.Alone(soloist(stage), isOpponent: chosen.isSwapCharacter);
        }
        if (stage is null)
        {
            stage = StageRecord.Load(song.id, chosen.gameDifficultyText);
            music = chosen.CanCustomMusicSong ? BorrowedSongs.Song : null;
            if (music is not null) stage.Host(StageRecord.Load(music.id, chosen.gameDifficultyText));
            if (stage.isAllowChangeCharacter && BorrowedSongs.Stage is { } other) stage.Borrow(StageRecord.Load(other, chosen.gameDifficultyText));
        }
        return new RunSetup(song, chosen.customStage.Length > 0 ? StageRecord.Read(chosen.customStage).Playing(stage) : stage)
        {
            Borrowed = music,
            Difficulty = chosen.Mode.Difficulty ?? chosen.gameDifficultMode,
            Mode = chosen.Mode,
            Number = chosen.currentSongId,
            ScoreBefore = chosen.currentScore,
            SwapsCharacters = chosen.isSwapCharacter,
            Played = Mode.Of(chosen.gameMode == GameMode.Challenge ? chosen.gameModeChallenge : chosen.gameMode),
            IsBotPlay = chosen.isBotPlay,
            IsFirstLesson = PlayerDataStore.isTutorialRun,
            Chart = chosen.customChart,
            startTimeCustom = chosen.startTimeCustom,
            endTimeCustom = chosen.endTimeCustom,
            FirstIsPlayer1 = chosen.isSelectPlayer1,
            Boosts = kind.Soloist is null ? BoostSpeedState.Usable : BoostType.None,
            Dice = chosen.NewDice(),
        };
    }

    /// <summary>The notes to play. Empty when there is no chart at all.</summary>
    public LevelData LoadLevel()
    {
        var level = new LevelData();
        var setup = new ChartSetup
        {
            Difficulty = Difficulty,
            Folder = Mode.ChartFolder,
            SwapSides = SwapSides,
            TwoPlayers = Mode.TwoPlayers,
            IsCombineNote = SettingController.IsCombineNote,
            StageCharts = Stage.noteDatas,
            NoteMapping = Stage.noteMappingData,
            Dice = Dice,
        };
        if (Chart is null) level.Init(Music.GetAudioFileName() + TextUtils.ContentSuffix(Difficulty), setup);
        else level.Init(Chart, setup);
        level.CalculateOffsetSortingOrderForEachNote(StartSpeed(level));
        if (Kind.Soloist is not null)
            foreach (var box in level.boxes) box.isSkip |= box.midi == 0; // traps and the like, which nobody sings
        if (Kind.SingsKeys()) level.CaculateMidi();
        return level;
    }

    /// <param name="fields">Where the lanes of each side are on the screen; else as on an upright one.</param>
    public Run NewRun(LevelData level, IRunOwner owner, Func<Side, Field>? fields = null)
    {
        var run = new Run(NewCourse(level, fields ?? (_ => Field)), Rules(level), Health ?? NewHealth(), NewResult(), owner);
        run.Tally.TapFactor = BoostSpeedState.GetSpeedFactor(Boosts);
        if (Boosts.HasFlag(BoostType.GhostTap)) run.Apply(new Effect(Favour.WrongTapsAreFree));
        return run;
    }

    /// <summary>The lanes on an upright screen.</summary>
    public Field Field => Kind.FieldAt(SettingController.TapAreaPosition);

    ICourse NewCourse(LevelData level, Func<Side, Field> fields) => Kind.IsRoad
        ? new Road(level, (Road.UsualSpeed + level.offsetSpeed) * Music.GetSpeedMultiplier(Difficulty) * BoostSpeedState.GetSpeedFactor(Boosts), Dice)
        : new Lanes(level, fields(Side.Player), fields(Side.Opponent), Kind.Hands());

    public RunRules Rules(LevelData level)
    {
        var difficulty = Stage.mapDataConfig.For(Difficulty);
        return new RunRules
        {
            Difficulty = Difficulty,
            StartSpeed = StartSpeed(level),
            SwapSides = SwapSides,
            MinTimeBetweenTwoNote = difficulty.minTimeBetweenTwoNote,
            MinTimeBetweenTwoSpecialNote = difficulty.minTimeBetweenTwoSpecialNote,
            NoteMapping = Stage.noteMappingData,
            ShowOpponentNotes = ShowsOpponentNotes,
            IsBotPlay = IsBotPlay,
            TwoPlayers = Mode.TwoPlayers,
            FirstIsPlayer1 = FirstIsPlayer1,
            WaitsForSinger = Kind.Soloist is not null,
            Boosts = Boosts,
            KeepsScore = !IsBotPlay && !Mode.IsPractice,
            CanDie = !Mode.TwoPlayers && (!IsTutorial || !Mode.IsStory),
        };
    }

    public bool ShowsOpponentNotes =>
        SettingController.isDisplayOpNote && Stage.isShowOpNote && (!IsTutorial || GameConfig.IS_SHOW_OP_NOTE_IN_TUTORIAL == 1);

    /// <summary>Speed of notes at the start: the chart's, times the song's and the boosts' factors, but never below the stage's least.</summary>
    public float StartSpeed(LevelData level) => Math.Max(
        ((Mode.TwoPlayers ? GameConfig.TWO_RUMBLER_DEFAULT_BOX_SPEED : GameConfig.DEFAULT_BOX_SPEED) + level.offsetSpeed) * Music.GetSpeedMultiplier(Difficulty)
            * BoostSpeedState.GetSpeedFactor(Boosts),
        Stage.mapDataConfigV2.GetCurrentConfig(Difficulty).minSpeed * GameConfig.DEFAULT_BOX_SPEED);

    public Health NewHealth()
    {
        var rules = Stage.mapDataConfig.For(Difficulty);
        var (damage, floor) = (Stage.enemyDamage, Stage.minHPRemainWhenEnemyDamage);
        Stage.mapDataConfigV2.GetCurrentConfig(Difficulty).ApplyTo(ref damage, ref floor);
        var most = rules.maxHealth > 0 ? rules.maxHealth : Stage.maxHealth >= 1 ? Stage.maxHealth : GameConfig.MAX_HEALTH;
        return new Health(most * BoostSpeedState.GetHealthFactor(Boosts))
        {
            MissDamage = MissDamage(Difficulty),
            WrongTapDamage = WrongTapDamage(Difficulty),
            EnemyDamage = damage,
            EnemyDamageFloor = floor,
            EnemyDamageRatio = rules.playerDamageReceivedRatio,
            IncreaseRatio = Kind.Soloist is null ? GameConfig.HEALTH_INCREASE_AMOUNT : 0,
        };
    }

    public float MissDamage(Difficulty difficulty) =>
        Stage.mapDataConfig.For(difficulty).damageReceivedWhenMissNote is not -1 and var damage ? damage : GameConfig.HEALTH_DESCREASE_AMOUNT;

    public float WrongTapDamage(Difficulty difficulty) =>
        Stage.mapDataConfig.For(difficulty).damageReceivedWhenPressWrongNote is not -1 and var damage ? damage
        : Stage.hpReduceWhenPressWrong != -1 ? Stage.hpReduceWhenPressWrong
        : GameConfig.HEALTH_DESCREASE_AMOUNT;

    public PlayResult NewResult()
    {
        var result = Mode.TwoPlayers ? new TwoRumblerPlayResult() : new PlayResult();
        (result.songId, result.week, result.weekId, result.difficulty) = (Song.id, Song.week, Song.weekId, Difficulty);
        return result;
    }

    /// <summary>The part of the song to play, once the length of its music is known.</summary>
    public PlayRange Range(LevelData level, double musicLength) => Kind.RangeOf(this, level, musicLength);
}
