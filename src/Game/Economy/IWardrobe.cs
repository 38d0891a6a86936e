namespace Hitline.Game.Economy;

/// <summary>Where players choose how a run looks and sounds, as screens below it know it.</summary>
public interface IWardrobe
{
    /// <summary>What stands on the buttons that lead there, and what they do.</summary>
    IEnumerable<(string Caption, string Icon, Action Open)> Ways { get; }
}
