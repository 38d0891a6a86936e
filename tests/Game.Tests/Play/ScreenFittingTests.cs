using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Tests;

public sealed class ScreenFittingTests : GameTest
{
    public ScreenFittingTests() => Place("camera").Add(new Camera { IsMain = true });

    [Theory]
    [InlineData(ScreenAnchor.TOP_LEFT, -2.8125f, 5)]
    [InlineData(ScreenAnchor.TOP_CENTER, 1, 5)]
    [InlineData(ScreenAnchor.MIDDLE_RIGHT, 2.8125f, 2)]
    [InlineData(ScreenAnchor.MIDDLE_CENTER, 1, 2)]
    [InlineData(ScreenAnchor.BOTTOM_RIGHT, 2.8125f, -5)]
    public void An_object_finds_its_place_on_the_screen(ScreenAnchor anchor, float x, float y)
    {
        var node = Place();
        node.LocalPosition = new(1, 2);
        node.Add(new WorldObjectPositionController { anchor = anchor });
        Assert.Equal(new Vector2(x, y), node.Position);
        var moved = Place();
        moved.Add(new WorldObjectPositionController { anchor = ScreenAnchor.TOP_LEFT, offsetPosition = new(-1, 1) });
        Assert.Equal(new Vector2(-1.8125f, 4), moved.Position);
    }

    [Theory]
    [InlineData(false, 0, 2.8125f)]
    [InlineData(false, 0.5f, 1.875f)]
    [InlineData(true, 0, 1)]
    public void An_object_reaches_the_edge_of_an_upright_screen(bool isWide, float padding, float scale)
    {
        Screen.Landscape = isWide;
        var node = Place();
        node.Add(new FitLeftPointToScreen { leftPoint = new("left", node) { LocalPosition = new(-1, 0) }, padding = padding });
        Run();
        Run();
        Assert.Equal(scale, node.LocalScale.X, 0.0001);
    }
}
