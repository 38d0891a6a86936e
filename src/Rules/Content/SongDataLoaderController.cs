using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Brings the song catalogues up to date, where the settings name a server for them.</summary>
public static class SongDataLoaderController
{
    /// <summary>Files of catalogues that are being fetched, and of those that have been taken since the start.</summary>
    static readonly HashSet<string> coming = [], taken = [];

    public static void Reset()
    {
        coming.Clear();
        taken.Clear();
    }

    /// <summary>Asks for newer ones where those at hand are old, or couldn't be had before.</summary>
    /// <param name="onOver">The songs are as new as they can be, and the next menu shows them. The adverts among them follow.</param>
    public static void Refresh(Action onOver)
    {
        var level = LevelController.ins;
        var songs = new Catalogue(SongData.ResourceCachedSongDataAssetPath, catalogue =>
        {
            PlayerDataStore.SongDataVersion.Value = GameConfig.GAME_VERSION_STR;
            level.TakeWithNextMenu(catalogue);
        })
        {
            Url = GameConfig.ENABLE_TO_LOAD_SONG_DATA > 0 ? level.defaultSongData.CloudSongDataUrl : "",
            CameFrom = PlayerDataStore.SongDataUrlDownloaded, Date = PlayerDataStore.SongDataCachedDate, IsExpired = PlayerDataStore.IsSongDataExpired(),
        };
        var adverts = new Catalogue(SongData.ResourceCachedSongDataAdsAssetPath, level.UpdateSongDataAds)
        {
            Url = GameConfig.ENABLE_TO_LOAD_SONG_DATA_ADS > 0 ? level.defaultSongDataAds.CloudSongDataAdsUrl : "",
            CameFrom = PlayerDataStore.SongDataAdsUrlDownloaded, Date = PlayerDataStore.SongDataAdsCachedDate, IsExpired = PlayerDataStore.IsSongDataAdsExpired(),
        };
        songs.Refresh(() =>
        {
            onOver();
            adverts.Refresh(() => { });
        });
    }

    /// <param name="File">Where the newest one is kept.</param>
    sealed record Catalogue(string File, Action<SongData> Install)
    {
        /// <summary>Empty when it stays as it is.</summary>
        public required string Url { get; init; }
        public required Saved<string> CameFrom { get; init; }
        public required Saved<DateTime?> Date { get; init; }
        public required bool IsExpired { get; init; }

        /// <summary>A new one takes the place of the old one only when it can be played from.</summary>
        public void Refresh(Action onOver)
        {
            if (GameConfig.IS_CALL_API_REQUEST <= 0 || Url.Length == 0 || coming.Contains(File) || (!IsExpired && CameFrom == Url && IsAtHand()))
            {
                onOver();
                return;
            }
            coming.Add(File);
            FileDownloader.Fetch(Url, File, Keep, catalogue =>
            {
                (CameFrom.Value, Date.Value) = (Url, Clock.Now);
                Take(catalogue);
                End();
            }, End, SongData.MostBytes);

            void End()
            {
                coming.Remove(File);
                onOver();
            }
        }

        bool IsAtHand()
        {
            if (!taken.Contains(File) && SongData.LoadCached(File) is { } cached) Take(cached);
            return taken.Contains(File);
        }

        void Take(SongData catalogue)
        {
            taken.Add(File);
            Install(catalogue);
        }

        SongData Keep(byte[] data)
        {
            var catalogue = SongData.Read(data, File);
            FileDownloader.Keep(data, File);
            return catalogue;
        }
    }
}
