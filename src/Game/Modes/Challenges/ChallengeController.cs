using System.Collections;
using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Audio;
using Hitline.Game.Characters;
using Hitline.Game.Economy;
using Hitline.Game.Flow;
using Hitline.Game.UI;
using Hitline.Rules.Challenges;

namespace Hitline.Game.Modes;

/// <summary>
/// The road of challenges, from its start at the top down to all of its ends. A press on a goal opens its description.
/// </summary>
sealed class ChallengeController : SceneController
{
    const float ColumnGap = 18, PortraitSize = 190, LockedAlpha = 0.3f, CrestHeight = 80;

    static readonly Color night = Color.Hex("#0E2B2E");
    /// <summary>Upper edges and colours of the hills in the background, the furthest one first.</summary>
    static readonly (float Top, Color Color)[] hills = [(250, Color.Hex("#143E3B")), (820, Color.Hex("#123538")), (1400, night)];

    Node road = null!;
    ChallengeAchievementDetail detail = null!;
    Node? lastPlayed;

    public static void Build(Node screen)
    {
        AddHills(screen);
        var map = screen.Add<ChallengeController>();
        screen.Header("Challenges", map.Leave);
        PlayerInfo.Build(screen).TopRight(Kit.Margin, 40);
        map.road = screen.Page(top: Kit.PageTop, bottom: 0, gap: 0);
        map.detail = ChallengeAchievementDetail.Build(screen);
    }

    static void AddHills(Node screen)
    {
        var ground = screen.Plate("ground", "", night, blocks: true).Stretch();
        foreach (var (top, color) in hills)
        {
            var hill = ground.Box("hill").Stretch(top: top);
            hill.Picture("crest", Atlas.Get("hills")["crest"]).Color = color;
            hill.Child("crest")!.TopBar(CrestHeight);
            hill.Plate("slope", "", color).Stretch(top: CrestHeight);
        }
        ground.Picture("mushroom", Atlas.Get("hills")["mushroom"]).Node.BottomRight(60, -40);
    }

    /// <summary>Builds the road again, as new goals may have opened in the meantime.</summary>
    protected override void OnShow()
    {
        road.DestroyChildren();
        Add(road, ChallengeRoadMap.Instance.start, before: null, Kit.PageWidth);
        road.Space(40);
        Run(ShowLastPlayed());
    }

    IEnumerator ShowLastPlayed()
    {
        yield return null; // the layout is done by the next frame
        if (lastPlayed.Exists()) road.FindAbove<ScrollView>()!.Reveal(lastPlayed);
    }

    void Add(Node parent, ChallengeStop stop, ChallengeStop? before, float width)
    {
        var closedBy = before is { IsPassed: false } && !stop.IsPassed ? before : null;
        var card = parent.Plate(stop.id, closedBy is null ? "panel" : "cell-locked").Row(padding: new(10, 12, 16, 12));
        foreach (var goal in stop.challengeAchievements) AddGoal(card, goal, closedBy);

        var next = stop.nextChallenges;
        if (next.Count == 0) return;
        var branchWidth = (width - ColumnGap * (next.Count - 1)) / next.Count;
        RoadPath.Add(parent, width, branchWidth, next.Count);
        var branches = parent.Box("branches").Column(cells: next.Count, cellGap: ColumnGap);
        var gate = stop.IsPassed || stop.HasSongs ? stop : before;
        foreach (var one in next) Add(branches.Box("branch").Column(), one, gate, branchWidth);
    }

    void AddGoal(Node card, ChallengeAchievement goal, ChallengeStop? closedBy)
    {
        var isLocked = closedBy is not null;
        // The padding leaves room for the frame of the keyboard focus
        var cell = card.Box(goal.id).Flex().Column(gap: 12, padding: new(20, 12, 20, 12));
        var singer = cell.Box("row").Row(align: 0.5f).Box("singer").Sized(PortraitSize, PortraitSize);
        var portrait = Portrait.Add(singer, PortraitSize);
        portrait.Show(goal.Song?.opCharacterIcon ?? "");
        if (isLocked)
        {
            portrait.Node.Add(new Fader { Color = Color.White.Fade(LockedAlpha) });
            AddMark("lock", Theme.Mist, Theme.Ink);
        }
        else if (goal.IsPassed) AddMark(goal.IsPassedByAd ? "advert" : "check", Theme.Leaf, Theme.Cream);
        else AddMark("play", Theme.Brass, Theme.Ink);
        cell.TextBlock("title", goal.Title, 38, isLocked ? Theme.Mist : Theme.Ink, Align.Center, Theme.Title);
        if (goal == ChallengeRoadMap.Instance.Playing) lastPlayed = cell;
        cell.Add(new Button { Click = () => detail.Show(goal, closedBy) });
        cell.Add<ButtonSound>();

        void AddMark(string icon, Color ground, Color color) => singer.Mark(icon, 84, ground, color).BottomRight(-40, -14);
    }
}
