using System.Globalization;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using static Hitline.Rules.Storage.PlayerDataStore;

namespace Hitline.Rules.Songs;

/// <summary>Songs whose stage or music is used for the next song that is played. A choice applies to one run.</summary>
public static class BorrowedSongs
{
    public static readonly CharacterResourceCollection
        Stages = new("maps", "maps", MAP_PREFIX, DEFAULT_MAP_ID)
        {
            Source = () => Choices(
                song => song.isSelectBackground,
                new()
                {
                    id = DEFAULT_MAP_ID,
                    iconSprite = "ui/icon-stage",
                    name = "Default Map",
                    text = "Every song keeps its own stage.",
                },
                "Your next song is played on the stage of <color=#FF9800>{0}</color>.",
                StageOf),
        },
        Music = new("Level", "Level", SONG_PREFIX, DEFAULT_SONG_ID)
        {
            Source = () => Choices(
                _ => true,
                new() { id = DEFAULT_SONG_ID, iconSprite = "ui/icon-song", name = "Default Song", text = "Use default song!" },
                "The music of song <color=#FF9800>{0}</color> will be used for any other songs!",
                song => song.GetAudioFileName()),
            IsComplete = song => song.Pack is null or { IsDownloaded: true }, // the pack for another difficulty has other notes
        };

    public static bool HasStages => GameConfig.CUSTOM_MAP_OR_SONG_ENABLE is GameConfig.ENABLE_ALL or GameConfig.CUSTOM_MAP_ENABLE;
    public static bool HasMusic => GameConfig.CUSTOM_MAP_OR_SONG_ENABLE is GameConfig.ENABLE_ALL or GameConfig.CUSTOM_SONG_ENABLE;

    /// <summary>Returns what can be borrowed in a mode.</summary>
    public static IEnumerable<CharacterResourceCollection> For(Mode mode)
    {
        List<CharacterResourceCollection> kinds = [];
        if (HasStages) kinds.Add(Stages);
        if (HasMusic && mode.CanCustomMusicSong) kinds.Add(Music);
        return kinds;
    }

    /// <summary>Id of the song whose stage is borrowed; null for none.</summary>
    public static string? Stage => HasStages ? Stages.GetCustom()?.id : null;

    /// <summary>The song whose music is borrowed; null for none.</summary>
    public static Song? Song => HasMusic && Music.GetCustom() is { } chosen ? SongOf(chosen) : null;

    public static Song? SongOf(CharacterResource choice) =>
        LevelController.ins.songData.listSong.Find(song => song.id == choice.id);

    /// <summary>Returns the stage on which a song itself is played.</summary>
    static string StageOf(Song song) =>
        song.IsOnDevice && !Folder.Content.Has(StageRecord.FileOf(song.id)) ? StageRecord.Default : song.id;

    // Returns no choices at all if there are no songs, so that the page stays empty
    static List<CharacterResource> Choices(
        Predicate<Song> offers, CharacterResource usual, string english, Func<Song, string>? file = null)
    {
        var songs = LevelController.ins.songData.listSong.FindAll(offers);
        if (songs.Count == 0) return [];
        return
        [
            usual,
            .. songs.Select(song => new CharacterResource
            {
                id = song.id,
                Drawing = file?.Invoke(song) ?? "",
                name = song.songName,
                iconSprite = song.opCharacterIcon,
                Pack = song.isIncludeInBuild ? null : song.Pack,
                text = string.Format(CultureInfo.InvariantCulture, TextTranslator.Translate(english), song.songName),
            }),
        ];
    }
}
