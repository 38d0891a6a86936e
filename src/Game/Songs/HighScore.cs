using Hitline.Engine;
using Hitline.Game.UI;
using Hitline.Rules.Config;
using Hitline.Rules.Settings;
using Hitline.Rules.Storage;

namespace Hitline.Game.Songs;

/// <summary>Shows the best score of a song, a week or a mode; hidden if there is none.</summary>
public sealed class HighScore : TextTranslatorUI
{
    GameMode gameMode;
    string id = "";

    public void RefreshInfo(GameMode mode, string scoredId) =>
        RefreshInfo(mode, scoredId, PlayerDataStore.GetHighScore(mode, scoredId));

    /// <summary>For callers that know the best score already, such as lists.</summary>
    public void RefreshInfo(GameMode mode, string scoredId, int best)
    {
        (gameMode, id) = (mode, scoredId);
        Node.Active = best >= 1;
        if (best < 1) return;
        textUI ??= Node.Find<Label>(withHidden: true);
        textUI?.SetText($"{TextTranslator.Translate("HighScore")}: {best:#,###0}");
    }

    public override void OnUpdateTextLandguage()
    {
        base.OnUpdateTextLandguage(); // updates the typeface
        RefreshInfo(gameMode, id);
    }

    protected override void OnCreate()
    {
        textUI ??= Node.Find<Label>(withHidden: true);
        base.OnCreate();
    }

    protected override void OnStart() => RefreshInfo(gameMode, id);
}
