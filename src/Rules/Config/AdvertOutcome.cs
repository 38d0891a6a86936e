namespace Hitline.Rules.Config;

/// <summary>What the settings make of the house adverts of a kind, to try out every road.</summary>
public enum AdvertOutcome
{
    /// <summary>Whatever the player does.</summary>
    open,
    earned,
    skipped,
    /// <summary>There never is one.</summary>
    unavailable,
    /// <summary>There is one, but it doesn't appear.</summary>
    fails,
}
