using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Story;

namespace Hitline.Rules.Songs;

/// <summary>A song catalogue. The order of its songs is the order in which players meet them.</summary>
public sealed partial class SongData
{
    [Most(10_000)] public List<Song> listSong = [];
    public EventData? eventData;
    public List<string> listNewSongsID = [];
    public List<string> listHotSongsID = [];
    /// <summary>Two lines of the story for the card of a week, by its id.</summary>
    public Dictionary<string, string> weekTales = [];
    /// <summary>May be empty: then each week leads to the next.</summary>
    public List<WeekRelationship> weeksRelationships = [];
    /// <summary>Where a newer copy of this catalogue lies.</summary>
    public string cloudSongDataUrl = "";

    public string CloudSongDataUrl => GameConfig.SONG_DATA_URL.Length > 0 ? GameConfig.SONG_DATA_URL : cloudSongDataUrl;

    public string CloudSongDataAdsUrl => GameConfig.SONG_DATA_ADS_URL.Length > 0 ? GameConfig.SONG_DATA_ADS_URL : cloudSongDataUrl;

    /// <summary>What can be played without a network, however hard.</summary>
    public List<Song> listSongOffline => listSong.FindAll(song => Array.TrueForAll(Enum.GetValues<Difficulty>(), song.IsHere));

    /// <summary>The pictures of all singers, each once, by name.</summary>
    public IEnumerable<string> CharacterIcons => listSong
        .SelectMany(song => new[] { song.myCharacterIcon, song.opCharacterIcon })
        .Where(icon => icon.Length > 0)
        .DistinctBy(IconName);

    /// <summary>The picture that a player has chosen, or the first of all; none in a catalogue without pictures.</summary>
    public string? GetCharacterIcon(string id) => CharacterIcons.FirstOrDefault(icon => IconName(icon) == id, CharacterIcons.FirstOrDefault()!);

    /// <summary>Deletes downloads that are too old, so that newer ones can come.</summary>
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

    /// <summary>The name under which a player's picture is kept.</summary>
    public static string IconName(string path) => path[(path.LastIndexOf('/') + 1)..];
}
