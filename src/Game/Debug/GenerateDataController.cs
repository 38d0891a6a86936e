using System.Collections;
using System.Globalization;
using System.Text;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Modes;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Debug;

/// <summary>
/// A tool for writing charts: plays a song and marks its beats, which are found by analysing the sound. The beats that were
/// played are saved in the player's folder as ID.dat, one per line, in seconds.
/// </summary>
public sealed class GenerateDataController : Component
{
    const string SaveFile = "gamedata";
    const float BeatScale = 1.5f, ShrinkRate = 6;

    readonly SoundSource audioSource = new();
    readonly List<float> listNotes = [];
    List<double> beats = [];
    int next;

    public required Song Song { get; init; }
    public string songID { get; set; } = "";
    public required Label Info { get; init; }
    public required Node Drum { get; init; }

    string FileName => songID + ".dat";
    public bool isPlaying { get; private set; }
    public IReadOnlyList<float> Heard => listNotes;

    /// <summary>Builds the scene for the current song.</summary>
    public static void Build(Node scene)
    {
        new Node("camera", scene).Add(new Camera { IsMain = true });
        new Node("ground", scene).Add(new SpriteView
        {
            Sprite = Sprite.White, Size = new(20, 20), Color = Theme.River, Order = -1,
        });
        var song = LevelController.ins.GetCurrentSong() ?? new();
        var screen = scene.Canvas("screen");
        screen.Header("Beats", () => Scenes.Load(SceneNames.SCENE_MODE_SELECT));
        var title = screen.TextBlock("song", $"{song.songName}\n{song.singer}", TextSize.Huge, Theme.Cream, Align.Center);
        title.Node.TopBar(170, down: 180, margin: Kit.Margin);
        var drum = screen.Mark("song", 240, Theme.Brass, Theme.Ink).Center(0, 430);
        var info = screen.Text("info", TextSize.Large, Theme.Cream, Align.Center);
        info.Node.TopBar(120, down: 860, margin: Kit.Margin);
        var tool = screen.Add(new GenerateDataController { Song = song, songID = song.id, Info = info, Drum = drum });
        SpectrumBars.Build(scene, () => tool.audioSource);
        var buttons = screen.Box("buttons").BottomBar(140, up: 120, margin: Kit.Margin).Row(gap: 24);
        buttons.Button("Start", "main", TextSize.Large, tool.StartGenerateData, "play").Node.Tall(140).Flex();
        buttons.Button("Save", "dusk", TextSize.Large, tool.FinishGenerateData, "save").Node.Tall(140).Flex();
    }

    public void StartGenerateData()
    {
        Log.Info($"StartGenerateData :: songID :: {songID} -- songName :: {Song.songName} -- singer :: {Song.singer}");
        listNotes.Clear();
        StopCoroutines();
        Run(Play());
    }

    IEnumerator Play()
    {
        while (audioSource.Clip is { IsReady: false, Error: null }) yield return null;
        if (audioSource.Clip is not { IsReady: true } music) yield break;
        if (beats.Count == 0) beats = BeatFinder.Find(music);
        isPlaying = true;
        next = 0;
        audioSource.Position = 0;
        audioSource.Play();
    }

    public void FinishGenerateData()
    {
        Log.Info("FinishGenerateData");
        StopCoroutines();
        audioSource.Pause();
        Log.Info($"numNote :: {listNotes.Count}");
        isPlaying = false;
        Info.Text = Save()
            ? $"{listNotes.Count} beats were saved in\n{Folder.Data.PathOf(FileName)}"
            : "Nothing was saved: see the log";
    }

    bool Save()
    {
        if (!Folder.IsPlainName(songID) || songID.Equals(SaveFile, StringComparison.OrdinalIgnoreCase))
        {
            Log.Error($"Beats can't be saved under the name '{songID}'");
            return false;
        }
        try
        {
            var lines = listNotes.Select(time => time.ToString("0.000", CultureInfo.InvariantCulture) + "\n");
            Folder.Data.Write(FileName, Encoding.UTF8.GetBytes(string.Concat(lines)));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The beats of '{songID}' can't be saved: {error.Message}");
            return false;
        }
    }

    protected override void OnStart()
    {
        var file = SongTracks.Find(Song, Difficulty.normal, StageRecord.Load(Song.id, "")).Music;
        if (file is not null) audioSource.Clip = SoundSystem.Main.Load(file);
        else Log.Error($"The music of '{Song.id}' is missing");
    }

    protected override void OnFrame()
    {
        Drum.LocalScale = new(1 + (Drum.LocalScale.X - 1) * MathF.Exp(-ShrinkRate * GameTime.Delta));
        while (isPlaying && next < beats.Count && beats[next] <= audioSource.Position) HandleBeat(beats[next++]);
    }

    protected override void OnDestroy()
    {
        var music = audioSource.Clip;
        audioSource.Clip = null;
        music?.Release();
    }

    void HandleBeat(double time)
    {
        listNotes.Add((float)time);
        Drum.LocalScale = new(BeatScale);
        Info.Text = string.Create(CultureInfo.InvariantCulture,
            $"{BeatFinder.BpmOf(beats):0} beats a minute\nNo. {listNotes.Count} at {time:0.000} s");
    }
}
