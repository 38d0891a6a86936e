using System.Globalization;
using Hitline.Engine;
using Hitline.Game.Characters;
using Hitline.Game.UI;
using Hitline.Rules.Economy;

namespace Hitline.Game.Economy;

/// <summary>Builds the display of rewards, which is the same on all screens.</summary>
static class RewardLook
{
    /// <summary>Adds the icon of a reward, given as the name of a glyph or as a picture "PAGE/SPRITE".</summary>
    public static Image RewardIcon(this Node parent, float size, string icon = "")
    {
        var image = parent.Box("reward").Sized(size, size).Add(new Image { KeepRatio = true });
        if (icon.Length > 0) image.ShowReward(icon);
        return image;
    }

    public static void ShowReward(this Image image, string icon)
    {
        var isPicture = icon.Contains('/');
        image.Sprite = isPicture ? Portrait.HeadOf(icon) : Theme.Picture($"icon-{icon}");
        image.Color = isPicture || icon == "coin" ? Base.Color.White : Theme.Ink;
    }

    /// <summary>Adds the text of a reward: an amount for coins and tickets, otherwise a description.</summary>
    public static void RewardText(this Node parent, RewardData reward, float size, Align align = Align.Center)
    {
        if (reward.rewardType is RewardType.GET_COIN or RewardType.GET_ITEM)
        {
            var amount = parent.Text("amount", 46, align: align, font: Theme.Title);
            amount.Text = string.Create(CultureInfo.InvariantCulture, $"x{reward.num}");
        }
        else parent.Paragraph(reward.OfferText, size, align: align);
    }
}
