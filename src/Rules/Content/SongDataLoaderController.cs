using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Content;

/// <summary>Updates the song catalogues, if the settings name a server for them.</summary>
public static class SongDataLoaderController
{
    /// <summary>Files of the catalogues that are being downloaded, and of those installed since the start.</summary>
    static readonly HashSet<string> downloading = [], loaded = [];

    public static void Reset()
    {
        downloading.Clear();
        loaded.Clear();
    }

    /// <summary>Downloads newer catalogues if the current ones are out of date or couldn't be loaded.</summary>
    /// <param name="onEnded">Called when the songs are as new as possible; the next menu shows them. Ad songs follow.</param>
    public static void Refresh(Action onEnded)
    {
        var level = LevelController.ins;
        var songs = new Catalogue(SongData.ResourceCachedSongDataAssetPath, catalogue =>
        {
            PlayerDataStore.SongDataVersion.Value = GameConfig.GAME_VERSION_STR;
            level.UpdateAtNextMenu(catalogue);
        })
        {
            Url = GameConfig.ENABLE_TO_LOAD_SONG_DATA > 0 ? level.defaultSongData.CloudSongDataUrl : "",
            SourceUrl = PlayerDataStore.SongDataUrlDownloaded,
            Date = PlayerDataStore.SongDataCachedDate,
            IsExpired = PlayerDataStore.IsSongDataExpired(),
        };
        var ads = new Catalogue(SongData.ResourceCachedSongDataAdsAssetPath, level.UpdateSongDataAds)
        {
            Url = GameConfig.ENABLE_TO_LOAD_SONG_DATA_ADS > 0 ? level.defaultSongDataAds.CloudSongDataAdsUrl : "",
            SourceUrl = PlayerDataStore.SongDataAdsUrlDownloaded,
            Date = PlayerDataStore.SongDataAdsCachedDate,
            IsExpired = PlayerDataStore.IsSongDataAdsExpired(),
        };
        songs.Refresh(() =>
        {
            onEnded();
            ads.Refresh(() => { });
        });
    }

    /// <param name="File">Path of the downloaded catalogue.</param>
    sealed record Catalogue(string File, Action<SongData> Install)
    {
        /// <summary>Download address; empty to keep the current catalogue.</summary>
        public required string Url { get; init; }
        public required Saved<string> SourceUrl { get; init; }
        public required Saved<DateTime?> Date { get; init; }
        public required bool IsExpired { get; init; }

        /// <summary>Downloads the catalogue if necessary. It replaces the current one only if it is valid.</summary>
        public void Refresh(Action onEnded)
        {
            var canDownload = GameConfig.IS_CALL_API_REQUEST > 0 && Url.Length > 0 && !downloading.Contains(File);
            if (!canDownload || (!IsExpired && SourceUrl == Url && IsLoaded()))
            {
                onEnded();
                return;
            }
            downloading.Add(File);
            FileDownloader.Fetch(Url, File, Store, catalogue =>
            {
                SourceUrl.Value = Url;
                Date.Value = Clock.Now;
                Use(catalogue);
                End();
            }, End, SongData.MaxBytes);

            void End()
            {
                downloading.Remove(File);
                onEnded();
            }
        }

        bool IsLoaded()
        {
            if (!loaded.Contains(File) && SongData.LoadCached(File) is { } cached) Use(cached);
            return loaded.Contains(File);
        }

        void Use(SongData catalogue)
        {
            loaded.Add(File);
            Install(catalogue);
        }

        SongData Store(byte[] data)
        {
            var catalogue = SongData.Read(data, File);
            FileDownloader.Store(data, File);
            return catalogue;
        }
    }
}
