using Hitline.Base;

namespace Hitline.Rules.Storage;

/// <summary>Base of the stores that keep one kind of values in the preferences. It holds nothing itself.</summary>
public class StorageService
{
    /// <exception cref="NotSupportedException">Only whole numbers, floats and texts are kept.</exception>
    /// <exception cref="OverflowException">The number doesn't fit 32 bits; nothing was stored.</exception>
    public void SetValue(string key, object value)
    {
        switch (value)
        {
            case short number: Prefs.SetInt(key, number); break;
            case int number: Prefs.SetInt(key, number); break;
            case long number: Prefs.SetInt(key, checked((int)number)); break;
            case float number: Prefs.SetFloat(key, number); break;
            case string text: Prefs.SetText(key, text); break;
            default: throw Unsupported(value.GetType());
        }
    }

    public T GetValue<T>(string key, T otherwise) => (T)(object)(otherwise switch
    {
        int number => Prefs.GetInt(key, number),
        float number => Prefs.GetFloat(key, number),
        string text => Prefs.GetText(key, text),
        _ => throw Unsupported(typeof(T)),
    });

    public void DeleteValue(string key) => Prefs.Delete(key);

    static NotSupportedException Unsupported(Type type) => new("Unsupport type: " + type.Name);
}
