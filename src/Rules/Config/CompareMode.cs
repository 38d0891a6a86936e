namespace Hitline.Rules.Config;

/// <summary>How a value must compare with that of a condition.</summary>
public enum CompareMode { EQUALS = 0, LESS_THAN = 1, MORE_THAN = 2 }
