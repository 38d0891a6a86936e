using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Achievements;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Challenges;

/// <summary>A goal of a challenge: a song to be played so that all conditions are met. It can be reached repeatedly.</summary>
public sealed class ChallengeAchievement : BaseAchievement
{
    public SongFilter songFilter = new();
    public Difficulty difficultMode = Difficulty.normal;
    /// <summary>The modes in which the goal can be played, as its file lists them; may contain unknown ones.</summary>
    public List<GameMode> gameModes = [];

    /// <summary>The modes in which the goal can be played. The first is preselected.</summary>
    public IReadOnlyList<GameMode> Modes
    {
        get
        {
            var known = gameModes.FindAll(Enum.IsDefined);
            return known.Count > 0 ? known : [GameMode.FreePlay];
        }
    }

    [JsonIgnore] public ChallengeStop Stop { get; set; } = null!;

    /// <summary>The song to play; null if the catalogue no longer has it. The goal is then shown, but can't be played.</summary>
    public Song? Song => songFilter.GetSong();

    /// <summary>The requirements, one condition per line.</summary>
    public string Description => CombinedFilter.Lines(filters.Select(filter => filter.Description));

    public override bool Show => true;

    public override bool Check(GameActivity activity) => activity is FinishedGameActivity && MeetsAll(activity);

    /// <summary>Whether a run in progress can no longer reach the goal.</summary>
    public bool IsBroken(PlayResult play) => CombinedFilter.IsAnyBroken(filters, play);

    /// <summary>
    /// Describes a run in progress, one condition per line. Conditions without a value, such as the mode, are left out.
    /// </summary>
    public string DescribeResult(PlayResult play) =>
        CombinedFilter.Lines(filters.Select(filter => filter.DescribeResult(play)));

    /// <summary>A number that changes whenever the text of <see cref="DescribeResult"/> would.</summary>
    public int ResultHash(PlayResult play) => CombinedFilter.ResultHashOf(filters, play);

    /// <summary>Describes the result of a finished run, one condition per line.</summary>
    public string DescribeContext(PlayResultContext context) =>
        CombinedFilter.Lines(filters.Select(filter => filter.DescribeContext(context)));

    // A passed goal stays passed. Watching an ad also passes it, which is marked until the player reaches the goal.
    public bool IsPassed => PlayerDataStore.IsGoalPassed(Stop.id, id);
    public bool IsPassedByAd => IsPassed && PlayerDataStore.IsGoalPassedByAd(Stop.id, id);

    public void MarkPassed(bool byAd = false) => Prefs.RunTransaction(() =>
    {
        PlayerDataStore.IsGoalPassed(Stop.id, id).Value = true;
        PlayerDataStore.IsGoalPassedByAd(Stop.id, id).Value = byAd;
    });

    protected override string Fill(string english) => songFilter.ReplaceKeywords(base.Fill(english));
}
