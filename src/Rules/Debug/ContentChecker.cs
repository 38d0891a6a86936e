using System.Buffers.Binary;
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
    readonly List<string> faults = [];
    readonly Dictionary<string, HashSet<string>> pages = [];

    /// <summary>Lines of dialogues, each with a language that has its own file for the dialogue.</summary>
    readonly HashSet<(string Text, string Language)> toldApart = [];

    public List<string> Check()
    {
        foreach (var file in Files("art", ".json")) Page(Name(file));
        foreach (var file in Files("stages", ".json")) Backdrop(file);
        foreach (var file in Files("cast", ".puppet.json")) Puppet(file);
        foreach (var file in Files("cast", ".json"))
            if (!Name(file).Contains('.')) Cast(file);
        foreach (var file in Files("Level", ".json")) Try(file, () => Chart(file));
        foreach (var file in Files("maps", ".json")) Stage(file);
        foreach (var file in Files("maps", ".txt")) Try(file, () => Talk(file));
        foreach (var file in Files("texts", ".json")) Texts(file);
        foreach (var file in Files("characters/collections", ".json")) Choices(file, "cast");
        foreach (var file in Files("cosmetics", ".json")) Choices(file, "art");
        foreach (var file in Files("", ".json"))
            if (file.StartsWith("SongData", StringComparison.Ordinal)) Catalogue(file);
        if (content.Has("goals/rewards.json")) Goals();
        if (content.Has(CharacterConfig.File)) TestedSingers();
        if (content.Has(GunsConfig.File)) Guns();
        if (content.Has(GameIntroDataConfig.File)) Intros();
        if (content.Has(FoodList.File)) Foods();
        return [.. faults.Distinct()];
    }

    void Chart(string file)
    {
        if (SongChart.Read(file, content.Read(file)!).Notes.Count == 0) faults.Add($"{file} has no notes");
    }

    void Catalogue(string file)
    {
        if (Record<SongData>(file) is not { } data) return;
        var areAdverts = file == SongData.Adverts + ".json"; // these only open a link
        var found = data.CheckSongData() + "\n";
        if (!areAdverts) found += data.CheckDownloadLinks();
        foreach (var fault in found.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            faults.Add($"{file}: {fault}");
        foreach (var song in data.listSong)
        {
            var place = $"{file}: {song.id}";
            foreach (var id in new[] { song.id, song.weekId })
                if (!SongData.IsPlainId(id)) faults.Add($"{place}: '{id}' isn't a valid id");
            Picture(song.myCharacterIcon, $"{place}.myCharacterIcon");
            Picture(song.opCharacterIcon, $"{place}.opCharacterIcon");
            if (areAdverts || !song.isIncludeInBuild) continue;
            string[] difficulties = ["-easy", "", "-hard"];
            // Other stages bring their own music
            if (difficulties.Any(difficulty => StageRecord.Load(song.id, difficulty).musicInst.Length == 0))
            {
                Needs($"MusicData/{song.GetInstrumentalFileName()}.mp3", place);
                Needs($"MusicData/{song.GetVoicesFileName()}.mp3", place);
            }
            Needs(StageRecord.FileOf(song.id), place);
            foreach (var difficulty in difficulties) Needs($"Level/{song.GetAudioFileName()}{difficulty}.json", place);
        }
        Ids(data.listNewSongsID, data.listSong.Select(song => song.id), $"{file}: listNewSongsID");
        Ids(data.listHotSongsID, data.listSong.Select(song => song.id), $"{file}: listHotSongsID");
        Event(file, data);
        Ids(data.weekTales.Keys, data.listSong.Select(song => song.weekId), $"{file}: weekTales");
        foreach (var week in data.weeksRelationships)
            Ids([week.weekId, .. week.nextWeeksId, .. week.previousWeeksId, .. week.nextWeeksIdCanUnlock],
                data.listSong.Select(song => song.weekId), $"{file}: weeksRelationships");
    }

    void Stage(string file)
    {
        if (Record<StageRecord>(file) is not { } stage) return;
        foreach (var (needed, field) in stage.NeededFiles) Needs(needed, field.Length > 0 ? $"{file}: {field}" : file);
        foreach (var thing in stage.script.Everything.SelectMany(thing => thing.SelfAndParts))
            if (thing.sprite.Length > 0) Picture($"{thing.atlas}/{thing.sprite}", $"{file}: {thing.name}");
    }

    void Talk(string file)
    {
        var lines = DialogueLine.Read(content.ReadText(file)!, (line, fault) => faults.Add($"{file}: line {line}: {fault}"));
        foreach (var speaker in lines.Select(line => line.Speaker).Distinct())
            if (speaker != DialogueLine.Player) Needs(CastRecord.FileOf(speaker), file);
        var translated = GameConfig.LANGUAGES_CODE.Where(language => content.Has(file.Replace(".txt", $"-{language}.txt")));
        foreach (var language in translated) toldApart.UnionWith(lines.Select(line => (line.Text, language)));
    }

    /// <summary>
    /// Checks that each text is translated into every language, unless a dialogue has its own file for the language.
    /// </summary>
    void Texts(string file)
    {
        if (Read(file) is not { } texts) return;
        foreach (var (text, languages) in texts.Members)
        {
            var lacking = GameConfig.LANGUAGES_CODE.Where(language =>
                languages[language].Text.Length == 0 && !toldApart.Contains((text, language)));
            if (lacking.Any()) faults.Add($"{file}: '{text}' isn't translated into {string.Join(", ", lacking)}");
        }
    }

    void Choices(string file, string drawings)
    {
        if (Record<ChoiceRecord>(file) is not { } record) return;
        foreach (var choice in record.choices)
        {
            if (!SongData.IsPlainId(choice.id) || record.choices.Count(other => other.id == choice.id) > 1)
                faults.Add($"{file}: the id '{choice.id}' is invalid or used twice");
            Needs($"{drawings}/{choice.Drawing}.json", $"{file}: {choice.id}");
            Picture(choice.iconSprite, $"{file}: {choice.id}.iconSprite");
        }
    }

    void Intros()
    {
        foreach (var intro in Record<GameIntroDataConfig>(GameIntroDataConfig.File)?.listGameIntroData ?? [])
            Needs($"films/{intro.url}.film", GameIntroDataConfig.File);
    }

    void Foods()
    {
        foreach (var food in Record<FoodList>(FoodList.File)?.list ?? [])
            Picture($"food/{food.drawing}", $"{FoodList.File}: {food.name}");
    }

    void Guns()
    {
        foreach (var gun in Record<GunsConfig>(GunsConfig.File)?.listGuns ?? [])
        {
            var place = $"{GunsConfig.File}: {gun.gunID}";
            Picture($"shooting/{gun.drawing}", place);
            Picture($"shooting/{gun.shot}", place);
            Needs($"Audio/{gun.sound}.ogg", place);
        }
    }

    void TestedSingers()
    {
        var songs = Record<SongData>("SongDataCharacterTest.json")?.listSong.Select(song => song.id).ToList() ?? [];
        foreach (var singer in Record<CharacterConfig>(CharacterConfig.File)?.characterData ?? [])
        {
            var place = $"{CharacterConfig.File}: {singer.characterID}";
            Needs(CastRecord.FileOf(singer.characterID), place);
            Picture(singer.characterIcon, place);
            foreach (var voice in singer.voices) Needs(voice + ".ogg", place);
            Ids(singer.songIds, songs, place);
            Ids(singer.instOffsets.Select(song => song.songId), songs, place);
            if (singer.voices.Count != 4 || singer.commonInstOffsets.Count != 4)
                faults.Add($"{place} needs a voice and its key for each of four lanes");
        }
    }

    void Glyph(string icon, string place) => Picture(icon.Contains('/') ? icon : $"ui/icon-{icon}", place);

    void Cast(string file)
    {
        if (Record<CastRecord>(file) is not { } cast) return;
        Needs(file.Replace(".json", ".puppet.json"), file);
        if (cast.SoundFontClip.Length > 0) Needs(cast.SoundFontClip + ".ogg", file);
        if (cast.SoundFontTextAsset.Length > 0) Needs(cast.SoundFontTextAsset, file);
    }

    void Puppet(string file)
    {
        if (Read(file) is not { } puppet) return;
        var parts = puppet["parts"].Items.Select(part => part["name"].Text).ToList();
        foreach (var needed in (string[])["normal", "losing", "winning"])
            if (!puppet["portraits"][needed].Exists) faults.Add($"{file}: there is no portrait '{needed}'");
        foreach (var needed in PuppetRecord.NeededPoses)
            if (!puppet["poses"][needed].Exists) faults.Add($"{file}: there is no pose '{needed}'");
        foreach (var portrait in puppet["portraits"].Members) Picture("portraits/" + portrait.Value.Text, $"{file}: portraits");
        foreach (var part in puppet["parts"].Items)
        {
            if (part["sprite"].Exists) Picture($"{puppet["atlas"].Text}/{part["sprite"].Text}", $"{file}: parts");
            if (part["parent"].Text is { Length: > 0 } parent) Ids([parent], parts, $"{file}: parent");
        }
        foreach (var (name, pose) in puppet["poses"].Members)
            Ids([.. pose["faces"].Items.Select(face => face.Text), .. pose["parts"].Members.Select(part => part.Name)],
                parts, $"{file}: poses.{name}");
    }

    void Backdrop(string file)
    {
        if (Read(file) is not { } stage) return;
        foreach (var layer in stage["layers"].Items.Concat(stage["wide"].Items))
        {
            var sprite = layer["sprite"].Text;
            Picture($"{layer["atlas"].Text}/{sprite}", $"{file}: {sprite}");
        }
    }

    void Try(string file, Action read)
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
    HashSet<string> Page(string page)
    {
        if (pages.TryGetValue(page, out var known)) return known;
        HashSet<string> sprites = [];
        var picture = $"art/{page}.png";
        var file = AtlasFile.FileOf(page, content);
        if (Needs(picture, file) && Read(file) is { } json)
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

    void Picture(string path, string place)
    {
        if (path.Split('/') is not [var page, var sprite] || !Page(page).Contains(sprite))
            faults.Add($"{place}: there is no picture '{path}'");
    }

    void Ids(IEnumerable<string> ids, IEnumerable<string> known, string place)
    {
        foreach (var id in ids.Except(known)) faults.Add($"{place}: there is no '{id}'");
    }

    bool Needs(string file, string place)
    {
        if (content.Has(file)) return true;
        faults.Add($"{place}: there is no file {file}");
        return false;
    }

    T? Record<T>(string file) where T : class
    {
        if (Read(file) is not { } json) return null;
        var reader = new RecordReader(file);
        var record = reader.Read<T>(json);
        faults.AddRange(reader.Problems);
        return record;
    }

    Json? Read(string file)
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
