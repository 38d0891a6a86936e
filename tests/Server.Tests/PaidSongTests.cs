using Hitline.Engine;
using Hitline.Game.Flow;
using Hitline.Game.Modes;
using Hitline.Game.Results;
using Hitline.Game.Songs;
using Hitline.Game.Story;
using Hitline.Game.Wardrobe;
using Hitline.Rules.Ads;
using Hitline.Rules.Challenges;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Play;
using Hitline.Rules.Results;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Server.Tests;

/// <summary>Tests all ways to pay for a song: afterwards the song can be played, or nothing was taken.</summary>
public sealed class PaidSongTests : OnlineTest
{
    const string Id = "wingbeat-encore";
    const int Coins = 5000;

    public enum Availability { Installed, Downloadable, Unavailable, Damaged }

    static readonly Dictionary<string, Action> ways = new()
    {
        ["coins in the list"] = () => Cell("LevelSelect2").OnClickUnlockByCoin(),
        ["an ad in the list"] = () => Cell("LevelSelect2").viewAdsToUnlock(),
        ["coins for a song solo"] = () => Cell(SceneNames.SCENE_LEVEL_SELECT_CHARACTER_TEST_V2).OnClickUnlockByCoin(),
        ["an ad for a song solo"] = () => Cell(SceneNames.SCENE_LEVEL_SELECT_CHARACTER_TEST_V2).viewAdsToUnlock(),
        ["coins after another song"] = () => Result(before: 1).OnClickButtonUnlockByCoinAndNext(),
        ["an ad after another song"] = () => Result(before: 1).OnClickBtnUnlockAndNext(),
        ["an ad after the song"] = () => Result(before: 0).OnClickBtnUnlockAndReplay(),
        ["an ad for its options"] = () =>
        {
            Open("LevelSelect2");
            SongOptionPopup.Open(Encore, GameMode.FreePlay);
            Press("Rising");
            Press("Watch an ad to play");
        },
        ["an ad for rising notes"] = () => Switch<SelectGameNoteDirection>(change => change.SelectGameNoteUp()),
        ["an ad for the opponent's part"] = () => Switch<SwapCharacterSelect>(change => change.SelectChar2()),
        ["an ad for its week"] = () =>
        {
            OpenHub(GameMode.StoryMode);
            WeekSelect.ins!.SelectWeek(Encore.week);
            WeekSelect.ins.OnClickTryWeekWithAds();
        },
        ["an ad for its goal"] = () =>
        {
            OpenHub(GameMode.Challenge);
            var goal = ChallengeRoadMap.Instance.start.challengeAchievements[0];
            (goal.songFilter, goal.difficultMode) = (new() { targetSpecificSong = true, songId = Id }, Difficulty.normal);
            goal.MarkPassed(byAd: true);
            Scenes.Root.Find<ChallengeAchievementDetail>(withHidden: true)!.Show(goal);
            Press("Play");
        },
        ["an ad for its music"] = () =>
        {
            Open(SceneNames.SCENE_MODE_SELECT);
            Scenes.Root.Find<SelectCharacterViewUI>(withHidden: true)!.Shortcuts.First(way => way.Caption == "Songs").Open();
            Press(Id);
            Press("FREE");
        },
    };

    static LevelController Level => LevelController.ins;
    static Song Encore => Level.songData.listSong.Find(song => song.id == Id)!;

    public static IEnumerable<object[]> Payments =>
        from way in ways.Keys from availability in Enum.GetValues<Availability>() select new object[] { way, availability };

    [Theory]
    [MemberData(nameof(Payments))]
    public void Players_pay_only_for_songs_they_can_play(string way, Availability song)
    {
        var ads = new CountingAds();
        AdsManager.Start(ads);
        AdsManager.Init();
        (GameConfig.NUMBER_ADS_TO_UNLOCK_SONG, GameConfig.IS_LOCK_NOTE_UP, GameConfig.IS_LOCK_SWAP_CHARACTER) = (1, 1, 1);
        Wait<bool>(done => SongDataLoaderController.Refresh(() => done(true)));
        Level.RefreshListSong();
        Encore.unlockType = SongUnlockType.ALL;
        PlayerDataStore.SetCoin(Coins);
        var difficulty = way.EndsWith("solo") ? Difficulty.hard : Difficulty.normal; // independent of the chosen difficulty
        if (difficulty == Difficulty.hard) Fetch(Encore.PackFor(Difficulty.normal));
        if (song is Availability.Installed or Availability.Damaged) Fetch(Encore.PackFor(difficulty));
        if (song == Availability.Damaged) File.WriteAllBytes(Encore.FindFile($"MusicData/{Id}_Inst.mp3", difficulty)!, [1, 2, 3]);
        if (song == Availability.Unavailable) Server.Faults.Set("/packs", Fault.Gone);

        ways[way]();
        Settle();
        Wait(() => IsPaid() || !IsLoading());
        Settle();

        var (isPaid, isPlayable) = (IsPaid(), Encore.IsLocal(difficulty) && song != Availability.Damaged);
        Assert.Equal((song is Availability.Installed or Availability.Downloadable, true), (isPaid, isPlayable || !isPaid));

        bool IsPaid() => ads.Watched > 0 || PlayerDataStore.GetCoin() < Coins;

        static bool IsLoading() =>
            SceneLoadingIcon.Instance.IsShown || Scenes.FindAll<SceneController>().Any(screen => screen.isStartLoading);
    }

    static void Settle()
    {
        for (var i = 0; i < 3; i++) Frame();
    }

    static void Fetch(Pack pack) => Wait<bool>(done => DownloadManager.Download(pack, _ => done(true)));

    static void Open(string scene)
    {
        Scenes.Load(scene);
        Wait(() => Scenes.Active == scene);
        Frame();
    }

    static void OpenHub(GameMode mode)
    {
        Open(SceneNames.SCENE_MODE_SELECT);
        Scenes.Root.Find<SceneController>()!.OpenSubScreen($"{mode}");
        Frame();
    }

    static void Press(string button)
    {
        Frame();
        Scenes.FindAll<Button>().First(found => found.Node.Name == button).Press();
    }

    static SongUI Cell(string list)
    {
        Open(list);
        Scenes.Root.Find<ListSongController>()!.ShowSong(Id);
        Frame();
        return Scenes.FindAll<SongUI>().First(cell => cell.State!.Song.id == Id);
    }

    static void Switch<T>(Action<T> choose) where T : SongSwitch
    {
        PlayerDataStore.SetSongUnlocked(GameMode.FreePlay, Id);
        choose(Cell("LevelSelect2").Node.Find<T>()!);
        Press("button1");
    }

    /// <summary>
    /// Opens the result screen after winning an earlier song, the given number of songs before this one in the list.
    /// </summary>
    static GameResultPanel Result(int before)
    {
        Level.SetGameMode(GameMode.FreePlay);
        Level.StartGame(GameMode.FreePlay, Level.listSong[Level.listSong.IndexOf(Encore) - before].id, isTryWeek: false);
        DataTransaction.Instance = DataTransaction.Instance with { gameResult = RunResult.WIN };
        Open(SceneNames.SCENE_GAME_RESULT);
        return Scenes.Root.Find<GameResultPanel>()!;
    }

    /// <summary>Ads that are always watched to the end.</summary>
    sealed class CountingAds : IAdService
    {
        public int Watched { get; private set; }

        public void Load(AdKind kind, string unit, Action<bool> onLoaded) => Loop.Post(() => onLoaded(true));

        public void Show(AdKind kind, Action<AdEnd> onEnded) => Loop.Post(() =>
        {
            if (kind == AdKind.Rewarded) Watched++;
            onEnded(AdEnd.Earned);
        });

        public int ShowBanner() => 0;

        public void HideBanner() { }
    }
}
