using System.Text.RegularExpressions;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>The banners of a service, in its order.</summary>
public sealed class BannerDataList : IChecked
{
    /// <summary>Maximum number of banners in a list, as all of them are saved.</summary>
    const int MaxBanners = 100;

    /// <summary>The banners. Different services use different names for the list.</summary>
    public List<BannerData> list = [], banners = [];

    /// <summary>Date of the list; by default, the time of its arrival.</summary>
    public string savedDate = DateText.Write(Clock.Now, DateText.Second);

    public void Check(Action<string> report)
    {
        list = [.. list.Take(MaxBanners)];
        banners = [.. banners.Take(MaxBanners)];
    }

    public IEnumerable<BannerData> All => list.Concat(banners);

    /// <summary>Whether the list has to be fetched again. One with an empty date never expires.</summary>
    public bool Expired
    {
        get
        {
            if (savedDate.Length == 0) return false;
            if (DateText.Read(savedDate) is not { } date) return true;
            return (Clock.Now - date).Duration().TotalHours >= GameConfig.CLOUD_ADS_BANNER_EXPIRED_HOURS;
        }
    }

    /// <summary>Reads a list from a response; returns null if there is none or it can't be read.</summary>
    public static BannerDataList? Read(string response)
    {
        if (response is "" or "{}" || response.Contains("No have function", StringComparison.Ordinal)) return null;
        try
        {
            return RecordReader.ReadLeniently<BannerDataList>(Json.Parse(response));
        }
        catch (FormatException error)
        {
            Log.Error($"The list of banners can't be read: {error.Message}");
            return null;
        }
    }
}

/// <summary>A banner: the game and placement that it is for, its content and its link.</summary>
public sealed record BannerData
{
    /// <summary>Empty for banners whose views and clicks the service doesn't count.</summary>
    public string id = "";

    /// <summary>
    /// Key of the game that the banner is for, "Android" for all games, or empty if the service has selected it.
    /// </summary>
    public string gameId = "";

    /// <summary>Where in the game the banner appears. Banners for a week get their placement when they are looked up.</summary>
    public string adsId = "";

    public string url = "", imageUrl = "", bgUrl = "", text = "";

    /// <summary>Name of a story week that another game has; empty for none.</summary>
    public string week = "";

    /// <summary>For update notices: the game to update, which is the first of these packages, and its newest version.</summary>
    public string[] gamePackageIds = [];
    public string gameVersion = "";

    public bool NeedsUpdate =>
        gamePackageIds.Length > 0
        && gamePackageIds[0] == GameConfig.PACKAGE_ID
        && gameVersion != GameConfig.GAME_VERSION_STR;

    /// <summary>The lines of the text, which contains line breaks as \n. If there are several, the first is the title.</summary>
    public string[] Lines
    {
        get
        {
            try
            {
                return Regex.Unescape(text).Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            }
            catch (ArgumentException) // invalid escape sequence
            {
                return [text];
            }
        }
    }
}
