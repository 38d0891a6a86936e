using Hitline.Base;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Play;

namespace Hitline.Game.Hud;

/// <summary>
/// A health bar shared by both singers: the player's part grows with health, and the two portraits are where the parts meet. The
/// health itself belongs to the run.
/// </summary>
public class HealthBar : Component
{
    public const float Height = 58;

    /// <summary>Thickness of the frame around the parts, and the height that it leaves them.</summary>
    const float Frame = 10, InnerHeight = Height - 2 * Frame;

    const float MoveSeconds = 0.5f, LosingThreshold = 0.25f, WinningThreshold = 0.75f;
    const float HeadsWidth = 10, IconWidth = 100, IconHeight = 76, IconScale = 1.4f, NumberInset = 30;

    /// <summary>Minimum distance of the portraits from the ends of the bar, in pixels.</summary>
    const float HeadsMargin = 130;

    /// <summary>
    /// Distance from the round ends of the bar, in pixels, within which the border between the parts is hidden, as it would stick
    /// out.
    /// </summary>
    const float Rounding = 19;

    /// <summary>Darkens the opponent's part if both singers have the same colour.</summary>
    static readonly Color twin = Color.Hex("#808080");

    Tween moving;
    Sprite tinted = null!;
    Character? player, opponent;
    Sprite[] myHeads = [], opHeads = [];

    /// <summary>Holds the player's part of the bar.</summary>
    public required Slider iconSlider { get; init; }
    public required Image myIcon { get; init; }
    public required Image opIcon { get; init; }
    public required Image myHealthImage { get; init; }
    public required Image opHealthImage { get; init; }
    public required Label txtHealth { get; init; }

    /// <summary>Whether the number also shows the maximum, for modes in which players begin with little health.</summary>
    public bool ShowsMaximum { get; set; }

    public Health Health { get; private set; } = new();
    public float currentHealth => Health.Current;
    public float MAX_HEALTH => Health.Max;

    /// <summary>Builds a health bar with the pictures of an atlas.</summary>
    public static HealthBar Build(Node parent, string atlas = "run")
    {
        var bar = parent.Box("health").Sized(Kit.PageWidth, Height);
        bar.Add<Image>();
        bar.Add(new Fader { Touchable = false });
        var inside = bar.Box("inside").Stretch(Frame, Frame, Frame, Frame);
        var theirs = inside.Box("opponent").Stretch().Add<Image>();
        var mine = inside.Box("player").Stretch().Add<Image>();
        var border = inside.Box("border");
        border.Add<Image>();
        var heads = inside.Box("heads").Sized(HeadsWidth, InnerHeight).Left(0);
        var head = Icon("player head", x: -68);
        var otherHead = Icon("opponent head", x: 70, isMirrored: true);
        var number = bar.Text("number", 34, font: Theme.Title);
        number.Node.Sized(180, 46);
        var health = bar.Add(new HealthBar
        {
            myHealthImage = mine, opHealthImage = theirs, txtHealth = number,
            myIcon = head, opIcon = otherHead,
            iconSlider = inside.Add(new Slider { Handle = border, Bar = mine, Interactable = false }),
        });
        health.iconSlider.Changed = MoveHeads;
        health.ApplySkin(atlas);
        return health;

        // Moves the portraits to where the parts meet, but not beyond the ends of the bar. The number makes room for them.
        void MoveHeads(float fraction)
        {
            var width = inside.Area!.Width;
            border.Active = fraction * width > Rounding && (1 - fraction) * width > Rounding;
            var middle = Math.Clamp(fraction * width, HeadsMargin, width - HeadsMargin);
            heads.Area!.Position = new(middle - HeadsWidth / 2, 0);
            health.ColourNumber(fraction);
            var isLosing = fraction < LosingThreshold;
            var isMirrored = inside.LocalScale.X < 0;
            var isRight = isLosing != isMirrored;
            if (isRight) number.Node.Right(NumberInset);
            else number.Node.Left(NumberInset);
            number.Align = isRight ? Align.Right : Align.Left;
        }

        // The portraits face each other. A node of its own mirrors each of them, so that the icon inside can pulse.
        Image Icon(string name, float x, bool isMirrored = false)
        {
            var holder = heads.Box(name).Sized(IconWidth, IconHeight).Center(x, 8);
            holder.LocalScale = new(isMirrored ? -IconScale : IconScale, IconScale);
            var head = holder.Box("icon").Stretch();
            head.Add<ImageScaleTick>();
            return head.Add(new Image { KeepRatio = true, Enabled = false });
        }
    }

    /// <summary>Uses the pictures of an atlas.</summary>
    public void ApplySkin(string atlas)
    {
        var pictures = Atlas.Get(atlas);
        var border = iconSlider.Handle!;
        var split = pictures["health-split"];
        Get<Image>()!.Sprite = pictures["health"];
        tinted = pictures["health-fill"];
        myHealthImage.Sprite = pictures["health-player"];
        opHealthImage.Sprite = pictures["health-opponent"];
        border.Sized(split.Size.X, InnerHeight).Get<Image>()!.Sprite = split;
    }

    /// <summary>Puts the player's part on the right.</summary>
    public void Mirror() => iconSlider.Node.LocalScale = new(-1, 1);

    /// <summary>Shows the given health from now on, or an example if there is none.</summary>
    public void Init(Health? health = null)
    {
        Health = health ?? new();
        iconSlider.Value = Fraction;
        UpdateBar();
    }

    public void ShowSingers(Character? player, Character? opponent)
    {
        (this.player, this.opponent) = (player.OrNull(), opponent.OrNull());
        Colour(myHealthImage, this.player);
        Colour(opHealthImage, this.opponent);
        var color = this.player?.Record.healthBarColor;
        if (color is not null && color == this.opponent?.Record.healthBarColor) opHealthImage.Color *= twin;
        ColourNumber(iconSlider.Value);
        ShowIcons();
    }

    /// <summary>Updates the portraits after the width of the bar has changed.</summary>
    public void Refresh() => iconSlider.Changed!(iconSlider.Value);

    /// <summary>Animates the bar to the current health.</summary>
    public void UpdateBar()
    {
        moving.Stop();
        moving = Tweens.Start(iconSlider, Slider.ValueChannel, new(Fraction, 0, 0, 0), MoveSeconds).With(Ease.OutCubic);
        ShowIcons();
        if (ShowsMaximum) txtHealth.SetText($"{(int)Health.Current}/{(int)Health.Max}");
        else txtHealth.SetText($"{(int)Health.Current}");
    }

    float Fraction => Health.Max > 0 ? Health.Current / Health.Max : 0;

    void ShowIcons()
    {
        var (mine, theirs) = Fraction switch
        {
            <= LosingThreshold => (player?.iconDie, opponent?.iconFull),
            >= WinningThreshold => (player?.iconFull, opponent?.iconDie),
            _ => (player?.icon, opponent?.icon),
        };
        if (mine is { Length: > 0 }) myHeads = mine;
        if (theirs is { Length: > 0 }) opHeads = theirs;
        Animate(myIcon, myHeads);
        Animate(opIcon, opHeads);
    }

    protected override void OnFrame()
    {
        Animate(myIcon, myHeads);
        Animate(opIcon, opHeads);
    }

    static void Animate(Image icon, Sprite[] heads)
    {
        icon.Enabled = heads.Length > 0;
        if (icon.Enabled) icon.Sprite = FrameAnimation.CurrentPicture(heads);
    }

    // While the player is losing, the number is on the opponent's part, and only the colour shows whose health it is
    void ColourNumber(float fraction)
    {
        var isLosing = fraction < LosingThreshold;
        txtHealth.Color = isLosing ? myHealthImage.Color : Theme.Ink;
        txtHealth.Outline = isLosing ? 4 : 0;
    }

    void Colour(Image part, Character? singer)
    {
        if (singer?.Record.healthBarColor is not { } color) return;
        part.Sprite = tinted;
        part.Color = color;
    }
}
