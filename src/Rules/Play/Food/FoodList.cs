using System.Numerics;
using Hitline.Base;

namespace Hitline.Rules.Play;

/// <summary>A dish of the food cart.</summary>
public sealed class FoodRecord
{
    public string name = "", text = "";

    /// <summary>Name of a sprite in art/food.</summary>
    public string drawing = "";

    /// <summary>The dish is served by opponents of about this colour.</summary>
    public Color color;
}

public sealed class FoodList
{
    public const string File = "food.json";

    public List<FoodRecord> list = [];

    public static FoodList Load() => ContentFile.Read<FoodList>(File) ?? new();

    /// <summary>Returns the dish nearest to an opponent's colour; a random one if the opponent has no colour.</summary>
    /// <param name="stageDish">Drawing of the stage's own dish, which is served if it exists.</param>
    public FoodRecord GetFood(Color? opponent, Dice dice, string stageDish = "")
    {
        if (list.Find(food => food.drawing == stageDish) is { } dishOfStage) return dishOfStage;
        if (opponent is not { } color) return dice.Pick(list);
        return list.MinBy(food => Vector3.Distance(ToVector(food.color), ToVector(color)))!;
    }

    static Vector3 ToVector(Color color) => new(color.R, color.G, color.B);
}
