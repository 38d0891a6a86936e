using System.Collections;
using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Settings;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Chart;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Debug;

/// <summary>
/// A tool for song makers: plays any chart and music file on the stage of an existing song. Both only apply to that run.
/// </summary>
sealed class RhythmDataConverter : Component
{
    const int MaxPathLength = 400, MaxBytes = 256 << 20;
    const string Fetched = "music-to-try";

    static LevelController Level => LevelController.ins;

    Label aboutChart = null!, aboutMusic = null!;
    int songNumber = Math.Max(1, Level.currentSongId);
    /// <summary>Provides the stage, and the chart or music if no other was chosen.</summary>
    Song? song;
    ImportedChart? imported;
    string music = "";
    /// <summary>What was entered in the music field; a chart can replace it with music of its own.</summary>
    string chosenMusic = "";
    bool isMusicComing;
    Transfer? transfer;

    public static void Build(Node scene)
    {
        var screen = scene.Canvas("screen");
        screen.Background();
        screen.Header("Import", () => Scenes.Load(SceneNames.SCENE_MODE_SELECT));
        var page = screen.Page(top: 190, bottom: 300, gap: 20);
        var tool = new RhythmDataConverter();
        AddField("Chart file", tool.LoadChart, "notes");
        tool.aboutChart = page.TextBlock("chart", "The song's own chart", TextSize.Small, Theme.Cream);
        AddField("Music file or web address", tool.ChooseMusic, "song");
        tool.aboutMusic = page.TextBlock("music", "The song's own music", TextSize.Small, Theme.Cream);
        var players = SelectedCharacterResource.Instance.players;
        var singer = page.Section("singer", padding: new(20, 30, 36, 30));
        var stage = Stepper.Add(singer, "Stage", () => tool.song?.songName ?? "", tool.ChooseSong);
        Stepper.Add(singer, "Player", () => players.Resources[players.IndexInUse].name, ChoosePlayer).Refresh();
        screen.Button("Play", "main", TextSize.Huge, tool.Play, "play").Node.BottomBar(150, up: 110, margin: Kit.Margin);
        tool.ChooseSong(0);
        stage.Refresh();
        screen.Add(tool);

        void ChoosePlayer(int step) => players.Pick(players.IndexInUse + step + players.Resources.Count);

        void AddField(string hint, Action<string> load, string icon)
        {
            var field = SearchField.Add(page, hint, Clear, icon);
            field.Node.Tall(96);
            field.MaxLetters = MaxPathLength;
            field.Finished = path => load(path.Trim());

            void Clear(string typed)
            {
                if (typed.Length == 0) load("");
            }
        }
    }

    void ChooseSong(int step)
    {
        songNumber += step;
        song = Level.GetSongByIndex(songNumber);
    }

    void LoadChart(string path)
    {
        if (imported is { MusicFile.Length: > 0 }) LoadMusic(chosenMusic); // drops the music that came with the old chart
        imported = null;
        aboutChart.Text = "The song's own chart";
        if (path.Length == 0) return;
        try
        {
            imported = ImportedChart.Open(path);
            var name = imported.IsNative ? Path.GetFileName(path) : imported.Title;
            var summary = $"{name}: {imported.Chart.Notes.Count} notes at {imported.Chart.Bpm} beats a minute";
            aboutChart.Text = string.Join('\n', [summary, .. imported.Faults]);
            if (imported.MusicFile.Length > 0) LoadMusic(imported.MusicFile);
        }
        catch (Exception error) when (error is FormatException or IOException or UnauthorizedAccessException)
        {
            aboutChart.Text = error.Message;
        }
    }

    void ChooseMusic(string address) => LoadMusic(chosenMusic = address);

    void LoadMusic(string address)
    {
        StopCoroutines();
        transfer?.Cancel();
        music = "";
        isMusicComing = address.Length > 0;
        aboutMusic.Text = "The song's own music";
        if (Links.IsWebPage(address)) LoadClipFromUrl(address);
        else if (address.Length > 0) UseClip(address);
    }

    void LoadClipFromUrl(string url)
    {
        aboutMusic.Text = "Downloading...";
        transfer = Web.Send(
            new(url) { MaxBytes = MaxBytes },
            response =>
            {
                Folder.Data.Write(Fetched, response.Data);
                return Folder.Data.Find(Fetched)!;
            },
            file => IfOpen(() => UseClip(file)),
            fault => IfOpen(() => ShowMusicFault($"File load error.\n{fault}")));

        void IfOpen(Action then)
        {
            if (this.Exists()) then();
        }
    }

    void UseClip(string file) => Run(AnalyzeSelectedClip(file));

    void ShowMusicFault(string fault)
    {
        aboutMusic.Text = fault;
        isMusicComing = false;
    }

    IEnumerator AnalyzeSelectedClip(string file)
    {
        aboutMusic.Text = "Looking for beats...";
        var clip = SoundSystem.Main.Load(file);
        while (!clip.IsReady && clip.Error is null) yield return null;
        if (clip.Error is { } fault)
        {
            ShowMusicFault($"{file}: {fault}");
            yield break;
        }
        var beats = BeatFinder.Find(clip);
        Log.Info($"Onset count {beats.Count}");
        aboutMusic.Text = string.Create(CultureInfo.InvariantCulture,
            $"{Path.GetFileName(file)}: {clip.Length:0} s, {beats.Count} beats, {BeatFinder.BpmOf(beats):0} a minute");
        clip.Release();
        music = file;
        isMusicComing = false;
    }

    void Play() => Run(PlayWhenReady());

    IEnumerator PlayWhenReady()
    {
        while (isMusicComing) yield return null;
        if (song is null) yield break;
        Level.StartGame(new SongChoice(song, GameMode.FreePlay, Level.gameDifficultMode).WithChart(imported, music));
        Scenes.Load(LevelController.GetSceneGameName());
    }
}
