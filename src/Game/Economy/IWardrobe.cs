namespace Hitline.Game.Economy;

/// <summary>Gives other screens access to the wardrobe, in which players choose how a run looks and sounds.</summary>
public interface IWardrobe
{
    /// <summary>Captions, icons and actions of the buttons that open the pages of the wardrobe.</summary>
    IEnumerable<(string Caption, string Icon, Action Open)> Shortcuts { get; }
}
