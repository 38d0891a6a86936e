namespace Hitline.Rules.Play;

/// <summary>How a run ended.</summary>
public enum RunResult { WIN = 0, LOSE = 1, CHALLENGE_BROKEN = 2 }
