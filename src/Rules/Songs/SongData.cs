using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Story;

namespace Hitline.Rules.Songs;

/// <summary>A song catalogue, in the order in which players see the songs.</summary>
public sealed partial class SongData
{
    [MaxEntries(10_000)] public List<Song> listSong = [];
    public EventData? eventData;
    public List<string> listNewSongsID = [];
    public List<string> listHotSongsID = [];
    /// <summary>Two lines of the story for the card of a week, by week id.</summary>
    public Dictionary<string, string> weekTales = [];
    /// <summary>How weeks follow one another. If empty, each week leads to the next.</summary>
    public List<WeekRelationship> weeksRelationships = [];
    /// <summary>Address of the newest version of this catalogue.</summary>
    public string cloudSongDataUrl = "";

    public string CloudSongDataUrl => GameConfig.SONG_DATA_URL.Length > 0 ? GameConfig.SONG_DATA_URL : cloudSongDataUrl;

    public string CloudSongDataAdsUrl =>
        GameConfig.SONG_DATA_ADS_URL.Length > 0 ? GameConfig.SONG_DATA_ADS_URL : cloudSongDataUrl;

    /// <summary>Songs that can be played offline at every difficulty.</summary>
    public List<Song> listSongOffline => listSong.FindAll(song => Array.TrueForAll(Enum.GetValues<Difficulty>(), song.IsLocal));

    /// <summary>The portraits of all singers, without duplicates.</summary>
    public IEnumerable<string> CharacterIcons => listSong
        .SelectMany(song => new[] { song.myCharacterIcon, song.opCharacterIcon })
        .Where(icon => icon.Length > 0)
        .DistinctBy(IconName);

    /// <summary>
    /// Returns the portrait that a player has chosen, or the first one if it doesn't exist; null if the catalogue has none.
    /// </summary>
    public string? GetCharacterIcon(string id) =>
        CharacterIcons.FirstOrDefault(icon => IconName(icon) == id) ?? CharacterIcons.FirstOrDefault();

    /// <summary>Deletes expired downloads, so that newer ones can be fetched.</summary>
    public void ClearExpiredSongAssets()
    {
        foreach (var song in listSong.FindAll(song => song.IsAssetExpired))
        {
            try
            {
                song.DeleteCachedAssets();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"The old download of {song.id} can't be deleted: {error.Message}");
            }
        }
    }

    public void ClearAllSongAssets()
    {
        foreach (var song in listSong) song.DeleteCachedAssets();
    }

    /// <summary>Returns the name under which a player's portrait is saved.</summary>
    public static string IconName(string path) => path[(path.LastIndexOf('/') + 1)..];
}
