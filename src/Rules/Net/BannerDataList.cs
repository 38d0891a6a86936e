using System.Text.RegularExpressions;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>The banners that a service knows, in its order.</summary>
public sealed class BannerDataList : IChecked
{
    /// <summary>All of them are kept on the disk.</summary>
    const int Most = 100;

    /// <summary>Each kind of service has its own name for them.</summary>
    public List<BannerData> list = [], banners = [];

    /// <summary>Without a date of its own a list is as old as its arrival.</summary>
    public string savedDate = DateText.Write(Clock.Now, DateText.Second);

    public void Check(Action<string> report) => (list, banners) = ([.. list.Take(Most)], [.. banners.Take(Most)]);

    public IEnumerable<BannerData> All => list.Concat(banners);

    /// <summary>It is to be fetched again. One with an empty date stays.</summary>
    public bool Expired => savedDate.Length > 0
        && (DateText.Read(savedDate) is not { } date || (Clock.Now - date).Duration().TotalHours >= GameConfig.CLOUD_ADS_BANNER_EXPIRED_HOURS);

    /// <summary>None when the service had nothing to say.</summary>
    public static BannerDataList? Read(string answer)
    {
        if (answer is "" or "{}" || answer.Contains("No have function", StringComparison.Ordinal)) return null;
        try
        {
            return RecordReader.Patiently<BannerDataList>(Json.Parse(answer));
        }
        catch (FormatException error)
        {
            Log.Error($"The list of banners can't be read: {error.Message}");
            return null;
        }
    }
}

/// <summary>A banner: whose it is, where it stands, what it shows and where it leads.</summary>
public sealed record BannerData
{
    /// <summary>Without one nobody is told that it was seen.</summary>
    public string id = "";

    /// <summary>The game that it is for: its key, "Android" for every game, or empty when the service has chosen.</summary>
    public string gameId = "";

    /// <summary>The place that it is for; that of a week banner is where it was found.</summary>
    public string adsId = "";

    public string url = "", imageUrl = "", bgUrl = "", text = "";

    /// <summary>A story week that another game has.</summary>
    public string week = "";

    /// <summary>What it asks players to update: the first of these games, to this version.</summary>
    public string[] gamePackageIds = [];
    public string gameVersion = "";

    public bool NeedsUpdate => gamePackageIds is [var first, ..] && first == GameConfig.PACKAGE_ID && gameVersion != GameConfig.GAME_VERSION_STR;

    /// <summary>Its lines; of several the first is the title. Line breaks are written as \n.</summary>
    public string[] Lines
    {
        get
        {
            try
            {
                return Regex.Unescape(text).Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            }
            catch (ArgumentException) // an escape that means nothing
            {
                return [text];
            }
        }
    }
}
