using System.Numerics;
using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Characters;

/// <summary>
/// A stage as its file describes it: the backdrop, who stands where, and how the stage changes the run. Files contain only what
/// differs from the values here.
/// </summary>
public sealed class StageRecord
{
    public const string Default = "default-map";

    string file = "";

    /// <summary>Name of the drawn backdrop, a file of the stages folder.</summary>
    public string backdrop = "jetty";
    /// <summary>
    /// Film behind the singers, in time with the song: a name in the films folder without extension; empty for none.
    /// </summary>
    public string videoPlayer = "";
    /// <summary>
    /// Whether the song's own music plays with the film. Otherwise the film's sound replaces it, if there is any.
    /// </summary>
    public bool isYoutubeVideoOnly;

    public StageSinger myPlayer = new() { character = "rio", at = new(-1.82f, 0.83f) };
    public StageSinger opPlayer = new() { character = "corvan", at = new(1.79f, 0.83f) };
    public StageSinger companionPlayer = new() { character = "bombo", at = new(0, 0.85f) };
    /// <summary>Additional characters on each side, who sing the notes with their tags.</summary>
    public List<StageSinger> myPlayers = [], opPlayers = [], companionPlayers = [];
    /// <summary>
    /// Art pages for the health bar, unless the player has chosen one, and for the time bar; empty for the default ones.
    /// </summary>
    public string healthBar = "", timeBar = "";
    /// <summary>
    /// Art pages for notes with their targets, touch effects and countdown, unless chosen by the player; empty for the default.
    /// </summary>
    public string notes = "", touchEffect = "", countDown = "";
    /// <summary>Colours in which the lanes light up for the stage's notes, from the left; empty for the default ones.</summary>
    public List<Color> laneColors = [];
    /// <summary>Sounds of the four beats of the countdown, as files of the Audio folder. Missing ones use the default.</summary>
    public List<string> countDownSounds = [];
    /// <summary>
    /// Drawing of the dish that the song leaves at the food cart; empty for the one closest to the opponent's colour.
    /// </summary>
    public string dish = "";
    /// <summary>Whether characters that the player has chosen replace those of the stage.</summary>
    public bool isAllowChangeCharacter = true;

    // Music and charts, as files of the content folder; empty to use those of the song.
    public string musicInst = "", musicVoice = "";
    /// <summary>Background music for the cutscenes before the song, and after it was won or lost.</summary>
    public string backgroundMusicStart = "", backgroundMusicEnd = "";
    /// <summary>One chart per difficulty, easy first.</summary>
    public List<string> noteDatas = [];
    /// <summary>Chart of the sung melody, for characters with a voice of their own.</summary>
    public string voiceData = "";
    /// <summary>Beats before and after a note within which notes of the melody belong to it; 0 or less for the default.</summary>
    public float voiceBpmDeltaBefore = -1, voiceBpmDeltaAfter = -1;
    /// <summary>Maximum length of a sung note, in beats.</summary>
    public float voiceBpmMaxTime = 2;
    public NoteMappingData noteMappingData = new();
    public bool isShowOpNote = true;
    /// <summary>Whether the companion sings the notes that are marked for it.</summary>
    public bool isUseGfSection;

    // Health and damage
    /// <summary>
    /// Health that each note of the opponent takes from the player. On hell difficulty, the game's own value replaces this one,
    /// unless <see cref="mapDataConfigV2"/> sets another.
    /// </summary>
    public float enemyDamage;
    /// <summary>The opponent's notes take no health once the player has less than this.</summary>
    public int minHPRemainWhenEnemyDamage;
    /// <summary>Health that a press without a note costs; -1 for the default.</summary>
    public int hpReduceWhenPressWrong = 1;
    /// <summary>Maximum health; below 1 for the default.</summary>
    public int maxHealth;
    /// <summary>Values that depend on the difficulty.</summary>
    public MapDataConfig mapDataConfig = new();
    public MapDataConfigV2 mapDataConfigV2 = new();

    /// <summary>Additional objects on the stage, and what happens during the song.</summary>
    public StageScript script = new();

    public float VoiceBpmBefore => voiceBpmDeltaBefore > 0 ? voiceBpmDeltaBefore : GameConfig.VOICE_BPM_BEFORE;
    public float VoiceBpmAfter => voiceBpmDeltaAfter > 0 ? voiceBpmDeltaAfter : GameConfig.VOICE_BPM_AFTER;
    public float DataOffsetTime => noteMappingData.dataOffsetTime;

    /// <summary>Loads the stage of a song: the one for the difficulty, else the one for all, else the default stage.</summary>
    public static StageRecord Load(string songId, string difficultyText)
    {
        string[] names = Folder.IsPlainName(songId) ? [songId + difficultyText, songId, Default] : [Default];
        var name = Array.Find(names, name => Folder.Content.Has(FileOf(name)));
        return name is null ? new() : Read(name);
    }

    /// <summary>Creates a stage with the same backdrop and a single singer, in the role of player or opponent.</summary>
    /// <param name="character">Id in the cast.</param>
    public StageRecord Alone(string character, bool isOpponent)
    {
        var singer = new StageSinger { character = character, at = new(0, myPlayer.at.Y), scale = 1.35f };
        return new()
        {
            backdrop = backdrop,
            myPlayer = isOpponent ? new() : singer,
            opPlayer = isOpponent ? singer : new(),
            companionPlayer = new(),
            isAllowChangeCharacter = false,
            isShowOpNote = false,
        };
    }

    /// <summary>Takes the music and charts of another stage.</summary>
    public StageRecord UseMusicOf(StageRecord other)
    {
        musicInst = other.musicInst;
        musicVoice = other.musicVoice;
        noteDatas = other.noteDatas;
        voiceData = other.voiceData;
        noteMappingData = other.noteMappingData;
        return this;
    }

    /// <summary>
    /// Plays the song of another stage on this one. Events of its notes are kept, so that traps still work; all other events of
    /// both stages are dropped.
    /// </summary>
    public void UseSongOf(StageRecord other)
    {
        UseMusicOf(other);
        var kept = other.script.listNoteEvents.FindAll(item => item.eventType != EventTriggerType.DATA_MUSIC_TRIGGER);
        script = new() { listNoteEvents = kept };
    }

    /// <summary>Takes the backdrop of another stage. Characters and events stay those of the song.</summary>
    public void UseSceneryOf(StageRecord other)
    {
        backdrop = other.backdrop;
        videoPlayer = other.videoPlayer;
        script.listMapId = other.script.listMapId;
        script.mapPoolSize = other.script.mapPoolSize;
        HasOtherScenery = true;
    }

    [JsonIgnore] public bool HasOtherScenery { get; private set; }

    /// <summary>Takes the singers of another stage.</summary>
    public void UseSingersOf(StageRecord other)
    {
        myPlayer = other.myPlayer;
        myPlayers = other.myPlayers;
        opPlayer = other.opPlayer;
        opPlayers = other.opPlayers;
        companionPlayer = other.companionPlayer;
        companionPlayers = other.companionPlayers;
    }

    /// <summary>Reads a stage from its file; returns a default one if the file can't be read.</summary>
    public static StageRecord Read(string name)
    {
        var read = ContentFile.Read<StageRecord>(FileOf(name));
        var stage = read ?? new();
        stage.file = FileOf(name);
        stage.healthBar = stage.Page(stage.healthBar);
        stage.timeBar = stage.Page(stage.timeBar);
        stage.notes = stage.Page(stage.notes);
        stage.touchEffect = stage.Page(stage.touchEffect);
        stage.countDown = stage.Page(stage.countDown);

        var lacksHealth = name != Default && (read is null || !stage.HasHealthFields);
        if (lacksHealth && Folder.Content.Has(FileOf(Default))) stage.UseHealthAndDamageOf(Read(Default));

        var wantsSoundOfFilm = stage.videoPlayer.Length > 0 && !stage.isYoutubeVideoOnly && stage.musicInst.Length == 0;
        var soundOfFilm = $"films/{stage.videoPlayer}.ogg";
        if (wantsSoundOfFilm && Folder.Content.Has(soundOfFilm)) stage.musicInst = soundOfFilm;
        return stage;
    }

    /// <summary>Returns the name of an art page, or an empty one for the default look if there is no such page.</summary>
    string Page(string name)
    {
        if (name.Length == 0 || Folder.Content.Has(AtlasFile.FileOf(name, Folder.Content))) return name;
        Log.Error($"{LocationOf(name)}: there is no art page '{name}'");
        return "";
    }

    /// <summary>
    /// Takes the health and damage of another stage. These values belong together: a file that sets none of them uses those of
    /// the default stage.
    /// </summary>
    void UseHealthAndDamageOf(StageRecord other)
    {
        enemyDamage = other.enemyDamage;
        minHPRemainWhenEnemyDamage = other.minHPRemainWhenEnemyDamage;
        hpReduceWhenPressWrong = other.hpReduceWhenPressWrong;
        maxHealth = other.maxHealth;
        mapDataConfig = other.mapDataConfig;
        mapDataConfigV2 = other.mapDataConfigV2;
    }

    /// <summary>
    /// Whether the file sets any value for health and damage, even the usual one: 0 means that the opponent's notes cost nothing.
    /// </summary>
    bool HasHealthFields
    {
        get
        {
            var text = Json.Parse(Folder.Content.Read(file)!);
            return Array.Exists(healthAndDamage, name => text[name].Exists);
        }
    }

    static readonly string[] healthAndDamage =
    [
        nameof(enemyDamage), nameof(minHPRemainWhenEnemyDamage), nameof(hpReduceWhenPressWrong),
        nameof(maxHealth), nameof(mapDataConfig), nameof(mapDataConfigV2),
    ];

    /// <summary>Returns the name of the file, and the line that contains a text.</summary>
    public string LocationOf(string text)
    {
        var whole = file.Length == 0 ? null : Folder.Content.ReadText(file);
        var at = whole?.IndexOf(text, StringComparison.Ordinal) ?? -1;
        return at < 0 ? file : $"{file}: line {whole.AsSpan(0, at).Count('\n') + 1}";
    }

    public static string FileOf(string name) => $"maps/{name}.json";

    /// <summary>
    /// The content files that the stage needs, and the field or object that names each; empty if its path stands in the file.
    /// </summary>
    [JsonIgnore]
    public IEnumerable<(string File, string Field)> NeededFiles
    {
        get
        {
            yield return ($"stages/{backdrop}.json", "backdrop");
            if (videoPlayer.Length > 0) yield return ($"films/{videoPlayer}.film", "videoPlayer");
            (string, string)[] pages =
            [
                (healthBar, "healthBar"), (timeBar, "timeBar"),
                (notes, "notes"), (touchEffect, "touchEffect"), (countDown, "countDown"),
            ];
            foreach (var (page, where) in pages)
                if (page.Length > 0) yield return (AtlasFile.FileOf(page, Folder.Content), where);
            foreach (var sound in countDownSounds) yield return ($"Audio/{sound}.ogg", "countDownSounds");
            StageSinger[] singers = [myPlayer, opPlayer, companionPlayer, .. myPlayers, .. opPlayers, .. companionPlayers];
            foreach (var singer in singers)
                if (singer.character.Length > 0) yield return (CastRecord.FileOf(singer.character), "character");
            string[] paths =
            [
                musicInst, musicVoice, backgroundMusicStart, backgroundMusicEnd, voiceData, .. noteDatas,
                script.asset, script.eventJsonV2, script.eventLua,
            ];
            foreach (var file in paths)
                if (file.Length > 0) yield return (file, "");
            foreach (var thing in script.Everything.SelectMany(thing => thing.SelfAndParts))
            {
                if (thing.sprite.Length > 0) yield return (AtlasFile.FileOf(thing.atlas, Folder.Content), thing.name);
                if (thing.dialogue.Length > 0) yield return ($"maps/{thing.dialogue}.txt", thing.name);
                if (thing.film.Length > 0) yield return ($"films/{thing.film}.film", thing.name);
                foreach (var sound in thing.listCustomSound.Append(thing.hideSound))
                    if (sound.Length > 0) yield return ($"Audio/{sound}.ogg", thing.name);
            }
            foreach (var map in script.listMapId) yield return (FileOf(map.mapId), "listMapId");
        }
    }
}

/// <summary>A character's place on a stage.</summary>
public sealed class StageSinger
{
    /// <summary>Id in the cast; empty if nobody stands here.</summary>
    public string character = "";
    /// <summary>Position of the feet, in world units from the middle of the screen, y up.</summary>
    public Vector2 at;
    public float scale = 1;
    /// <summary>Names by which notes and events refer to the character.</summary>
    public List<string> tags = [];
    /// <summary>Whether the character stays hidden until an event shows it.</summary>
    public bool isHidden;

    string originalName = "";

    /// <summary>Name by which events find the character in this place: always the id of the stage's own character.</summary>
    public string Name => originalName.Length > 0 ? originalName : character;

    /// <summary>The character that the player has chosen for this place; null for the stage's own one.</summary>
    [JsonIgnore] public CharacterResource? Chosen { get; private set; }

    /// <summary>Puts another character in this place, at the same size. A place without a character stays empty.</summary>
    public void Replace(CharacterResource? chosen)
    {
        if (chosen is null || character.Length == 0) return;
        originalName = Name;
        scale *= CastRecord.Load(chosen.Drawing).characterSelectionScale / CastRecord.Load(character).characterSelectionScale;
        (character, Chosen) = (chosen.Drawing, chosen);
    }
}
