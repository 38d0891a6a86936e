using System.Reflection;

namespace Hitline.Base;

public static class GameUtils
{
    /// <summary>Gives the target the value of every public field of the source.</summary>
    public static void CopyPublicFields<T>(T source, T target) where T : class
    {
        foreach (var field in source.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
            field.SetValue(target, field.GetValue(source));
    }
}
