using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Challenges;

/// <summary>A goal of a challenge: a song to be sung so that all conditions are met. It can be reached again and again.</summary>
public sealed class ChallengeAchievement : BaseAchievement
{
    public SongFilter songFilter = new();
    public Difficulty difficultMode = Difficulty.normal;
    /// <summary>The modes in which it can be played, as its file names them.</summary>
    public List<GameMode> gameModes = [];

    /// <summary>The modes in which it can be played. The first is chosen at first.</summary>
    public IReadOnlyList<GameMode> Modes => gameModes.FindAll(Enum.IsDefined) is { Count: > 0 } known ? known : [GameMode.FreePlay];

    [JsonIgnore] public ChallengeStop Stop { get; set; } = null!;

    /// <summary>None when the catalogue doesn't have it any more; then the goal can be seen, but not played.</summary>
    public Song? Song => songFilter.GetSong();

    /// <summary>What it asks for, one condition a line.</summary>
    public string Description => CombinedFilter.Lines(filters.Select(filter => filter.Description));

    public override bool Show => true;

    public override bool Check(GameActivity activity) => activity is FinishedGameActivity && MeetsAll(activity);

    /// <summary>A play as it stands can't reach it any more.</summary>
    public bool IsBroken(PlayResult play) => CombinedFilter.IsAnyBroken(filters, play);

    /// <summary>How a play stands, one line for each condition that it can tell of.</summary>
    public string DescribeResult(PlayResult play) => CombinedFilter.Lines(filters.Select(filter => filter.DescribeResult(play)));

    /// <summary>Another number whenever that has changed.</summary>
    public int Reading(PlayResult play) => CombinedFilter.ReadingOf(filters, play);

    /// <summary>How a finished play stands.</summary>
    public string DescribeContext(PlayResultContext context) => CombinedFilter.Lines(filters.Select(filter => filter.DescribeContext(context)));

    // What was passed stays passed. An advert can pass it, too, until the player does.
    public bool IsPassed => PlayerDataStore.IsGoalPassed(Stop.id, id);
    public bool IsPassedByAdvert => IsPassed && PlayerDataStore.IsGoalPassedByAdvert(Stop.id, id);

    public void MarkPassed(bool byAdvert = false) => Prefs.Together(() =>
    {
        PlayerDataStore.IsGoalPassed(Stop.id, id).Value = true;
        PlayerDataStore.IsGoalPassedByAdvert(Stop.id, id).Value = byAdvert;
    });

    protected override string Fill(string english) => songFilter.ReplaceKeywords(base.Fill(english));
}
