using System.Globalization;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Debug;

/// <summary>A command line for changing the saved progress, with the latest lines of the log below it.</summary>
sealed class DebugList : Component
{
    const int Lines = 5;

    readonly record struct Command(string Word, string Description, string Argument, Func<string, bool> Execute);

    readonly Queue<string> log = new();
    readonly Command[] commands;
    readonly Label text;

    DebugList(RunTools tools, FakeDate date, Label text)
    {
        this.text = text;
        commands =
        [
            new("kc", "Khong chet", "0 or -1", Number(n => tools.notDie = n >= 0)),
            new("uw", "Unlock Story Mode", "week", Number(n => UnlockWeeks(GameMode.StoryMode, n))),
            new("un", "Unlock Note Up Mode", "week", Number(n => UnlockWeeks(GameMode.StoryModeNoteUp, n))),
            new("sc", "Swap Character", "", Always(InGameDebugController.DebugSwapCharacter)),
            new("uac", "Unlock all Challenge", "", Always(() => PlayerDataStore.AreAllChallengesPassed.Value = true)),
            new("dct", "Debug Change Time", FakeDate.Format, date.Change),
            new("drt", "Debug Reset Time", "", Always(date.Reset)),
            new("dsc", "Debug Set Player Coin", "coins", Number(PlayerDataStore.SetCoin)),
            new("dgpp", "Debug Get PlayerPref", "key", ShowStored),
            new("duac", "Debug Unlock All Character", "0 to 9", Number(UnlockAll)),
        ];
    }

    public static void Build(Node panel, RunTools tools, FakeDate date)
    {
        DebugList list = null!;
        var row = panel.Box("command").Row(gap: 10);
        var field = SearchField.Add(row.Box("room").Tall(76).Flex(), "Command", _ => { }, "edit");
        field.Node.Stretch();
        row.Button("Enter", "sand", 28, () => Enter(field.Text)).Node.Sized(200, 76);
        list = panel.Add(new DebugList(tools, date, panel.Text("log", 24, Theme.Muted)));
        field.Submitted = Enter;
        list.Help();

        void Enter(string line)
        {
            if (list.Execute(line)) field.Text = "";
        }
    }

    protected override void OnCreate() => Log.Written += OnLogWritten;

    protected override void OnDestroy() => Log.Written -= OnLogWritten;

    void OnLogWritten(LogLevel level, string line) => Loop.Post(() => Show(line));

    void Show(string line)
    {
        log.Enqueue(line.Split('\n')[0]);
        while (log.Count > Lines) log.Dequeue();
        if (text.Exists()) text.Text = string.Join('\n', log);
    }

    void Help()
    {
        foreach (var line in commands.Chunk(2)) Show(string.Join("   ", line.Select(Describe)));

        static string Describe(Command one)
        {
            var usage = one.Argument.Length > 0 ? $"{one.Word} {one.Argument}" : one.Word;
            return $"{usage}: {one.Description}";
        }
    }

    /// <summary>Runs a command. Returns false if it is unknown or its argument is invalid.</summary>
    public bool Execute(string line)
    {
        var parts = line.Trim().Split(' ', 2);
        var word = parts[0];
        var argument = parts.Length > 1 ? parts[1].Trim() : "";
        var command = Array.Find(commands, one => one.Word == word);
        if (command.Execute is null) Help();
        else if (!command.Execute(argument)) Show($"{word} needs {command.Argument}, not '{argument}'");
        else
        {
            Show($"{command.Description}: {(argument.Length > 0 ? argument : "done")}");
            return true;
        }
        return false;
    }

    static Func<string, bool> Always(Action act) => _ =>
    {
        act();
        return true;
    };

    static Func<string, bool> Number(Action<int> act) => argument =>
    {
        if (!int.TryParse(argument, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number)) return false;
        act(number);
        return true;
    };

    static void UnlockWeeks(GameMode mode, int last)
    {
        var level = LevelController.ins;
        PlayerDataStore.CurrentWeekUnlock(mode, level.eventId).Value = last;
        foreach (var week in level.weeksInfo.Where(week => week.week >= 0 && week.week <= last))
        {
            level.SetWeekCompleteStatus(mode, week.week, complete: true);
            level.UnlockWeek(week.week, mode);
        }
    }

    static bool ShowStored(string key)
    {
        Log.Info($"(int){key}={Prefs.GetInt(key)}");
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"(float){key}={Prefs.GetFloat(key)}"));
        Log.Info($"(string){key}={Prefs.GetText(key)}");
        return key.Length > 0;
    }

    static void UnlockAll(int kind)
    {
        var cast = SelectedCharacterResource.Instance;
        var looks = SelectedCosmetics.Instance;
        (CharacterResourceCollection All, string Done)[] kinds =
        [
            (cast.players, "Unlock all player characters"),
            (cast.companions, "Unlock all companion characters"),
            (cast.opponents, "Unlock all OP character"),
            (looks.notes, "Unlock all note theme"),
            (BorrowedSongs.Stages, "Unlock all custom map"),
            (BorrowedSongs.Music, "Unlock all custom song"),
            (looks.healthBars, "Unlock all health bar"),
            (looks.touchEffects, "Unlock all touch effect"),
            (looks.comboTexts, "Unlock all combotext"),
            (looks.countDowns, "Unlock all count down start game"),
        ];
        if (kind < 0 || kind >= kinds.Length) return;
        var (all, done) = kinds[kind];
        Prefs.RunTransaction(() =>
        {
            foreach (var one in all.Resources) all.Unlock(one);
        });
        Log.Info(done);
    }
}
