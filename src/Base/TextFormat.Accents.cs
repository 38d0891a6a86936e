using System.Collections.Frozen;

namespace Hitline.Base;

public static partial class TextFormat
{
    // Each group begins with its base letter.
    static readonly string[] vietnamese =
    [
        "aáàảãạâấầẩẫậăắằẳẵặ", "dđ", "eéèẻẽẹêếềểễệ", "iíìỉĩị", "oóòỏõọôốồổỗộơớờởỡợ", "uúùủũụưứừửữự", "yýỳỷỹỵ",
    ];

    static readonly FrozenDictionary<char, char> baseLetters = vietnamese
        .Concat(vietnamese.Select(group => group.ToUpperInvariant()))
        .SelectMany(group => group.Skip(1).Select(letter => KeyValuePair.Create(letter, group[0])))
        .ToFrozenDictionary();

    /// <summary>Replaces accented Vietnamese letters with their base letters, for searches. Other letters stay.</summary>
    public static string FoldVietnameseAccents(string text) =>
        string.Create(text.Length, text, static (folded, text) =>
        {
            for (var index = 0; index < text.Length; index++)
                folded[index] = baseLetters.GetValueOrDefault(text[index], text[index]);
        });
}
