namespace Hitline.Rules.Config;

/// <summary>Outcome that the settings force on house ads of a kind, for testing.</summary>
public enum AdOutcome
{
    /// <summary>Depends on what the player does.</summary>
    open,
    earned,
    skipped,
    /// <summary>No ad can be loaded.</summary>
    unavailable,
    /// <summary>An ad is loaded, but fails to appear.</summary>
    fails,
}
