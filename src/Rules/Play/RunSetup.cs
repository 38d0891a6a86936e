using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Play;

/// <summary>Turns what was chosen, the song, its stage, difficulty and mode, into the pieces of a run.</summary>
public sealed record RunSetup(SongChoice Choice, StageRecord Stage)
{
    /// <summary>The one that was started; the result is its.</summary>
    public Song Song => Choice.Song;

    /// <summary>The player has chosen its music for this run.</summary>
    public Song? Borrowed { get; init; }

    /// <summary>The one that is heard and sung.</summary>
    public Song Music => Borrowed ?? Song;

    public Mode Mode => Choice.Mode;
    public Difficulty Difficulty => Choice.Difficulty;
    public RunKind Kind => RunKind.Of(Choice.Played.Id);

    /// <summary>Place of the song in the list of its mode.</summary>
    public int Number { get; init; }
    /// <summary>Points from before that are shown with those of the song. Songs of a week are counted each by itself, as on their results.</summary>
    public int ScoreBefore { get; init; }

    /// <summary>The notes that the chart gives to the opponent are the player's.</summary>
    public bool SwapSides => Choice.isSwapCharacter != Music.isDataSwap;

    /// <summary>Whose voice is tried in the character test.</summary>
    public CharacterData? TestedSinger { get; init; }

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

    /// <summary>The player has skipped the lesson, now or earlier.</summary>
    public bool IsLessonSkipped { get; init; }

    /// <summary>It explains how to play. Nobody can lose it, and who knows all that can sing the song without.</summary>
    public bool HasLesson => IsTutorial && !IsLessonSkipped && (IsFirstLesson || Mode.Id == GameMode.StoryMode);

    /// <summary>The singers talk before the song, and after a loss: in the story, which they tell, and only at the first try. The lesson begins with their talk.</summary>
    public bool HasTalk => !Choice.IsAnotherTry && (Mode.IsStory || IsFirstLesson) && !(IsTutorial && IsLessonSkipped);

    /// <summary>Points are all that it brings.</summary>
    public bool OnlyScores => IsFirstLesson || Mode.Id == GameMode.Food;

    /// <summary>All that is to be known of a play: what was chosen for it, and what the player likes in general.</summary>
    /// <param name="stage">In place of the song's own, and of what the player has borrowed.</param>
    public static RunSetup Of(SongChoice choice, StageRecord? stage = null)
    {
        var level = LevelController.ins;
        var (song, music) = (choice.Song, default(Song));
        var (kind, difficulty) = (RunKind.Of(choice.Played.Id), TextUtils.ContentSuffix(choice.Difficulty));
        if (kind.Soloist is { } soloist)
        {
            var usual = StageRecord.Load(song.id, difficulty);
            stage = usual.Alone(soloist(usual, level.TestedSinger), isOpponent: choice.isSwapCharacter);
            if (kind.HasMusic) stage.Playing(usual);
            stage.noteMappingData.listNotePrefab = []; // all notes are to be sung alike
        }
        if (stage is null)
        {
            stage = StageRecord.Load(song.id, difficulty);
            if (choice.Mode.CanCustomMusicSong && BorrowedSongs.Song is { } heard && heard.id != song.id) music = heard; // its own it has anyway
            if (music is not null) stage.Host(StageRecord.Load(music.id, difficulty));
            if (stage.isAllowChangeCharacter && BorrowedSongs.Stage is { } other && other != song.id) stage.Borrow(StageRecord.Load(other, difficulty));
        }
        // The singers know the melody of the song, not of other music. A soloist sings only what the player taps.
        if (choice.customAudioClip.Length > 0 || kind.Soloist is not null) stage.voiceData = "";
        return new RunSetup(choice, level.customStage.Length > 0 ? StageRecord.Read(level.customStage).Playing(stage) : stage)
        {
            Borrowed = music,
            Number = level.currentSongId,
            ScoreBefore = choice.Mode.HasWeeks ? 0 : level.currentScore,
            IsFirstLesson = PlayerDataStore.isTutorialRun,
            IsLessonSkipped = PlayerDataStore.IsLessonSkipped,
            TestedSinger = level.TestedSinger,
            FirstIsPlayer1 = level.isSelectPlayer1,
            Boosts = kind.Soloist is null ? BoostSpeedState.Usable(choice) : BoostType.None,
            Dice = level.NewDice(),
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
        if (Choice.customChart is null) level.Init(Music.GetAudioFileName() + TextUtils.ContentSuffix(Difficulty), setup);
        else level.Init(Choice.customChart, setup);
        level.CalculateOffsetSortingOrderForEachNote(StartSpeed(level));
        if (Kind.Soloist is not null)
            foreach (var box in level.boxes) box.isSkip |= box.midi == 0 && box.note_tag.Length > 0; // traps and the like, which nobody sings
        if (!Kind.HasTraps)
            foreach (var box in level.boxes) box.isSkip |= Stage.script.Hurts(box);
        if (Kind.SingsKeys(TestedSinger)) level.CaculateMidi();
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

    ICourse NewCourse(LevelData level, Func<Side, Field> fields) => Kind.IsStoneHop
        ? new StoneHopCourse(level, (StoneHopCourse.UsualSpeed + level.offsetSpeed) * Music.GetSpeedMultiplier(Difficulty) * BoostSpeedState.GetSpeedFactor(Boosts), Dice)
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
            IsBotPlay = Choice.isBotPlay,
            TwoPlayers = Mode.TwoPlayers,
            FirstIsPlayer1 = FirstIsPlayer1,
            WaitsForSinger = Kind.Soloist is not null,
            Boosts = Boosts,
            KeepsScore = !Choice.isBotPlay && !Mode.IsPractice,
            CanDie = !Mode.TwoPlayers && !HasLesson,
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
            EnemyDamage = Kind.Soloist is null ? damage : 0, // there is no opponent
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
