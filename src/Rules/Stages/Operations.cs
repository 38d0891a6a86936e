using System.Globalization;
using Hitline.Base;

namespace Hitline.Rules.Stages;

/// <summary>
/// What the data of a stage can call: a name, what stands in its brackets, and what it does. Nothing else can be reached
/// from data. A new operation is one more line in a table.
/// </summary>
/// <typeparam name="T">On what they act.</typeparam>
public abstract class Operations<T>
{
    protected delegate void Operation(T on, string argument);

    protected abstract Dictionary<string, Operation> Table { get; }

    public IEnumerable<string> Names => Table.Keys;

    public bool Has(string name) => Table.ContainsKey(name);

    /// <exception cref="FormatException">The argument doesn't fit.</exception>
    public void Call(StageCall call, T on) => Table[call.Name](on, call.Argument);

    // What can stand in the brackets

    protected static Operation Plain(Action<T> act) => (on, argument) =>
    {
        if (argument.Length > 0) throw new FormatException("there is nothing to say in the brackets");
        act(on);
    };

    protected static Operation Text(Action<T, string> act) => (on, argument) => act(on, argument);

    protected static Operation Number(Action<T, float> act) => (on, argument) => act(on, Read(argument));

    protected static Operation Whole(Action<T, int> act) => (on, argument) =>
        act(on, ReadWhole(argument) ?? throw new FormatException($"'{argument}' is no whole number"));

    /// <summary>A whole number means one thing, one with a point another.</summary>
    protected static Operation Amount(Action<T, int> whole, Action<T, float> broken) => (on, argument) =>
    {
        if (ReadWhole(argument) is { } number) whole(on, number);
        else broken(on, Read(argument));
    };

    /// <summary>Two numbers, parted by a colon.</summary>
    protected static Operation Pair(Action<T, float, float> act) => Halves((on, first, second) => act(on, Read(first), Read(second)));

    /// <summary>Two texts, parted by a colon; for a shake those of the stage and of the play field, each "seconds,strength".</summary>
    protected static Operation Halves(Action<T, string, string> act) => (on, argument) =>
    {
        if (argument.Split(':') is not [var first, var second, ..]) throw new FormatException("two values are wanted, with a colon between them");
        act(on, first.Trim(), second.Trim());
    };

    protected static float Read(string text) =>
        TextFormat.ReadNumber(text) ?? throw new FormatException($"'{text}' is no number");

    static int? ReadWhole(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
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
}
