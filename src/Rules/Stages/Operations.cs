using System.Globalization;
using Hitline.Base;

namespace Hitline.Rules.Stages;

/// <summary>The names on a stage that calls can use, for checking calls without making them.</summary>
public interface IStageNames
{
    StageScript Script { get; }

    /// <summary>Whether the stage has a thing, a singer or a part of the scenery with this name or path.</summary>
    bool Has(string part);

    /// <summary>Whether the one who would carry out the call has a clip of this name, or any clip if the name is empty.</summary>
    bool HasClip(string name);
}

/// <summary>
/// The operations that a stage's data can call, each with its name, its argument and its effect. Data can't reach
/// anything else. A new operation is one more line in a table.
/// </summary>
/// <typeparam name="T">What the operations act on.</typeparam>
public abstract class Operations<T>
{
    /// <param name="Check">Checks the argument without doing anything.</param>
    protected sealed record Operation(Action<T, string> Act, Action<string, IStageNames> Check)
    {
        /// <summary>Returns this operation with another check, such as whether the thing that it names exists.</summary>
        public Operation WithCheck(Action<string, IStageNames> check) => this with { Check = Check + check };
    }

    protected abstract Dictionary<string, Operation> Table { get; }

    public IEnumerable<string> Names => Table.Keys;

    public bool Has(string name) => Table.ContainsKey(name);

    /// <exception cref="FormatException">The argument doesn't fit.</exception>
    public void Call(StageCall call, T on) => Table[call.Name].Act(on, call.Argument);

    /// <summary>Checks whether a call could be made, without making it.</summary>
    /// <exception cref="FormatException">The argument doesn't fit, or names something that isn't there.</exception>
    public void Check(StageCall call, IStageNames stage) => Table[call.Name].Check(call.Argument, stage);

    // Types of arguments

    protected static Operation Of<TValue>(Func<string, TValue> read, Action<T, TValue> act) =>
        new((on, argument) => act(on, read(argument)), (argument, _) => read(argument));

    protected static Operation NoArgs(Action<T> act) =>
        Of(argument => argument.Length == 0 ? argument : throw new FormatException("it takes no argument"), (on, _) => act(on));

    protected static Operation Text(Action<T, string> act) => Of(argument => argument, act);

    protected static Operation Number(Action<T, float> act) => Of(Read, act);

    protected static Operation Integer(Action<T, int> act) =>
        Of(argument => ReadWhole(argument) ?? throw new FormatException($"'{argument}' isn't a whole number"), act);

    /// <summary>An operation that treats a whole number differently from one with a decimal point.</summary>
    protected static Operation Amount(Action<T, int> whole, Action<T, float> broken) => Of(
        argument => (Whole: ReadWhole(argument), Broken: Read(argument)),
        (on, amount) =>
        {
            if (amount.Whole is { } number) whole(on, number);
            else broken(on, amount.Broken);
        });

    /// <summary>An operation with two numbers, separated by a colon.</summary>
    protected static Operation Pair(Action<T, float, float> act) => TwoValues(Read, Read, act);

    /// <summary>An operation with two texts, separated by a colon.</summary>
    protected static Operation TwoValues(Action<T, string, string> act) => TwoValues(first => first, second => second, act);

    /// <summary>An operation with two values, separated by a colon.</summary>
    protected static Operation TwoValues<TFirst, TSecond>(
        Func<string, TFirst> first, Func<string, TSecond> second, Action<T, TFirst, TSecond> act)
    {
        return Of(ReadBoth, (on, both) => act(on, both.First, both.Second));

        (TFirst First, TSecond Second) ReadBoth(string argument)
        {
            var values = argument.Split(':');
            if (values.Length < 2) throw new FormatException("it needs two values, separated by a colon");
            return (first(values[0].Trim()), second(values[1].Trim()));
        }
    }

    protected static string[] Split(string names) => names.Split(',', StringSplitOptions.TrimEntries);

    protected static float Read(string text) =>
        TextFormat.ReadNumber(text) ?? throw new FormatException($"'{text}' isn't a number");

    protected static int? ReadWhole(string text) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}

/// <summary>A call such as "SetCameraZoom(1.1:0.5)", or "lamp.Play(lit)" for one that a thing carries out.</summary>
/// <param name="Thing">Name of the thing that carries out the call; empty if none is named.</param>
public readonly record struct StageCall(string Thing, string Name, string Argument)
{
    /// <exception cref="FormatException">The text isn't a call.</exception>
    public static StageCall Read(string text)
    {
        var open = text.IndexOf('(');
        if (open < 0 || !text.EndsWith(')')) throw new FormatException("it isn't a call like Name(argument)");
        var name = text[..open];
        var dot = name.LastIndexOf('.');
        return new(dot < 0 ? "" : name[..dot].Trim(), name[(dot + 1)..].Trim(), text[(open + 1)..^1].Trim());
    }

    /// <summary>Returns the error for a name that nothing on the stage has.</summary>
    public static FormatException Missing(string name) => new($"there is no '{name}' on the stage");
}
