using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Play;

/// <summary>Creates the parts of a run from what was chosen: the song, its stage, difficulty and mode.</summary>
public sealed record RunSetup(SongChoice Choice, StageRecord Stage)
{
    /// <summary>The song that was started, to which the result belongs.</summary>
    public Song Song => Choice.Song;

    /// <summary>Another song, whose music the player has chosen for this run; null for the song's own.</summary>
    public Song? BorrowedSong { get; init; }

    /// <summary>The song whose music and notes are played.</summary>
    public Song Music => BorrowedSong ?? Song;

    public Mode Mode => Choice.Mode;
    public Difficulty Difficulty => Choice.Difficulty;
    public RunKind Kind => RunKind.Of(Choice.RunMode.Id);

    /// <summary>Index of the song in the list of its mode.</summary>
    public int SongIndex { get; init; }
    /// <summary>
    /// Points from earlier songs, shown together with those of this one. 0 in a week, where each song counts by
    /// itself, as on the results screen.
    /// </summary>
    public int PreviousScore { get; init; }

    /// <summary>Whether the player sings the notes that the chart gives to the opponent.</summary>
    public bool SwapSides => Choice.isSwapCharacter != Music.isDataSwap;

    /// <summary>The singer whose voice is tried out in the character test.</summary>
    public CharacterData? TestedSinger { get; init; }

    /// <summary>Whether player 1, who has the lower half of the screen, sings the player's notes.</summary>
    public bool FirstIsPlayer1 { get; init; } = true;

    /// <summary>The boosts that the player has switched on for this run.</summary>
    public BoostType Boosts { get; init; }

    /// <summary>Health that is shared with other runs; null for a new one.</summary>
    public Health? Health { get; init; }

    /// <summary>The run's own random numbers, for everything that can change its result.</summary>
    public Dice Dice { get; init; } = new(0);

    public bool IsTutorial => Song.id == Song.TutorialId;

    /// <summary>Whether this is the very first song, before the player has seen a menu.</summary>
    public bool IsFirstLesson { get; init; }

    /// <summary>Whether the player has skipped the lesson, now or earlier.</summary>
    public bool IsLessonSkipped { get; init; }

    /// <summary>
    /// Whether the song comes with the lesson, which explains how to play and can't be lost. Players who have learnt
    /// it can sing the song without.
    /// </summary>
    public bool HasLesson => IsTutorial && !IsLessonSkipped && (IsFirstLesson || Mode.Id == GameMode.StoryMode);

    /// <summary>
    /// Whether the singers talk before the song and after a loss: in the story and the first lesson, at the first
    /// try.
    /// </summary>
    public bool HasDialogue => !Choice.IsRetry && (Mode.IsStory || IsFirstLesson) && !(IsTutorial && IsLessonSkipped);

    /// <summary>Whether the run earns nothing but points.</summary>
    public bool EarnsOnlyScore => IsFirstLesson || Mode.Id == GameMode.Food;

    /// <summary>Creates the setup from what was chosen for this run and from the player's general settings.</summary>
    /// <param name="stage">Replaces the song's own stage, and whatever the player has borrowed.</param>
    public static RunSetup Of(SongChoice choice, StageRecord? stage = null)
    {
        var level = LevelController.ins;
        var song = choice.Song;
        Song? music = null;
        var kind = RunKind.Of(choice.RunMode.Id);
        var difficulty = TextUtils.ContentSuffix(choice.Difficulty);
        if (kind.Soloist is { } soloist)
        {
            var usual = StageRecord.Load(song.id, difficulty);
            stage = usual.Alone(soloist(usual, level.TestedSinger), isOpponent: choice.isSwapCharacter);
            if (kind.HasMusic) stage.UseMusicOf(usual);
            stage.noteMappingData.listNotePrefab = []; // all notes are sung alike
        }
        if (stage is null)
        {
            stage = StageRecord.Load(song.id, difficulty);
            // A song can't borrow its own music
            if (choice.Mode.CanCustomMusicSong && BorrowedSongs.Song is { } heard && heard.id != song.id) music = heard;
            if (music is not null) stage.UseSongOf(StageRecord.Load(music.id, difficulty));
            if (stage.isAllowChangeCharacter && BorrowedSongs.Stage is { } other && other != song.id)
                stage.UseSceneryOf(StageRecord.Load(other, difficulty));
        }
        // The voice data holds the melody of this song, not of other music. A soloist sings only what the player taps.
        if (choice.customAudioClip.Length > 0 || kind.Soloist is not null) stage.voiceData = "";
        if (level.customStage.Length > 0) stage = StageRecord.Read(level.customStage).UseMusicOf(stage);
        return new RunSetup(choice, stage)
        {
            BorrowedSong = music,
            SongIndex = level.currentSongId,
            PreviousScore = choice.Mode.HasWeeks ? 0 : level.currentScore,
            IsFirstLesson = PlayerDataStore.isTutorialRun,
            IsLessonSkipped = PlayerDataStore.IsLessonSkipped,
            TestedSinger = level.TestedSinger,
            FirstIsPlayer1 = level.isSelectPlayer1,
            Boosts = kind.Soloist is null ? BoostSpeedState.Usable(choice) : BoostType.None,
            Dice = level.NewDice(),
        };
    }

    /// <summary>Loads the notes to play; none if there is no chart at all.</summary>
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
        // Nobody sings traps and the like
        if (Kind.Soloist is not null)
            foreach (var box in level.boxes) box.isSkip |= box.midi == 0 && box.note_tag.Length > 0;
        if (!Kind.HasTraps)
            foreach (var box in level.boxes) box.isSkip |= Stage.script.IsTrap(box);
        if (Kind.LanesFollowPitch(TestedSinger)) level.CaculateMidi();
        return level;
    }

    /// <param name="fields">Returns the lanes of each side on the screen; null for those of an upright screen.</param>
    public Run NewRun(LevelData level, IRunOwner owner, Func<Side, Field>? fields = null)
    {
        var course = NewCourse(level, fields ?? (_ => Field));
        var run = new Run(course, Rules(level), Health ?? NewHealth(), NewResult(), owner);
        run.Tally.TapFactor = BoostSpeedState.GetSpeedFactor(Boosts);
        if (Boosts.HasFlag(BoostType.GhostTap)) run.Apply(new Effect(Buff.NoWrongTaps));
        return run;
    }

    /// <summary>The lanes on an upright screen.</summary>
    public Field Field => Kind.FieldAt(SettingController.TapAreaPosition);

    ICourse NewCourse(LevelData level, Func<Side, Field> fields) => Kind.IsStoneHop
        ? new StoneHopCourse(level, Adjusted(StoneHopCourse.DefaultSpeed + level.offsetSpeed), Dice)
        : new Lanes(level, fields(Side.Player), fields(Side.Opponent), Kind.CreateInput());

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

    /// <summary>
    /// Returns the speed of notes at the start: the chart's speed times the factors of song and boosts, but at least
    /// the stage's minimum.
    /// </summary>
    public float StartSpeed(LevelData level)
    {
        var usual = Mode.TwoPlayers ? GameConfig.TWO_RUMBLER_DEFAULT_BOX_SPEED : GameConfig.DEFAULT_BOX_SPEED;
        var minSpeed = Stage.mapDataConfigV2.GetCurrentConfig(Difficulty).minSpeed * GameConfig.DEFAULT_BOX_SPEED;
        return Math.Max(Adjusted(usual + level.offsetSpeed), minSpeed);
    }

    /// <summary>Returns a speed multiplied by the factors of song and boosts.</summary>
    float Adjusted(float speed) => speed * Music.GetSpeedMultiplier(Difficulty) * BoostSpeedState.GetSpeedFactor(Boosts);

    public Health NewHealth()
    {
        var rules = Stage.mapDataConfig.For(Difficulty);
        var damage = Stage.enemyDamage;
        var floor = Stage.minHPRemainWhenEnemyDamage;
        Stage.mapDataConfigV2.GetCurrentConfig(Difficulty).ApplyTo(ref damage, ref floor);
        float maxHealth = Stage.maxHealth >= 1 ? Stage.maxHealth : GameConfig.MAX_HEALTH;
        if (rules.maxHealth > 0) maxHealth = rules.maxHealth;
        return new Health(maxHealth * BoostSpeedState.GetHealthFactor(Boosts))
        {
            MissDamage = MissDamage(Difficulty),
            WrongTapDamage = WrongTapDamage(Difficulty),
            EnemyDamage = Kind.Soloist is null ? damage : 0, // solo modes have no opponent
            EnemyDamageFloor = floor,
            EnemyDamageRatio = rules.playerDamageReceivedRatio,
            IncreaseRatio = Kind.Soloist is null ? GameConfig.HEALTH_INCREASE_AMOUNT : 0,
        };
    }

    public float MissDamage(Difficulty difficulty)
    {
        var damage = Stage.mapDataConfig.For(difficulty).damageReceivedWhenMissNote;
        return damage != -1 ? damage : GameConfig.HEALTH_DESCREASE_AMOUNT;
    }

    public float WrongTapDamage(Difficulty difficulty)
    {
        var damage = Stage.mapDataConfig.For(difficulty).damageReceivedWhenPressWrongNote;
        if (damage != -1) return damage;
        return Stage.hpReduceWhenPressWrong != -1 ? Stage.hpReduceWhenPressWrong : GameConfig.HEALTH_DESCREASE_AMOUNT;
    }

    public PlayResult NewResult()
    {
        var result = Mode.TwoPlayers ? new TwoRumblerPlayResult() : new PlayResult();
        result.songId = Song.id;
        result.week = Song.week;
        result.weekId = Song.weekId;
        result.difficulty = Difficulty;
        return result;
    }

    /// <summary>Returns the part of the song to play, once the length of its music in seconds is known.</summary>
    public PlayRange Range(LevelData level, double musicLength) => Kind.RangeOf(this, level, musicLength);
}
