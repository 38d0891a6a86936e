using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Game.Tests;

/// <summary>Starts the game the way a player does, with settings from the test. A second start keeps the save data.</summary>
public abstract class StartTest : GameTest
{
    protected const string Hub = "ModeSelect5";

    protected static CommonPopup Popup => CommonPopup.ins!;

    protected void Start(string settings = """{ "IGTSGIFT": 0 }""", string? scene = null)
    {
        App.App.Reset();
        SoundSystem.Main.DecodesAtOnce = true;
        Prefs.Open(Folder.Data);
        Folder.Data.Write("settings.json", System.Text.Encoding.UTF8.GetBytes(settings));
        App.App.Start(LocalSettings.Load(Folder.Data), scene);
        PlayerDataStore.loginBonusPopupShown = true;
        Run(0.1);
    }
}
