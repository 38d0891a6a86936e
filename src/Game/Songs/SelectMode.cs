using Hitline.Engine;
using Hitline.Rules.Ads;
using Hitline.Rules.App;

namespace Hitline.Game.Songs;

/// <summary>Chooses the difficulty of the next run.</summary>
public sealed class SelectMode : Component
{
    static readonly int count = Enum.GetValues<Difficulty>().Length;

    public Difficulty currentDifficultMode;

    /// <summary>One object for each difficulty; that of the chosen one is shown.</summary>
    public Node[] listDifficultMode = [];

    /// <summary>After every change, the first display included.</summary>
    public Action? onValueChanged;

    public void NextMode() => Choose((Difficulty)(((int)currentDifficultMode + 1) % count));

    public void PreviousMode() => Choose((Difficulty)(((int)currentDifficultMode + count - 1) % count));

    public void OnClickCurrentMode() => NextMode();

    /// <summary>The player's choice; an advert may follow.</summary>
    public void Choose(Difficulty difficulty)
    {
        currentDifficultMode = difficulty;
        UpdateTextDifficultMode();
        onValueChanged?.Invoke();
        AdsManager.ShowAdsAndLoading(false);
    }

    /// <summary>Shows the difficulty, and makes it that of the next run.</summary>
    public void UpdateTextDifficultMode()
    {
        for (var i = 0; i < listDifficultMode.Length; i++) listDifficultMode[i].Active = i == (int)currentDifficultMode;
        LevelController.ins.gameDifficultMode = currentDifficultMode;
    }

    protected override void OnStart()
    {
        currentDifficultMode = LevelController.ins.gameDifficultMode;
        UpdateTextDifficultMode();
        onValueChanged?.Invoke();
    }
}
