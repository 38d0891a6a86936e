using Hitline.Engine;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Chooses the difficulty of the next run. There is one for all songs and weeks, so that all of these show the same.</summary>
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

    /// <summary>The player's choice; an advert may follow.</summary>
    public void Choose(Difficulty difficulty)
    {
        if (difficulty == LevelController.ins.gameDifficultMode) return;
        LevelController.ins.gameDifficultMode = difficulty;
        Show();
        AdsManager.ShowAdsAndLoading(false);
    }

    protected override void OnShow() => Show();

    protected override void OnFrame()
    {
        if (currentDifficultMode != LevelController.ins.gameDifficultMode) Show();
    }

    void Show()
    {
        currentDifficultMode = LevelController.ins.gameDifficultMode;
        for (var i = 0; i < listDifficultMode.Length; i++) listDifficultMode[i].Active = i == (int)currentDifficultMode;
        onValueChanged?.Invoke();
    }
}
