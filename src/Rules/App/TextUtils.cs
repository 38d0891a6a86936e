namespace Hitline.Rules.App;

public static partial class TextUtils
{
    /// <summary>Ends the names of downloaded files. Those of charts and stages that ship say "-hard" at hell, too.</summary>
    public static string DifficultySuffix(Difficulty difficulty) => difficulty switch
    {
        Difficulty.easy => "-easy",
        Difficulty.hard => "-hard",
        Difficulty.hell => "-hell",
        _ => "",
    };
}
