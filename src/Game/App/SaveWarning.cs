using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Play;
using Hitline.Game.UI;
using Hitline.Rules.Settings;

namespace Hitline.Game.App;

/// <summary>
/// Warns the player when progress can't be read or saved: once per problem, on the next scene that isn't a run.
/// </summary>
sealed class SaveWarning
{
    PrefsTrouble shownTrouble;

    /// <summary>Called whenever a scene has been loaded.</summary>
    public void OnSceneLoaded(string scene)
    {
        if (Prefs.Trouble == shownTrouble || Scenes.Root.Find<GameController>() is not null) return;
        shownTrouble = Prefs.Trouble;
        if (shownTrouble == PrefsTrouble.None) return;
        var warning = shownTrouble == PrefsTrouble.OldIsUnreadable
            ? "Your saved progress can't be read right now. It is safe, and comes back as soon as it can be read. "
                + "What you earn until then is kept, too."
            : "Your progress can't be saved right now. Is the game open twice, or is the disk full? We keep trying.";
        SomethingWentWrong.Build(Scenes.Root).ShowWarning(TextTranslator.Translate(warning));
    }
}
