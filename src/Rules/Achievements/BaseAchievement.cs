using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Settings;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Achievements;

/// <summary>Something to be reached: what it is called, its conditions, and what it brings.</summary>
[JsonDerivedType(typeof(GeneralAchievement), nameof(GeneralAchievement))]
[JsonDerivedType(typeof(HiddenAchievement), nameof(HiddenAchievement))]
[JsonDerivedType(typeof(LostGameAchievement), nameof(LostGameAchievement))]
public abstract class BaseAchievement
{
    /// <summary>The player's progress is stored under it.</summary>
    public string id = "";
    public string icon = "";
    /// <summary>In English. Conditions fill in words like "~singer~".</summary>
    public string title = "", content = "";
    /// <summary>The singer of a song or week in its conditions stands beside it.</summary>
    public bool usedSongOrWeekSprite;
    public List<BaseAchievementFilter> filters = [];
    /// <summary>Ids of what it brings.</summary>
    public List<string> rewards = [];

    public string Title => Fill(title);
    public string Content => Fill(content);

    /// <summary>As catalogues name it.</summary>
    public string? SecondaryIcon => usedSongOrWeekSprite ? filters.Select(filter => filter.Icon).FirstOrDefault(face => face is not null) : null;

    public Saved<bool> Collected => PlayerDataStore.IsAchievementCollected(id);

    /// <summary>It stands in the player's list.</summary>
    public abstract bool Show { get; }

    /// <summary>What the player did has reached it. Asking counts: ask once about each activity.</summary>
    public abstract bool Check(GameActivity activity);

    /// <summary>Summed up over all conditions that count.</summary>
    public AchievementProgress Progress => Mine.Select(filter => filter.Progress)
        .Aggregate(default(AchievementProgress), (sum, one) => new(sum.Current + one.Current, sum.Total + one.Total));

    /// <summary>Every condition is asked, also after one has failed, so that those that count miss nothing.</summary>
    protected bool MeetsAll(GameActivity activity) => Mine.Count(filter => !filter.Check(activity.Context)) == 0;

    protected virtual string Fill(string english) =>
        filters.Aggregate(TextTranslator.Translate(english), (text, filter) => filter.ReplaceKeywords(text));

    IEnumerable<BaseAchievementFilter> Mine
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

/// <summary>Reached by a won play, or by something that happens on a stage.</summary>
public class GeneralAchievement : BaseAchievement
{
    public bool show = true;

    public override bool Show => show;

    public override bool Check(GameActivity activity) => (IsWonSong(activity) || activity is ActionEventActivity) && MeetsAll(activity);

    /// <summary>The lesson counts for nothing.</summary>
    internal static bool IsWonSong(GameActivity activity) => activity is FinishedGameActivity { PlayResult.songId: not Song.TutorialId };
}

/// <summary>Reached by a won play, and a secret until then.</summary>
public sealed class HiddenAchievement : BaseAchievement
{
    public override bool Show => Collected;

    public override bool Check(GameActivity activity) => GeneralAchievement.IsWonSong(activity) && MeetsAll(activity);
}

/// <summary>Reached by a lost play.</summary>
public sealed class LostGameAchievement : BaseAchievement
{
    public bool show = true;

    public override bool Show => show;

    public override bool Check(GameActivity activity) => activity is LostGameActivity && MeetsAll(activity);
}
