using Hitline.Engine;
using Hitline.Game.Debug;

namespace Hitline.Game.App;

/// <summary>All scenes by the names under which they are loaded.</summary>
public static class GameScenes
{
    /// <summary>What players see first.</summary>
    public const string First = "Demo";

    public static void Register()
    {
        Scenes.Register("Demo", DemoScene.Build);
    }
}
