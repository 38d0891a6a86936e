using Hitline.Base;

namespace Hitline.Rules.Net;

/// <summary>The banners that the cloud-code service knows, in its order.</summary>
public sealed class BannerDataList
{
    public List<BannerData> list = [];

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
public sealed class BannerData
{
    public string gameId = "", adsId = "", url = "", imageUrl = "", bgUrl = "", text = "", week = "";
}
