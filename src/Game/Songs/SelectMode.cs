using Hitline.Engine;
using Hitline.Rules.Ads;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Songs;

/// <summary>Selects the difficulty of the next run. There is one for all songs, so every instance shows the same.</summary>
public sealed class SelectMode : Component
{
    static readonly int count = Enum.GetValues<Difficulty>().Length;

    public Difficulty currentDifficultMode;

    /// <summary>One node for each difficulty; only the node of the chosen one is shown.</summary>
    public Node[] listDifficultMode = [];

    /// <summary>Called after every change, and whenever the control appears.</summary>
    public Action? onValueChanged;

    public void NextMode() => Choose((Difficulty)(((int)currentDifficultMode + 1) % count));

    public void PreviousMode() => Choose((Difficulty)(((int)currentDifficultMode + count - 1) % count));

    /// <summary>Changes the difficulty when the player chooses one. An ad may follow.</summary>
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
