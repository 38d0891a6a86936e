using System.Numerics;
using Hitline.Base;

namespace Hitline.Rules.Play;

/// <summary>A dish of the food cart.</summary>
public sealed class FoodRecord
{
    public string name = "", text = "";

    /// <summary>A sprite of art/food.</summary>
    public string drawing = "";

    /// <summary>It is served by opponents of this colour.</summary>
    public Color color;
}

/// <summary>All dishes.</summary>
public sealed class FoodList
{
    public const string File = "food.json";

    public List<FoodRecord> list = [];

    public static FoodList Load() => ContentFile.Read<FoodList>(File) ?? new();

    /// <summary>What an opponent serves: the dish nearest to its colour, or any if it has none.</summary>
    /// <param name="own">The drawing of the stage's own dish, if it has one.</param>
    public FoodRecord GetFood(Color? opponent, Dice dice, string own = "") => list.Find(food => food.drawing == own)
        ?? (opponent is { } color ? list.MinBy(food => Vector3.Distance(Place(food.color), Place(color)))! : dice.Pick(list));

    static Vector3 Place(Color color) => new(color.R, color.G, color.B);
}
