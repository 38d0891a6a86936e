using System.ComponentModel;
using System.Numerics;
using System.Reflection;

namespace Hitline.Rules.Config;

public static partial class TextUtils
{
    public static bool Compare<T>(CompareMode mode, T value, T threshold) where T : INumber<T> => mode switch
    {
        CompareMode.MORE_THAN => value > threshold,
        CompareMode.LESS_THAN => value < threshold,
        _ => value == threshold,
    };

    /// <summary>The text in the [Description] of the value; empty without one.</summary>
    public static string GetEnumDescription(Enum value) =>
        value.GetType().GetField(value.ToString())?.GetCustomAttribute<DescriptionAttribute>()?.Description ?? "";
}
