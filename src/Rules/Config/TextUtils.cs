namespace Hitline.Rules.Config;

public static partial class TextUtils
{
    /// <summary>Returns the ending of the names of charts and stages that ship with the game. Hell uses those of hard.</summary>
    public static string ContentSuffix(Difficulty difficulty) =>
        DifficultySuffix(difficulty == Difficulty.hell ? Difficulty.hard : difficulty);

    /// <summary>Returns the ending of the names of downloaded files.</summary>
    public static string DifficultySuffix(Difficulty difficulty) => difficulty switch
    {
        Difficulty.easy => "-easy",
        Difficulty.hard => "-hard",
        Difficulty.hell => "-hell",
        _ => "",
    };

    /// <summary>Returns the English name that players see.</summary>
    public static string DifficultyName(Difficulty difficulty) => difficulty switch
    {
        Difficulty.easy => "Easy",
        Difficulty.hard => "Hard",
        Difficulty.hell => "Hell",
        _ => "Normal",
    };
}
