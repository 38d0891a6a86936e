using Hitline.Engine;
using Hitline.Game.Ads;
using Hitline.Game.Economy;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Ads;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Content;
using Hitline.Rules.Net;
using Hitline.Rules.Songs;
using Hitline.Rules.Storage;

namespace Hitline.Game.Wardrobe;

/// <summary>
/// The wardrobe, over the hub. Each page has items of one type, one of which is in use. The selected item is shown as it will
/// look in a run. Locked items can be unlocked here, or lead to where they can be won.
/// </summary>
public sealed partial class SelectCharacterViewUI : Component, IWardrobe
{
    readonly List<WardrobePage> pages = WardrobePage.All;
    readonly Dictionary<WardrobePage, CharacterResource> lastSelected = [];
    readonly List<CharacterSelectCell> cells = [];
    WardrobePage page = null!;
    CharacterResource? selected;

    public IEnumerable<(string Caption, string Icon, Action Open)> Shortcuts
    {
        get
        {
            foreach (var page in pages)
                if (!page.IsTabOnly) yield return (page.Caption, page.Icon, () => Open(page));
        }
    }

    /// <summary>Adds the wardrobe to a scene, hidden at first.</summary>
    /// <returns>The action that opens it.</returns>
    public static Action Build(Node scene)
    {
        var view = new SelectCharacterViewUI();
        view.AddContent(scene);
        WardrobeDownloads.Refresh(static () => { });
        return () => view.Open(view.pages[0]);
    }

    public void Hide()
    {
        Node.Active = false;
        AdsManager.ShowAdsAndLoading(isMain: false);
    }

    protected override void OnCreate() => FileDownloader.PackDownloaded += OnPackDownloaded;

    protected override void OnDestroy() => FileDownloader.PackDownloaded -= OnPackDownloaded;

    /// <summary>Reloads the page when the server's list of items has arrived, without waiting for the other lists.</summary>
    void OnPackDownloaded(Pack pack)
    {
        if (IsActive && pack.Id == CharacterResourceCollection.Online) Reopen();
    }

    void Open(WardrobePage opened)
    {
        page = opened;
        Node.Active = true;
        title.ShowTranslated(page.Caption, Theme.Title);
        for (var i = 0; i < pages.Count; i++)
        {
            tabs[i].setActive(pages[i] == page);
            tabs[i].Get<Tooltip>()!.Enabled = pages[i] != page; // the title shows the same name
        }
        items.DestroyChildren();
        cells.Clear();
        var all = page.Kind.Resources;
        foreach (var item in all)
        {
            var icon = page.IconOf(item);
            cells.Add(CharacterSelectCell.Build(items, item, icon, () => Select(item), () => OnDownloaded(item)));
        }
        details.Active = colors.Node.Active = all.Count > 0;
        // Keeps the cells in place while the player selects one after the other
        details.Get<Column>()!.MinHeight = all.Any(item => item.Skills.Count > 0) ? WithSkill : WithText;
        var lastId = lastSelected.GetValueOrDefault(page)?.id;
        Select(all.FirstOrDefault(item => item.id == lastId) ?? all.FirstOrDefault(page.Kind.IsInUse));
        Tweens.Stop(list, complete: true);
    }

    /// <summary>Selects an item and shows it; null on an empty page.</summary>
    void Select(CharacterResource? item)
    {
        selected = item;
        preview.DestroyChildren();
        if (item is null)
        {
            ShowButtons(false);
            return;
        }
        lastSelected[page] = item;
        var isMissing = !page.Kind.IsDownloaded(item);
        var isPoster = page.HidesLocked && !page.Kind.IsUnlocked(item)
            && (isMissing || GameConfig.ENABLE_DOWNLOAD_CHARACTER_BUTTON < 1);
        if (isPoster || isMissing) WardrobePreview.Closed(preview, item);
        else page.Show(preview, item);
        Refresh();
        if (isMissing && !isPoster) cells.Find(cell => cell.Item == item)?.Download();
    }

    // The name of an item comes with its download
    void OnDownloaded(CharacterResource item)
    {
        if (page.Kind.IsDownloaded(item)) Reopen();
    }

    /// <summary>Reloads the page, and keeps the marked cell marked.</summary>
    void Reopen()
    {
        var marked = cells.FindIndex(cell => cell.Node == KeyFocus.Focused?.Node);
        Open(page);
        if (marked >= 0) KeyFocus.Focused = cells.ElementAtOrDefault(marked)?.Node.Get<Button>();
    }

    void OnPreviewUse()
    {
        page.Kind.Use(selected!);
        Report("CharacterSelect", selected!);
        Refresh();
    }

    void OnUnlockWithCoin()
    {
        var (from, wanted) = (page, selected!);
        if (from.Kind.CanPay(wanted)) WhenDownloaded(from, wanted, Buy);
        else ToastManager.Show("Not enough coin!");

        void Buy()
        {
            if (!from.Kind.Buy(wanted)) return;
            PlayerInfoController.Instance.UpdatePlayerCoin();
            OnUnlocked(from, wanted);
        }
    }

    // The player may select something else during the ad, which still unlocks the item for which it was started.
    void OnPreviewUnlockWithAds()
    {
        var (from, wanted) = (page, selected!);
        WhenDownloaded(from, wanted, () => Reward.ForAd(() =>
        {
            from.Kind.Earn(wanted);
            OnUnlocked(from, wanted);
        }));
    }

    /// <summary>Downloads an item before the player pays for it, as nobody should pay for something unavailable.</summary>
    void WhenDownloaded(WardrobePage from, CharacterResource wanted, Action pay)
    {
        if (from.SongOf?.Invoke(wanted) is { } song)
        {
            SongFetcher.WhenDownloaded(this, song, LevelController.ins.gameDifficultMode, pay);
            return;
        }
        if (wanted.Pack is not { } pack || from.Kind.IsDownloaded(wanted))
        {
            pay();
            return;
        }
        SongFetcher.WhenDownloaded(this, pack, () =>
        {
            Open(page); // its pictures came with the download
            // The list may name another picture now
            if (from.Kind.Resources.Any(item => item.id == wanted.id && from.Kind.IsDownloaded(item)))
            {
                pay();
                return;
            }
            ToastManager.Show(FileDownloader.Refused);
            FileStore.DeleteFolder(pack.Path); // the next download may be complete
        });
    }

    void OnUnlocked(WardrobePage from, CharacterResource item)
    {
        Report("CharacterUnlock", item);
        if (from != page) return;
        if (item.id == selected!.id) Select(selected);
        else Refresh();
    }

    void OpenEvent() => Scenes.Root.Find<SceneController>()!.OpenEvent(selected!.eventId);

    static void Report(string eventName, CharacterResource item) =>
        AnalyticsEvents.OnDesignEvent($"Game:{eventName}:{item.id}", 1);
}
