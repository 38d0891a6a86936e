using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Achievements;

/// <summary>An achievement: its texts, conditions and rewards.</summary>
[JsonDerivedType(typeof(GeneralAchievement), nameof(GeneralAchievement))]
[JsonDerivedType(typeof(HiddenAchievement), nameof(HiddenAchievement))]
[JsonDerivedType(typeof(LostGameAchievement), nameof(LostGameAchievement))]
public abstract class BaseAchievement
{
    /// <summary>Key under which the player's progress is saved.</summary>
    public string id = "";
    public string icon = "";
    /// <summary>English texts. The conditions replace placeholders such as "~singer~".</summary>
    public string title = "", content = "";
    /// <summary>Whether the singer of the song or week in the conditions is shown beside the achievement.</summary>
    public bool usedSongOrWeekSprite;
    public List<BaseAchievementFilter> filters = [];
    /// <summary>Ids of the rewards.</summary>
    public List<string> rewards = [];

    public string Title => Fill(title);
    public string Content => Fill(content);

    /// <summary>Portrait of the singer shown beside the achievement, named as in the song catalogue; null for none.</summary>
    public string? SecondaryIcon =>
        usedSongOrWeekSprite ? filters.Select(filter => filter.Icon).FirstOrDefault(face => face is not null) : null;

    public Saved<bool> Collected => PlayerDataStore.IsAchievementCollected(id);

    /// <summary>Whether the achievement appears in the player's list.</summary>
    public abstract bool Show { get; }

    /// <summary>Whether an activity completes the achievement. Call it once per activity, as it advances the counters.</summary>
    public abstract bool Check(GameActivity activity);

    /// <summary>The sum of the progress of all counting conditions.</summary>
    public AchievementProgress Progress => AllFilters.Select(filter => filter.Progress)
        .Aggregate(default(AchievementProgress), (sum, one) => new(sum.Current + one.Current, sum.Total + one.Total));

    /// <summary>Checks every condition, even after one has failed, so that counting conditions miss nothing.</summary>
    protected bool MeetsAll(GameActivity activity) => AllFilters.Count(filter => !filter.Check(activity.Context)) == 0;

    protected virtual string Fill(string english) =>
        filters.Aggregate(TextTranslator.Translate(english), (text, filter) => filter.ReplaceKeywords(text));

    /// <summary>The conditions, each told whose counter to use.</summary>
    IEnumerable<BaseAchievementFilter> AllFilters
    {
        get
        {
            foreach (var filter in filters)
            {
                filter.achievementId = id;
                yield return filter;
            }
        }
    }
}

/// <summary>Completed by winning a song, or by an event on a stage.</summary>
public class GeneralAchievement : BaseAchievement
{
    public bool show = true;

    public override bool Show => show;

    public override bool Check(GameActivity activity) =>
        (IsWonSong(activity) || activity is ActionEventActivity) && MeetsAll(activity);

    /// <summary>Whether a song was won. The tutorial doesn't count.</summary>
    internal static bool IsWonSong(GameActivity activity) =>
        activity is FinishedGameActivity { PlayResult.songId: not Song.TutorialId };
}

/// <summary>Completed by winning a song, and hidden until then.</summary>
public sealed class HiddenAchievement : BaseAchievement
{
    public override bool Show => Collected;

    public override bool Check(GameActivity activity) => GeneralAchievement.IsWonSong(activity) && MeetsAll(activity);
}

/// <summary>Completed by losing a song.</summary>
public sealed class LostGameAchievement : BaseAchievement
{
    public bool show = true;

    public override bool Show => show;

    public override bool Check(GameActivity activity) => activity is LostGameActivity && MeetsAll(activity);
}
