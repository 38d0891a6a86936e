using System.Buffers.Binary;
using System.Text.Json;
using Hitline.Base;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Story;

namespace Hitline.Rules.Debug;

/// <summary>Checks a whole content folder and lists everything that is broken or refers to something missing.</summary>
public sealed partial class ContentChecker(Folder content)
{
    static readonly string[] sectionFields =
        ["sectionNotes", "mustHitSection", "gfSection", "changeBPM", "bpm", "sectionBeats", "lengthInSteps"];

    readonly List<string> faults = [];
    readonly Dictionary<string, HashSet<string>> pages = [];

    /// <summary>Lines of dialogues, each with a language that has its own file for the dialogue.</summary>
    readonly HashSet<(string Text, string Language)> translatedSeparately = [];

    public List<string> Check()
    {
        foreach (var file in Files("art", ".json")) ReadSprites(Name(file));
        foreach (var file in Files("stages", ".json")) CheckBackdrop(file);
        foreach (var file in Files("cast", ".puppet.json")) CheckPuppet(file);
        foreach (var file in Files("cast", ".json"))
            if (!Name(file).Contains('.')) CheckCast(file);
        foreach (var file in Files("Level", ".json")) CatchFaults(file, () => CheckChart(file));
        foreach (var file in Files("maps", ".json")) CheckStage(file);
        foreach (var file in Files("maps", ".txt")) CatchFaults(file, () => CheckDialogue(file));
        foreach (var file in Files("texts", ".json")) CheckTexts(file);
        foreach (var file in Files("characters/collections", ".json")) CheckChoices(file, "cast");
        foreach (var file in Files("cosmetics", ".json")) CheckChoices(file, "art");
        foreach (var file in Files("", ".json"))
            if (file.StartsWith("SongData", StringComparison.Ordinal)) CheckCatalogue(file);
        if (content.Has("goals/rewards.json")) CheckGoals();
        if (content.Has(CharacterConfig.File)) CheckTestedSingers();
        if (content.Has(GunsConfig.File)) CheckGuns();
        if (content.Has(GameIntroDataConfig.File)) CheckIntros();
        if (content.Has(FoodList.File)) CheckFoods();
        if (content.Has(LuckyItemList.File)) ReadRecord<LuckyItemList>(LuckyItemList.File);
        return [.. faults.Distinct()];
    }

    void CheckChart(string file)
    {
        var chart = SongChart.Read(file, content.Read(file)!);
        faults.AddRange(chart.Faults.Select(fault => $"{file}: {fault}"));
        if (chart.Notes.Count == 0) faults.Add($"{file} has no notes");
        if (chart.Notes is [_, .., { start_time: < 1 }])
            faults.Add($"{file}: all notes come in the first second; times in sectionNotes are milliseconds");
        foreach (var (index, section) in SectionChart.SongOf(Json.Parse(content.Read(file)!))["notes"].Items.Index())
            CheckSection(section, $"{file}: song.notes[{index}]");
    }

    /// <summary>Checks names and values that the game would read as missing, 0 or false.</summary>
    void CheckSection(Json section, string location)
    {
        // Charts from other games have more fields, so a misspelt one only shows where one of these two is missing
        if (!section["sectionNotes"].Exists || !section["mustHitSection"].Exists)
            foreach (var (name, _) in section.Members.ExceptBy(sectionFields, member => member.Name))
                faults.Add($"{location}.{name} is ignored, as there is no such field");
        if (section["mustHitSection"] is { Exists: true, Kind: not (JsonValueKind.True or JsonValueKind.False) } value)
            faults.Add($"{location}.mustHitSection: {value} is not true or false");
        foreach (var (index, row) in section["sectionNotes"].Items.Index())
        {
            var numbers = row[1].Int < 0 ? 2 : 3; // an event of another game has its name in place of a length
            foreach (var number in row.Items.Take(numbers).Where(number => !number.IsNumber))
                faults.Add($"{location}.sectionNotes[{index}]: {number} is not a number");
        }
    }

    void CheckCatalogue(string file)
    {
        if (ReadRecord<SongData>(file) is not { } data) return;
        var isAdsFile = file == SongData.AdsFile + ".json"; // these only open a link
        var found = data.CheckSongData() + "\n";
        if (!isAdsFile) found += data.CheckDownloadLinks();
        foreach (var fault in found.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            faults.Add($"{file}: {fault}");
        foreach (var song in data.listSong)
        {
            var location = $"{file}: {song.id}";
            foreach (var id in new[] { song.id, song.weekId })
                if (!SongData.IsPlainId(id)) faults.Add($"{location}: '{id}' isn't a valid id");
            CheckPicture(song.myCharacterIcon, $"{location}.myCharacterIcon");
            CheckPicture(song.opCharacterIcon, $"{location}.opCharacterIcon");
            // Progress is saved by weekId, but the story goes by week
            var first = data.listSong.First(other => other.week == song.week || other.weekId == song.weekId);
            if (!isAdsFile && (first.week, first.weekId) != (song.week, song.weekId))
                faults.Add($"{location}: week {song.week} and weekId '{song.weekId}' don't match those of {first.id}");
            if (isAdsFile || !song.isIncludeInBuild) continue;
            string[] difficulties = ["-easy", "", "-hard"];
            // Other stages bring their own music
            if (difficulties.Any(difficulty => StageRecord.Load(song.id, difficulty).musicInst.Length == 0))
            {
                CheckFile($"MusicData/{song.GetInstrumentalFileName()}.mp3", location);
                CheckFile($"MusicData/{song.GetVoicesFileName()}.mp3", location);
            }
            CheckFile(StageRecord.FileOf(song.id), location);
            foreach (var difficulty in difficulties) CheckFile($"Level/{song.GetAudioFileName()}{difficulty}.json", location);
        }
        CheckIds(data.listNewSongsID, data.listSong.Select(song => song.id), $"{file}: listNewSongsID");
        CheckIds(data.listHotSongsID, data.listSong.Select(song => song.id), $"{file}: listHotSongsID");
        CheckEvent(file, data);
        CheckIds(data.weekTales.Keys, data.listSong.Select(song => song.weekId), $"{file}: weekTales");
        foreach (var week in data.weeksRelationships)
            CheckIds([week.weekId, .. week.nextWeeksId, .. week.previousWeeksId, .. week.nextWeeksIdCanUnlock],
                data.listSong.Select(song => song.weekId), $"{file}: weeksRelationships");
    }

    void CheckStage(string file)
    {
        if (ReadRecord<StageRecord>(file) is not { } stage) return;
        foreach (var (needed, field) in stage.NeededFiles) CheckFile(needed, field.Length > 0 ? $"{file}: {field}" : file);
        foreach (var thing in stage.script.Everything.SelectMany(thing => thing.SelfAndParts))
            if (thing.sprite.Length > 0) CheckPicture($"{thing.atlas}/{thing.sprite}", $"{file}: {thing.name}");
        foreach (var notes in stage.noteMappingData.listNotePrefab)
            foreach (var picture in new[] { notes.prefab, notes.prefabLong }.OfType<string>())
                CheckPicture(picture, $"{file}: notes with the tag '{notes.tag}'");
    }

    void CheckDialogue(string file)
    {
        var lines = DialogueLine.Read(content.ReadText(file)!, (line, fault) => faults.Add($"{file}: line {line}: {fault}"));
        foreach (var speaker in lines.Select(line => line.Speaker).Distinct())
            if (speaker != DialogueLine.Player) CheckFile(CastRecord.FileOf(speaker), file);
        var translated = GameConfig.LANGUAGES_CODE.Where(language => content.Has(file.Replace(".txt", $"-{language}.txt")));
        foreach (var language in translated) translatedSeparately.UnionWith(lines.Select(line => (line.Text, language)));
    }

    /// <summary>
    /// Checks that each text is translated into every language, unless a dialogue has its own file for the language.
    /// </summary>
    void CheckTexts(string file)
    {
        if (ReadJson(file) is not { } texts) return;
        foreach (var (text, languages) in texts.Members)
        {
            var lacking = GameConfig.LANGUAGES_CODE.Where(language =>
                languages[language].Text.Length == 0 && !translatedSeparately.Contains((text, language)));
            if (lacking.Any()) faults.Add($"{file}: '{text}' isn't translated into {string.Join(", ", lacking)}");
        }
    }

    void CheckChoices(string file, string drawings)
    {
        if (ReadRecord<ChoiceRecord>(file) is not { } record) return;
        foreach (var choice in record.choices)
        {
            if (!SongData.IsPlainId(choice.id) || record.choices.Count(other => other.id == choice.id) > 1)
                faults.Add($"{file}: the id '{choice.id}' is invalid or used twice");
            CheckFile($"{drawings}/{choice.Drawing}.json", $"{file}: {choice.id}");
            CheckPicture(choice.iconSprite, $"{file}: {choice.id}.iconSprite");
        }
    }

    void CheckIntros()
    {
        foreach (var intro in ReadRecord<GameIntroDataConfig>(GameIntroDataConfig.File)?.listGameIntroData ?? [])
            CheckFile($"films/{intro.url}.film", GameIntroDataConfig.File);
    }

    void CheckFoods()
    {
        foreach (var food in ReadRecord<FoodList>(FoodList.File)?.list ?? [])
            CheckPicture($"food/{food.drawing}", $"{FoodList.File}: {food.name}");
    }

    void CheckGuns()
    {
        foreach (var gun in ReadRecord<GunsConfig>(GunsConfig.File)?.listGuns ?? [])
        {
            var location = $"{GunsConfig.File}: {gun.gunID}";
            CheckPicture($"shooting/{gun.drawing}", location);
            CheckPicture($"shooting/{gun.shot}", location);
            CheckFile($"Audio/{gun.sound}.ogg", location);
        }
    }

    void CheckTestedSingers()
    {
        var songs = ReadRecord<SongData>("SongDataCharacterTest.json")?.listSong.Select(song => song.id).ToList() ?? [];
        foreach (var singer in ReadRecord<CharacterConfig>(CharacterConfig.File)?.characterData ?? [])
        {
            var location = $"{CharacterConfig.File}: {singer.characterID}";
            CheckFile(CastRecord.FileOf(singer.characterID), location);
            CheckPicture(singer.characterIcon, location);
            foreach (var voice in singer.voices) CheckFile(voice + ".ogg", location);
            CheckIds(singer.songIds, songs, location);
            CheckIds(singer.instOffsets.Select(song => song.songId), songs, location);
            if (singer.voices.Count != 4 || singer.commonInstOffsets.Count != 4)
                faults.Add($"{location} needs a voice and its key for each of four lanes");
        }
    }

    void CheckIcon(string icon, string location) => CheckPicture(icon.Contains('/') ? icon : $"ui/icon-{icon}", location);

    void CheckCast(string file)
    {
        if (ReadRecord<CastRecord>(file) is not { } cast) return;
        CheckFile(file.Replace(".json", ".puppet.json"), file);
        if (cast.SoundFontClip.Length > 0) CheckFile(cast.SoundFontClip + ".ogg", file);
        if (cast.SoundFontTextAsset.Length > 0) CheckFile(cast.SoundFontTextAsset, file);
    }

    void CheckPuppet(string file)
    {
        if (ReadJson(file) is not { } puppet) return;
        var parts = puppet["parts"].Items.Select(part => part["name"].Text).ToList();
        foreach (var needed in (string[])["normal", "losing", "winning"])
            if (!puppet["portraits"][needed].Exists) faults.Add($"{file}: there is no portrait '{needed}'");
        foreach (var needed in PuppetRecord.NeededPoses)
            if (!puppet["poses"][needed].Exists) faults.Add($"{file}: there is no pose '{needed}'");
        foreach (var portrait in puppet["portraits"].Members)
            CheckPicture("portraits/" + portrait.Value.Text, $"{file}: portraits");
        foreach (var part in puppet["parts"].Items)
        {
            if (part["sprite"].Exists) CheckPicture($"{puppet["atlas"].Text}/{part["sprite"].Text}", $"{file}: parts");
            if (part["parent"].Text is { Length: > 0 } parent) CheckIds([parent], parts, $"{file}: parent");
        }
        foreach (var (name, pose) in puppet["poses"].Members)
            CheckIds([.. pose["faces"].Items.Select(face => face.Text), .. pose["parts"].Members.Select(part => part.Name)],
                parts, $"{file}: poses.{name}");
    }

    void CheckBackdrop(string file)
    {
        if (ReadJson(file) is not { } stage) return;
        foreach (var layer in stage["layers"].Items.Concat(stage["wide"].Items))
        {
            var sprite = layer["sprite"].Text;
            CheckPicture($"{layer["atlas"].Text}/{sprite}", $"{file}: {sprite}");
        }
    }

    void CatchFaults(string file, Action read)
    {
        try
        {
            read();
        }
        catch (FormatException error)
        {
            faults.Add($"{file}: {error.Message}");
        }
    }

    /// <summary>Returns the sprites of an art page, and checks that each lies inside the picture.</summary>
    HashSet<string> ReadSprites(string page)
    {
        if (pages.TryGetValue(page, out var known)) return known;
        HashSet<string> sprites = [];
        var picture = $"art/{page}.png";
        var file = AtlasFile.FileOf(page, content);
        if (CheckFile(picture, file) && ReadJson(file) is { } json)
        {
            var (width, height) = Size(picture);
            foreach (var (name, sprite) in json["sprites"].Members)
            {
                sprites.Add(name);
                if (sprite["x"].Int + sprite["w"].Int > width || sprite["y"].Int + sprite["h"].Int > height)
                    faults.Add($"{file}: {name} lies outside the picture");
            }
        }
        pages[page] = sprites;
        return sprites;
    }

    /// <summary>Reads the size from the file header, where every PNG has it.</summary>
    (int Width, int Height) Size(string picture)
    {
        const int at = 16;
        if (content.Read(picture) is { Length: >= at + 8 } file)
        {
            var size = file.AsSpan(at);
            return (BinaryPrimitives.ReadInt32BigEndian(size), BinaryPrimitives.ReadInt32BigEndian(size[4..]));
        }
        faults.Add($"{picture} can't be read as a picture");
        return (int.MaxValue, int.MaxValue);
    }

    void CheckPicture(string path, string location)
    {
        if (path.Split('/') is not [var page, var sprite] || !ReadSprites(page).Contains(sprite))
            faults.Add($"{location}: there is no picture '{path}'");
    }

    void CheckIds(IEnumerable<string> ids, IEnumerable<string> known, string location)
    {
        foreach (var id in ids.Except(known)) faults.Add($"{location}: there is no '{id}'");
    }

    bool CheckFile(string file, string location)
    {
        if (content.Has(file)) return true;
        faults.Add($"{location}: there is no file {file}");
        return false;
    }

    T? ReadRecord<T>(string file) where T : class
    {
        if (ReadJson(file) is not { } json) return null;
        var reader = new RecordReader(file);
        var record = reader.Read<T>(json);
        faults.AddRange(reader.Problems);
        return record;
    }

    Json? ReadJson(string file)
    {
        try
        {
            return AtlasFile.Read(file, content);
        }
        catch (FormatException error)
        {
            faults.Add($"{file}: {error.Message}");
            return null;
        }
    }

    IEnumerable<string> Files(string folder, string ending)
    {
        var path = Path.Combine(content.Root, folder);
        if (!Directory.Exists(path)) return [];
        return Directory.GetFiles(path, "*" + ending)
            .Select(file => Path.GetRelativePath(content.Root, file).Replace('\\', '/'))
            .Order(StringComparer.Ordinal);
    }

    static string Name(string file) => Path.GetFileNameWithoutExtension(file);
}
