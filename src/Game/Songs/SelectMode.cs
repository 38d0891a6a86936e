using Hitline.Engine;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Chooses the difficulty of the next run.</summary>
public sealed class SelectMode : Component
{
    static readonly int count = Enum.GetValues<Difficulty>().Length;

    bool isSet;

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
        Show(currentDifficultMode);
        LevelController.ins.gameDifficultMode = currentDifficultMode;
    }

    /// <summary>For owners that keep a difficulty of their own: the next run's stays what it is.</summary>
    public void Show(Difficulty difficulty)
    {
        (currentDifficultMode, isSet) = (difficulty, true);
        for (var i = 0; i < listDifficultMode.Length; i++) listDifficultMode[i].Active = i == (int)difficulty;
    }

    protected override void OnStart()
    {
        if (isSet) return;
        currentDifficultMode = LevelController.ins.gameDifficultMode;
        UpdateTextDifficultMode();
        onValueChanged?.Invoke();
    }
}
