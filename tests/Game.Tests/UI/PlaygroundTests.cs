using System.Numerics;
using Hitline.Engine;
using Hitline.Game.Debug;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class PlaygroundTests : GameTest
{
    public PlaygroundTests() => Open("Playground");

    [Fact]
    public void A_click_selects_a_weapon_but_only_unlocked_weapons_can_be_used()
    {
        PlayerDataStore.SetCoin(60);
        var select = Scenes.Root.Find<WeaponSelect>(withHidden: true)!;
        Tap(Button("Weapons"));
        Run(0.5);
        Assert.Equal(("fizz-bottle", false),
            (select.Selected.Id, Scenes.FindAll<Button>().Any(button => button.Node.Name == "Use")));

        Tap(Button("watering-can"));
        select.OnPreviewUse();
        Assert.Equal(("watering-can", "fizz-bottle"), (select.Selected.Id, WeaponSelect.GetWeapon().Id));
        Tap(Button("coins"));
        Assert.Equal(("watering-can", 10), (WeaponSelect.GetWeapon().Id, PlayerDataStore.GetCoin()));

        Tap(Button("fizz-bottle"));
        Assert.Equal("watering-can", WeaponSelect.GetWeapon().Id);
        Tap(Button("Use"));
        Assert.Equal("fizz-bottle", WeaponSelect.GetWeapon().Id);

        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        Tap(Button("slingshot"));
        Tap(Button("Unlock"));
        Run(9);
        Assert.Equal("slingshot", WeaponSelect.GetWeapon().Id);
    }

    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(0.1f, 0, 1, 0)]
    [InlineData(0.5f, 0.5f, 1, 1)]
    [InlineData(-0.4f, 0.4f, -1, 1)]
    [InlineData(-0.3f, 0.6f, -0.5f, 1)]
    public void The_joystick_gives_only_the_direction_not_the_speed(float x, float y, float toX, float toY) =>
        Assert.Equal(new Vector2(toX, toY), PlayerMoveController.GetMoveDirection(new(x, y)));

    [Fact]
    public void The_joystick_moves_its_target_up_to_the_edge()
    {
        var mover = Scenes.Root.Find<PlayerMoveController>()!;
        var middle = mover.inputControl.Node.Child("knob")!.Position; // its resting position
        Input.ReportTouch(1, middle + new Vector2(30, 0), TouchPhase.Began, Base.Clock.Seconds);
        Run(0.2);
        Assert.InRange(mover.target.Position.X, 0.5f, 1);
        Run(2);
        Assert.Equal((mover.high.X, 0f), (mover.target.Position.X, MathF.Round(mover.target.Position.Y, 2)));
        Input.ReportTouch(1, middle, TouchPhase.Ended, Base.Clock.Seconds);
        Run();
        Assert.Equal(Vector2.Zero, mover.inputControl.Deflection);
    }
}
