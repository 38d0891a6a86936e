using Hitline.Base;
using Hitline.Game.Modes;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;

namespace Hitline.Desktop.CommandLine;

/// <summary>Sets up the run that the switches describe, as if chosen in the menus. The song catalogue must be loaded.</summary>
static class ChosenRun
{
    /// <param name="isSeen">Whether the run is shown. If so, a chart without a song is played on the first song's stage and
    /// to its music; if not, it simply lasts until its last note.</param>
    /// <exception cref="FormatException">The song or the chart can't be played, or a choice doesn't exist.</exception>
    public static void Choose(Switches switches, bool isSeen)
    {
        var state = LevelController.ins;
        state.runSeed = switches.Seed;
        var imported = switches.Chart is { } chart ? Read(chart, () => ImportedChart.Open(chart)) : null;
        if (switches.Stage is { } stage)
        {
            var file = StageRecord.FileOf(stage);
            if (!Folder.IsPlainName(stage) || !Folder.Content.Has(file)) throw new FormatException($"There is no {file}");
            state.customStage = stage;
        }
        if (switches.Difficulty is { } difficulty) state.gameDifficultMode = difficulty;
        state.SetGameMode(switches.Mode ?? GameMode.FreePlay);
        if (PlayMode.Of(state.gameMode)?.Scene is not null)
            throw new FormatException($"--mode {state.gameMode} has no song to choose; open it with --scene {state.Mode.Scene}");
        foreach (var (kind, choice) in switches.Choices) Choose(kind, choice);
        BoostSpeedState.Active = switches.Boosts;
        var song = (isSeen ? state.GetCurrentSong() : null) ?? new Song();
        if (switches.Song is { } id)
        {
            if (state.GetSong(id) is null) state.listSong.Add(FindOutsideMode(id));
            song = state.GetSong(id)!;
        }
        var chosen = new SongChoice(song, state.gameMode, state.gameDifficultMode).WithChart(imported, imported?.MusicFile ?? "");
        if (switches.Song is null) state.Choose(chosen);
        else state.StartGame(chosen);
    }

    /// <summary>Finds a song in the whole catalogue, as developers may try it even in modes that don't offer it.</summary>
    static Song FindOutsideMode(string id)
    {
        var songs = LevelController.ins.songData.listSong;
        return songs.Find(song => song.id == id)
            ?? throw Unknown($"There is no song '{id}'", songs.Select(song => song.id));
    }

    static void Choose(string kind, string id)
    {
        var (cast, looks) = (SelectedCharacterResource.Instance, SelectedCosmetics.Instance);
        CharacterResourceCollection[] kinds = [cast.players, cast.companions, cast.opponents,
            looks.notes, looks.healthBars, looks.touchEffects, looks.comboTexts, looks.countDowns];
        var found = Array.Find(kinds, known => known.Name == kind)
            ?? throw Unknown($"--choose has no kind '{kind}'", kinds.Select(known => known.Name));
        var item = found.Resources.FirstOrDefault(choice => choice.id == id)
            ?? throw Unknown($"There is no '{id}' among the {kind}", found.Resources.Select(choice => choice.id));
        found.Use(item);
    }

    static FormatException Unknown(string fault, IEnumerable<string> known) =>
        new($"{fault}; use one of: {string.Join(", ", known)}");

    /// <summary>Reads the presses in a file, in order. Empty if nobody or the game itself plays.</summary>
    public static List<LaneTouch> ReadTaps(string? taps, Field field) =>
        taps is null or "auto" or "none" ? [] : Read(taps, () => TapFile.Read(File.ReadAllText(taps), field));

    static T Read<T>(string file, Func<T> read)
    {
        try
        {
            return read();
        }
        catch (FormatException error)
        {
            throw new FormatException($"{file}: {error.Message}");
        }
    }
}
