using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.Play;
using Hitline.Rules.Play;

namespace Hitline.Game.Tests;

public class StageCameraTests : GameTest
{
    readonly Node background;
    readonly MapData stage = StageBuilder.Build(new());
    readonly StageCamera camera;

    public StageCameraTests()
    {
        background = NewNode("background");
        stage.Node.SetParent(background);
        camera = background.Add(new StageCamera
        {
            mapData = stage,
            mainCamera = NewNode("field").Add(new Camera()), mapCamera = NewNode("map").Add(new Camera()),
        });
    }

    [Fact]
    public void The_camera_moves_towards_the_current_singer_but_not_again_at_once()
    {
        Run(2);
        Sing(Side.Player);
        Assert.Equal(0, background.LocalPosition.X); // the camera shows everyone until
        Sing(Side.Opponent);
        var right = background.LocalPosition.X;
        Assert.InRange(right, -0.63f, -0.1f);
        Sing(Side.Player);
        Assert.Equal(right, background.LocalPosition.X);
        Sing(Side.Player);
        Assert.InRange(background.LocalPosition.X, 0.1f, 0.63f);

        camera.LockFocusCharacter();
        Run(0.6);
        camera.FocusCharacter(stage.opPlayer);
        Run(0.6);
        Assert.Equal(0, background.LocalPosition.X);

        void Sing(Side side)
        {
            camera.CheckFocusCharacterChange(new Note { Data = new(), Side = side }, minSeconds: 1);
            Run(0.6);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)] // on a wide screen things stand on the other side
    public void The_camera_follows_a_focused_object_for_the_set_time(float side)
    {
        var holder = new Node("holder", stage.Node) { LocalScale = new(side, 1) };
        var boat = new Node("boat", holder) { LocalPosition = new(0.4f, 1) };
        camera.SetTimeCameraFocusObject(1);
        camera.FocusObject(boat);
        Run(0.6);
        boat.LocalPosition = new(0.2f, 2);
        Run(0.1);
        Assert.True(Vector2.Distance(Vector2.Zero, boat.Position) < 0.001f);
        camera.FocusCharacter(stage.opPlayer); // waits until the object's time is over
        Run(1.6);
        Assert.Equal(Vector2.Zero, background.LocalPosition);
    }

    [Theory]
    [InlineData(2, 2.5f), InlineData(0, 5), InlineData(-2, 5), InlineData(0.5f, 10)]
    public void The_camera_zooms_only_to_positive_factors(float zoom, float size)
    {
        camera.SetCameraZoom(zoom, 0.1f);
        Run(0.2);
        Assert.Equal(size, camera.mapCamera.Size);
    }

    [Theory]
    [InlineData(0.5f, 1.5f), InlineData(-1, 0), InlineData(-3, 0.5f)]
    public void The_stage_is_scaled_by_the_map_zoom(float zoom, float scale)
    {
        camera.SetMapZoom(zoom, 0.1f);
        Run(0.2);
        Assert.Equal(scale, stage.Node.LocalScale.X);
    }

    [Fact]
    public void The_stage_returns_to_its_place_after_a_screen_shake()
    {
        camera.ScreenShake("0.5,0.2", "0.3", position: true, rotation: true, scale: true);
        Run(0.13);
        Assert.NotEqual(Vector2.Zero, stage.Node.LocalPosition);
        Assert.Equal(Vector2.Zero, camera.mainCamera.Node.LocalPosition); // has no strength
        camera.ScreenShakePosition("0.5, 0.2", "");
        Run(0.6);
        Assert.Equal((Vector2.Zero, 0, Vector2.One), (stage.Node.LocalPosition, stage.Node.LocalRotation, stage.Node.LocalScale));
    }

    [Fact]
    public void The_camera_starts_close_to_the_stage_and_zooms_out_once()
    {
        camera.StartZoomedIn();
        Assert.Equal(5 / 1.4f, camera.mapCamera.Size); // before the first frame
        camera.Run(camera.ZoomOut(150));
        Run(0.1);
        Assert.InRange(camera.mapCamera.Size, 5 / 1.4f, 4.9f);
        Run(1);
        Assert.Equal(5, camera.mapCamera.Size);
        camera.Run(camera.ZoomOut(150));
        Run(0.1);
        Assert.Equal(5, camera.mapCamera.Size);
    }

    [Fact]
    public void Camera_settings_made_by_the_stage_remain_after_the_opening_zoom()
    {
        camera.SetCameraZoom(2, 0);
        camera.LockFocusCharacter();
        camera.StartZoomedIn();
        camera.Run(camera.ZoomOut(150));
        Run(1.1);
        camera.FocusCharacter(stage.opPlayer);
        Run(0.6);
        Assert.Equal((2.5f, 0), (camera.mapCamera.Size, background.LocalPosition.X));
    }
}
