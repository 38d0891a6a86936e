using System.Globalization;
using Hitline.Base;

namespace Hitline.Rules.Stages;

/// <summary>A stage that is only looked at: what can be named in calls.</summary>
public interface IStageNames
{
    StageScript Script { get; }

    /// <summary>A thing, a singer or a part of the scenery, by its name or its path.</summary>
    bool Has(string part);

    /// <summary>A clip of whoever is to do what the call says; without a name any.</summary>
    bool HasClip(string name);
}

/// <summary>
/// What the data of a stage can call: a name, what stands in its brackets, and what it does. Nothing else can be reached
/// from data. A new operation is one more line in a table.
/// </summary>
/// <typeparam name="T">On what they act.</typeparam>
public abstract class Operations<T>
{
    /// <param name="Check">Reads what stands in the brackets, and does nothing.</param>
    protected sealed record Operation(Action<T, string> Act, Action<string, IStageNames> Check)
    {
        /// <summary>This operation, which also looks for what it names.</summary>
        public Operation Needing(Action<string, IStageNames> look) => this with { Check = Check + look };
    }

    protected abstract Dictionary<string, Operation> Table { get; }

    public IEnumerable<string> Names => Table.Keys;

    public bool Has(string name) => Table.ContainsKey(name);

    /// <exception cref="FormatException">The argument doesn't fit.</exception>
    public void Call(StageCall call, T on) => Table[call.Name].Act(on, call.Argument);

    /// <summary>Finds out whether a call could be made, and makes none.</summary>
    /// <exception cref="FormatException">The argument doesn't fit, or names something that isn't there.</exception>
    public void Check(StageCall call, IStageNames stage) => Table[call.Name].Check(call.Argument, stage);

    // What can stand in the brackets

    protected static Operation Of<TValue>(Func<string, TValue> read, Action<T, TValue> act) =>
        new((on, argument) => act(on, read(argument)), (argument, _) => read(argument));

    protected static Operation Plain(Action<T> act) =>
        Of(argument => argument.Length == 0 ? argument : throw new FormatException("there is nothing to say in the brackets"), (on, _) => act(on));

    protected static Operation Text(Action<T, string> act) => Of(argument => argument, act);

    protected static Operation Number(Action<T, float> act) => Of(Read, act);

    protected static Operation Whole(Action<T, int> act) => Of(argument => ReadWhole(argument) ?? throw new FormatException($"'{argument}' is no whole number"), act);

    /// <summary>A whole number means one thing, one with a point another.</summary>
    protected static Operation Amount(Action<T, int> whole, Action<T, float> broken) => Of(argument => (Whole: ReadWhole(argument), Broken: Read(argument)), (on, amount) =>
    {
        if (amount.Whole is { } number) whole(on, number);
        else broken(on, amount.Broken);
    });

    /// <summary>Two numbers, parted by a colon.</summary>
    protected static Operation Pair(Action<T, float, float> act) => Halves(Read, Read, act);

    /// <summary>Two texts, parted by a colon.</summary>
    protected static Operation Halves(Action<T, string, string> act) => Halves(first => first, second => second, act);

    /// <summary>Two values, parted by a colon.</summary>
    protected static Operation Halves<TFirst, TSecond>(Func<string, TFirst> first, Func<string, TSecond> second, Action<T, TFirst, TSecond> act) =>
        Of(argument => argument.Split(':') is [var one, var other, ..] ? (First: first(one.Trim()), Second: second(other.Trim()))
            : throw new FormatException("two values are wanted, with a colon between them"), (on, both) => act(on, both.First, both.Second));

    protected static string[] Several(string names) => names.Split(',', StringSplitOptions.TrimEntries);

    protected static float Read(string text) =>
        TextFormat.ReadNumber(text) ?? throw new FormatException($"'{text}' is no number");

    protected static int? ReadWhole(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}

/// <summary>Such as "SetCameraZoom(1.1:0.5)", or "lamp.Play(lit)" for something that a thing of the stage does.</summary>
/// <param name="Thing">Empty when none is named.</param>
public readonly record struct StageCall(string Thing, string Name, string Argument)
{
    /// <exception cref="FormatException">The text isn't written like that.</exception>
    public static StageCall Read(string text)
    {
        var open = text.IndexOf('(');
        if (open < 0 || !text.EndsWith(')')) throw new FormatException("it is no call like Name(argument)");
        var name = text[..open];
        var dot = name.LastIndexOf('.');
        return new(dot < 0 ? "" : name[..dot].Trim(), name[(dot + 1)..].Trim(), text[(open + 1)..^1].Trim());
    }

    /// <summary>What to say of a name that nothing on the stage bears.</summary>
    public static FormatException Missing(string name) => new($"there is no '{name}' on the stage");
}
