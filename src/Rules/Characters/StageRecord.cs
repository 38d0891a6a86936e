using System.Numerics;
using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Stages;

namespace Hitline.Rules.Characters;

/// <summary>
/// A stage as its file describes it: who stands where before which backdrop, and how it changes the run. Files say only
/// what differs from the values here.
/// </summary>
public sealed class StageRecord
{
    public const string Default = "default-map";

    string file = "";

    /// <summary>Drawn layers, a file of the stages folder.</summary>
    public string backdrop = "jetty";
    /// <summary>A film that runs behind the singers in time with the song, a file of the films folder without its ending; empty for none.</summary>
    public string videoPlayer = "";
    /// <summary>The song's own music plays to it; else the film's sound is the music, if it has one.</summary>
    public bool isYoutubeVideoOnly;

    public StageSinger myPlayer = new() { character = "rio", at = new(-1.82f, 0.83f) };
    public StageSinger opPlayer = new() { character = "corvan", at = new(1.79f, 0.83f) };
    public StageSinger companionPlayer = new() { character = "bombo", at = new(0, 0.85f) };
    /// <summary>Further characters of a side, who sing the notes with their tag.</summary>
    public List<StageSinger> myPlayers = [], opPlayers = [], companionPlayers = [];
    /// <summary>Pages of art for the bar of health, unless the player has chosen one, and for the bar of time; empty for the usual ones.</summary>
    public string healthBar = "", timeBar = "";
    /// <summary>Pages of art for notes and their targets, for splashes and for the count-down, unless the player has chosen some; empty for the usual ones.</summary>
    public string notes = "", touchEffect = "", countDown = "";
    /// <summary>In which colours the lanes of its notes shine, from the left; without them as usual.</summary>
    public List<Color> laneColors = [];
    /// <summary>What is heard on the four beats of the count-down, as files of the Audio folder; for what is missing the usual.</summary>
    public List<string> countDownSounds = [];
    /// <summary>What its singer leaves at the food cart, by the drawing; empty for the dish that suits the singer's colour.</summary>
    public string dish = "";
    /// <summary>Characters that the player has chosen may take their places.</summary>
    public bool isAllowChangeCharacter = true;

    // Music and charts, as files of the content folder. Without them the song's own are played.
    public string musicInst = "", musicVoice = "";
    /// <summary>Heard only behind what the script plays before the song, and after it or a loss.</summary>
    public string backgroundMusicStart = "", backgroundMusicEnd = "";
    /// <summary>One chart a difficulty, easy first.</summary>
    public List<string> noteDatas = [];
    /// <summary>The sung melody, for characters with a voice of their own.</summary>
    public string voiceData = "";
    /// <summary>Beats around a note within which a sung one belongs to it; 0 or less for the usual ones.</summary>
    public float voiceBpmDeltaBefore = -1, voiceBpmDeltaAfter = -1;
    /// <summary>Beats that a sung note lasts at most.</summary>
    public float voiceBpmMaxTime = 2;
    public NoteMappingData noteMappingData = new();
    public bool isShowOpNote = true;
    /// <summary>The companion sings the notes that are marked for it.</summary>
    public bool isUseGfSection;

    // Health and damage
    /// <summary>Health that each note of the opponent costs the player. On hell the game decides, unless <see cref="mapDataConfigV2"/> does.</summary>
    public float enemyDamage;
    /// <summary>Below this the opponent's notes cost nothing.</summary>
    public int minHPRemainWhenEnemyDamage;
    /// <summary>Health that a press beside the notes costs; -1 for the usual amount.</summary>
    public int hpReduceWhenPressWrong = 1;
    /// <summary>Below 1 the usual one.</summary>
    public int maxHealth;
    /// <summary>What differs with the difficulty.</summary>
    public MapDataConfig mapDataConfig = new();
    public MapDataConfigV2 mapDataConfigV2 = new();

    /// <summary>What else is there, and what happens while the song runs.</summary>
    public StageScript script = new();

    public float VoiceBpmBefore => voiceBpmDeltaBefore > 0 ? voiceBpmDeltaBefore : GameConfig.VOICE_BPM_BEFORE;
    public float VoiceBpmAfter => voiceBpmDeltaAfter > 0 ? voiceBpmDeltaAfter : GameConfig.VOICE_BPM_AFTER;
    public float DataOffsetTime => noteMappingData.dataOffsetTime;

    /// <summary>The stage of a song: the one for the difficulty, else the one for all, else the default one.</summary>
    public static StageRecord Load(string songId, string difficultyText)
    {
        string[] names = Folder.IsPlainName(songId) ? [songId + difficultyText, songId, Default] : [Default];
        var name = Array.Find(names, name => Folder.Content.Has(FileOf(name)));
        return name is null ? new() : Read(name);
    }

    /// <summary>A singer alone before the same scenery, who looks as the player or as the opponent does.</summary>
    /// <param name="character">Id in the cast.</param>
    public StageRecord Alone(string character, bool isOpponent)
    {
        var singer = new StageSinger { character = character, at = new(0, myPlayer.at.Y), scale = 1.35f };
        return new()
        {
            backdrop = backdrop, myPlayer = isOpponent ? new() : singer, opPlayer = isOpponent ? singer : new(), companionPlayer = new(),
            isAllowChangeCharacter = false, isShowOpNote = false,
        };
    }

    /// <summary>The music and the notes of another stage are played on this one.</summary>
    public StageRecord Playing(StageRecord other)
    {
        (musicInst, musicVoice, noteDatas, voiceData) = (other.musicInst, other.musicVoice, other.noteDatas, other.voiceData);
        noteMappingData = other.noteMappingData;
        return this;
    }

    /// <summary>Plays a song that isn't at home here: traps among its notes stay traps, but nothing happens at moments of the stage's own song.</summary>
    public void Host(StageRecord other)
    {
        Playing(other);
        script = new() { listNoteEvents = other.script.listNoteEvents.FindAll(item => item.eventType != EventTriggerType.DATA_MUSIC_TRIGGER) };
    }

    /// <summary>Takes the scenery of another stage. Who stands there and what happens is the song's and stays.</summary>
    public void Borrow(StageRecord other)
    {
        (backdrop, videoPlayer) = (other.backdrop, other.videoPlayer);
        (script.listMapId, script.mapPoolSize) = (other.script.listMapId, other.script.mapPoolSize);
        HasBorrowed = true;
    }

    [JsonIgnore] public bool HasBorrowed { get; private set; }

    /// <summary>The singers of another stage stand on this one.</summary>
    public void TakeSingers(StageRecord other)
    {
        (myPlayer, opPlayer, companionPlayer) = (other.myPlayer, other.opPlayer, other.companionPlayer);
        (myPlayers, opPlayers, companionPlayers) = (other.myPlayers, other.opPlayers, other.companionPlayers);
    }

    /// <summary>The stage of a file; the usual one when it can't be read.</summary>
    public static StageRecord Read(string name)
    {
        var read = ContentFile.Read<StageRecord>(FileOf(name));
        var stage = read ?? new();
        stage.file = FileOf(name);
        (stage.healthBar, stage.timeBar) = (stage.Page(stage.healthBar), stage.Page(stage.timeBar));
        (stage.notes, stage.touchEffect, stage.countDown) = (stage.Page(stage.notes), stage.Page(stage.touchEffect), stage.Page(stage.countDown));
        if (name != Default && (read is null || !stage.NamesHealth) && Folder.Content.Has(FileOf(Default))) stage.HealthAndDamage = Read(Default).HealthAndDamage;
        if (stage is { videoPlayer.Length: > 0, isYoutubeVideoOnly: false, musicInst: "" } && Folder.Content.Has($"films/{stage.videoPlayer}.ogg"))
            stage.musicInst = $"films/{stage.videoPlayer}.ogg";
        return stage;
    }

    /// <summary>A page of art that isn't there leaves the usual look.</summary>
    string Page(string name)
    {
        if (name.Length == 0 || Folder.Content.Has(ArtPage.FileOf(name, Folder.Content))) return name;
        Log.Error($"{Place(name)}: there is no page of art '{name}'");
        return "";
    }

    /// <summary>What belongs together: a file that names none of it has all of the default stage's.</summary>
    (float, int, int, int, MapDataConfig, MapDataConfigV2) HealthAndDamage
    {
        get => (enemyDamage, minHPRemainWhenEnemyDamage, hpReduceWhenPressWrong, maxHealth, mapDataConfig, mapDataConfigV2);
        set => (enemyDamage, minHPRemainWhenEnemyDamage, hpReduceWhenPressWrong, maxHealth, mapDataConfig, mapDataConfigV2) = value;
    }

    /// <summary>The file names some of that, be it with the usual value: an opponent whose notes cost nothing.</summary>
    bool NamesHealth => Json.Parse(Folder.Content.Read(file)!) is var text && Array.Exists(healthAndDamage, name => text[name].Exists);

    static readonly string[] healthAndDamage =
        [nameof(enemyDamage), nameof(minHPRemainWhenEnemyDamage), nameof(hpReduceWhenPressWrong), nameof(maxHealth), nameof(mapDataConfig), nameof(mapDataConfigV2)];

    /// <summary>Names the file, and the line on which a text stands.</summary>
    public string Place(string text)
    {
        var whole = file.Length == 0 ? null : Folder.Content.ReadText(file);
        var at = whole?.IndexOf(text, StringComparison.Ordinal) ?? -1;
        return at < 0 ? file : $"{file}: line {whole.AsSpan(0, at).Count('\n') + 1}";
    }

    public static string FileOf(string name) => $"maps/{name}.json";

    /// <summary>Content that it names, and the field that does so where it isn't named by its path.</summary>
    [JsonIgnore]
    public IEnumerable<(string File, string Field)> NeededFiles
    {
        get
        {
            yield return ($"stages/{backdrop}.json", "backdrop");
            if (videoPlayer.Length > 0) yield return ($"films/{videoPlayer}.film", "videoPlayer");
            foreach (var (page, where) in (IEnumerable<(string, string)>)[(healthBar, "healthBar"), (timeBar, "timeBar"), (notes, "notes"), (touchEffect, "touchEffect"), (countDown, "countDown")])
                if (page.Length > 0) yield return (ArtPage.FileOf(page, Folder.Content), where);
            foreach (var sound in countDownSounds) yield return ($"Audio/{sound}.ogg", "countDownSounds");
            foreach (var singer in (IEnumerable<StageSinger>)[myPlayer, opPlayer, companionPlayer, .. myPlayers, .. opPlayers, .. companionPlayers])
                if (singer.character.Length > 0) yield return (CastRecord.FileOf(singer.character), "character");
            foreach (var file in (IEnumerable<string>)[musicInst, musicVoice, backgroundMusicStart, backgroundMusicEnd, voiceData, .. noteDatas, script.asset, script.eventJsonV2, script.eventLua])
                if (file.Length > 0) yield return (file, "");
            foreach (var thing in script.Everything.SelectMany(thing => thing.Whole))
            {
                if (thing.sprite.Length > 0) yield return (ArtPage.FileOf(thing.atlas, Folder.Content), thing.name);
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
    /// <summary>Id in the cast; empty when nobody stands here.</summary>
    public string character = "";
    /// <summary>Where the feet stand, in units of the world from the middle of the screen, y up.</summary>
    public Vector2 at;
    public float scale = 1;
    /// <summary>Names by which notes and events call the character.</summary>
    public List<string> tags = [];
    /// <summary>Waits out of sight until an event brings it in.</summary>
    public bool isHidden;

    string calledAs = "";

    /// <summary>The name by which events find whoever stands here: the id of the stage's own character.</summary>
    public string Name => calledAs.Length > 0 ? calledAs : character;

    /// <summary>Whom the player has chosen to stand here; none for the stage's own character.</summary>
    [JsonIgnore] public CharacterResource? Chosen { get; private set; }

    /// <summary>Another one takes the place and its size. Where nobody stands, nobody comes.</summary>
    public void Replace(CharacterResource? chosen)
    {
        if (chosen is null || character.Length == 0) return;
        calledAs = Name;
        scale *= CastRecord.Load(chosen.Drawing).characterSelectionScale / CastRecord.Load(character).characterSelectionScale;
        (character, Chosen) = (chosen.Drawing, chosen);
    }
}
