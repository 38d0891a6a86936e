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
/// The wardrobe, over the hub: a page for each kind of things, of which one is in use. The chosen one is seen as it will
/// be in a run; a closed one is opened here, or leads to where it can be won.
/// </summary>
public sealed partial class SelectCharacterViewUI : Component, IWardrobe
{
    readonly List<WardrobePage> pages = WardrobePage.All;
    readonly Dictionary<WardrobePage, CharacterResource> lastSelected = [];
    readonly List<CharacterSelectCell> cells = [];
    WardrobePage page = null!;
    CharacterResource? selected;

    public IEnumerable<(string Caption, string Icon, Action Open)> Ways =>
        pages.Where(page => !page.IsAside).Select(page => (page.Caption, page.Icon, (Action)(() => Open(page))));

    /// <summary>Adds the wardrobe to a scene, hidden.</summary>
    /// <returns>What opens it.</returns>
    public static Action Place(Node scene)
    {
        var view = new SelectCharacterViewUI();
        view.Build(scene);
        WardrobeDownloads.Refresh(static () => { });
        return () => view.Open(view.pages[0]);
    }

    public void Hide()
    {
        Node.Active = false;
        AdsManager.ShowAdsAndLoading(isMain: false);
    }

    protected override void OnCreate() => FileDownloader.PackCame += TakeList;

    protected override void OnDestroy() => FileDownloader.PackCame -= TakeList;

    /// <summary>More may be offered by now, or less, and for other prices. The other lists may be long in coming.</summary>
    void TakeList(Pack pack)
    {
        if (IsActive && pack.Id == CharacterResourceCollection.Online) OpenAnew();
    }

    void Open(WardrobePage opened)
    {
        page = opened;
        Node.Active = true;
        title.ShowTranslated(page.Caption, Look.Title);
        for (var i = 0; i < pages.Count; i++)
        {
            tabs[i].setActive(pages[i] == page);
            tabs[i].Get<Tooltip>()!.Enabled = pages[i] != page; // the title says it
        }
        things.DestroyChildren();
        cells.Clear();
        var all = page.Kind.Resources;
        foreach (var thing in all) cells.Add(CharacterSelectCell.Build(things, thing, page.IconOf(thing), () => Choose(thing), () => OnDownloaded(thing)));
        details.Active = colors.Node.Active = all.Count > 0;
        details.Get<Column>()!.Least = all.Any(thing => thing.Skills.Count > 0) ? WithSkill : WithText; // cells stay where they are while players look at one after the other
        Select(all.FirstOrDefault(thing => thing.id == lastSelected.GetValueOrDefault(page)?.id) ?? all.FirstOrDefault(page.Kind.IsInUse));
        Tweens.Stop(list, complete: true);
    }

    // Another finger may have turned the page in this frame, and the cell is about to go
    void Choose(CharacterResource thing)
    {
        if (cells.Exists(cell => cell.Thing == thing)) Select(thing);
    }

    /// <summary>Shows one of the things; none on an empty page.</summary>
    void Select(CharacterResource? thing)
    {
        selected = thing;
        showPoint.DestroyChildren();
        if (thing is null)
        {
            ShowButtons(false);
            return;
        }
        lastSelected[page] = thing;
        var isMissing = !page.Kind.IsDownloaded(thing);
        var isPoster = page.HidesLocked && !page.Kind.IsUnlocked(thing) && (isMissing || GameConfig.ENABLE_DOWNLOAD_CHARACTER_BUTTON < 1);
        if (isPoster || isMissing) ShowPoint.Closed(showPoint, thing);
        else page.Show(showPoint, thing);
        Refresh();
        if (isMissing && !isPoster) cells.Find(cell => cell.Thing == thing)?.Download();
    }

    // It has brought its name along
    void OnDownloaded(CharacterResource thing)
    {
        if (page.Kind.IsDownloaded(thing)) OpenAnew();
    }

    /// <summary>Keys stay where they are.</summary>
    void OpenAnew()
    {
        var marked = cells.FindIndex(cell => cell.Node == KeyFocus.Marked?.Node);
        Open(page);
        if (marked >= 0) KeyFocus.Marked = cells.ElementAtOrDefault(marked)?.Node.Get<Button>();
    }

    void OnPreviewUse()
    {
        page.Kind.Use(selected!);
        Tell("CharacterSelect", selected!);
        Refresh();
    }

    void OnUnlockWithCoin()
    {
        var (from, wanted) = (page, selected!);
        if (from.Kind.CanPay(wanted)) WhenHere(from, wanted, Buy);
        else ToastManager.Say("Not enough coin!");

        void Buy()
        {
            if (!from.Kind.Buy(wanted)) return;
            PlayerInfoController.Instance.UpdatePlayerCoin();
            OnUnlocked(from, wanted);
        }
    }

    // The advert may end when something else is looked at: it opens what it was watched for.
    void OnPreviewUnlockWithAds()
    {
        var (from, wanted) = (page, selected!);
        WhenHere(from, wanted, () => Reward.ForAdvert(() =>
        {
            from.Kind.Earn(wanted);
            OnUnlocked(from, wanted);
        }));
    }

    /// <summary>Nobody pays for what can't be had.</summary>
    void WhenHere(WardrobePage from, CharacterResource wanted, Action pay)
    {
        var controller = Scenes.Root.Find<SceneController>()!;
        if (from.SongOf?.Invoke(wanted) is { } song) controller.WhenHere(song, LevelController.ins.gameDifficultMode, pay);
        else if (wanted.Pack is { } pack && !from.Kind.IsDownloaded(wanted)) controller.WhenHere(pack, () =>
        {
            Open(page); // it has brought its pictures along
            if (from.Kind.Resources.Any(thing => thing.id == wanted.id && from.Kind.IsDownloaded(thing))) // the list may name another drawing now
            {
                pay();
                return;
            }
            ToastManager.Say(FileDownloader.Refused);
            FileStore.DeleteFolder(pack.Place); // the next one may be whole
        });
        else pay();
    }

    void OnUnlocked(WardrobePage from, CharacterResource thing)
    {
        Tell("CharacterUnlock", thing);
        if (from != page) return;
        if (thing.id == selected!.id) Select(selected);
        else Refresh();
    }

    void OpenEvent() => Scenes.Root.Find<SceneController>()!.OpenEvent(selected!.eventId);

    static void Tell(string what, CharacterResource thing) => AnalyticsEvents.OnDesignEvent($"Game:{what}:{thing.id}", 1);
}
