using System.Numerics;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Modes;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Play;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

public sealed class ShootingTests : RunTest
{
    GunInput Gun => (GunInput)Game.CurrentRun.Input;

    void Report(int finger, TouchPhase phase, float x, float y = -4)
    {
        Input.ReportTouch(finger, Game.mainCamera.WorldToScreen(new Vector2(x, y)), phase, Clock.Seconds);
        Run();
    }

    [Fact]
    public void A_crosshair_kept_on_the_notes_hits_all_of_them()
    {
        LevelController.ins.runSeed = 1;
        Play("pay-the-crow", GameMode.FreePlayShottingGame);
        var run = Game.CurrentRun;
        Report(Touch.Mouse, TouchPhase.Began, 0);
        while (run.Tally.Perfect < 12)
        {
            var next = run.Lanes.InPlay.FirstOrDefault(
                note => note is { Side: Side.Player, State: NoteState.Held or NoteState.Coming });
            if (next is not null) Report(Touch.Mouse, TouchPhase.Moved, Field.PortraitLaneX[next.Lane]);
            else Run();
        }
        Assert.Equal((0, 100f), (run.Tally.Misses, run.Tally.Accuracy));
    }

    [Fact]
    public void The_crosshair_follows_the_mouse_and_moves_relative_to_a_finger()
    {
        Play("pay-the-crow", GameMode.FreePlayShottingGame);
        Report(Touch.Mouse, TouchPhase.Hovered, 1.5f);
        Assert.Equal((1.5f, false), (Gun.SightX, Gun.IsPressed));
        Report(1, TouchPhase.Began, -2);
        Assert.Equal((1.5f, true), (Gun.SightX, Gun.IsPressed));
        Report(1, TouchPhase.Moved, -2.5f);
        Assert.Equal(0.5f, Gun.SightX, 0.001f);
        Report(1, TouchPhase.Moved, 2.5f);
        Assert.Equal(2.5f, Gun.SightX);
        Report(1, TouchPhase.Ended, 2.5f);
        Assert.False(Gun.IsPressed);
    }

    [Fact]
    public void Another_gun_costs_an_ad_and_unknown_gun_names_fall_back_to_the_default()
    {
        GameConfig.ADVERT_REWARDED = AdOutcome.earned;
        Open(SceneNames.SCENE_LEVEL_SELECT_SHOTTING_GAME);
        var panel = Scenes.Root.Find<SelectGunController>(withHidden: true)!;
        var guns = GunsConfig.Load();
        foreach (var unknown in (string[])["gun-9", "../gun-1", ""])
        {
            PlayerDataStore.currentGunId.Value = unknown;
            Assert.Equal(GameConfig.DEFAULT_GUN_ID, guns.Current!.gunID);
        }
        panel.Show();
        panel.PrevGun();
        panel.SelectGun();
        Assert.Equal("gun-1", guns.Current!.gunID);
        Run(9);
        Assert.Equal("gun-3", guns.Current!.gunID);
    }
}
