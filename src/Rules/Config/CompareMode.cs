namespace Hitline.Rules.Config;

/// <summary>How a played value has to stand to the one that a condition names.</summary>
public enum CompareMode { EQUALS = 0, LESS_THAN = 1, MORE_THAN = 2 }
