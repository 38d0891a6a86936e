using Hitline.Base;
using Hitline.Engine;

namespace Hitline.Game.Debug;

/// <summary>Shows developers what the engine draws and hears: sprites, texts, controls and touches.</summary>
static class DemoScene
{
    public static void Build(Node scene)
    {
        var canvas = new Node("canvas", scene).Add<Canvas>();
    }
}
