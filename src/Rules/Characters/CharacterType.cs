namespace Hitline.Rules.Characters;

/// <summary>A character's role on the stage, or the side on which it stands.</summary>
public enum CharacterType { Player = 0, Opponent = 1, Companion = 2 }
