using System.ComponentModel;

namespace Hitline.Rules.Config;

/// <summary>The mode of a run. The names are part of saved keys and must never change.</summary>
public enum GameMode
{
    [Description("Free Play")] FreePlay = 0,
    [Description("Story")] StoryMode = 1,
    [Description("Event")] EventMode = 2,
    [Description("Challenge")] Challenge = 3,
    [Description("Skyway")] SkywayFreePlay = 4,
    [Description("Shooting")] FreePlayShottingGame = 5,
    [Description("Character Test")] CharacterTest = 6,
    [Description("Note Up")] FreePlayNoteUp = 7,
    [Description("Story Note Up")] StoryModeNoteUp = 8,
    [Description("Two Rumbler")] TwoRumbler = 9,
    [Description("Food")] Food = 10,
    [Description("Character Test")] CharacterTestV2 = 11,
    [Description("Landscape")] FreePlayLandscape = 12,
    [Description("Note Up Landscape")] FreePlayNoteUpLandscape = 13,
    [Description("Practice")] PracticeFreePlay = 14,
}

/// <summary>The names are used in texts as they are, hence the lower case.</summary>
public enum Difficulty { easy = 0, normal = 1, hard = 2, hell = 3 }

public enum NoteDirection { UP_TO_DOWN = 0, DOWN_TO_UP = 1 }
