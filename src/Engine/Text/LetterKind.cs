using System.Text;

namespace Hitline.Engine;

/// <summary>How a letter behaves where lines are broken.</summary>
enum LetterKind { Letter, Blank, LineFeed, Ideograph, Opening, Closing, Katakana, KatakanaMark }

static class LetterKinds
{
    public static LetterKind Of(Rune letter) => letter.Value switch
    {
        '\n' => LetterKind.LineFeed,
        ' ' or '\t' or 0x3000 => LetterKind.Blank,
        '「' or '『' or '（' or '【' or '《' or '〈' => LetterKind.Opening,
        '、' or '。' or '，' or '．' or '！' or '？' or '：' or '；' or '」' or '』' or '）' or '】' or '》' or '〉' or '…'
            or 'っ' or 'ゃ' or 'ゅ' or 'ょ' or '・' => LetterKind.Closing,
        'ー' or 'ッ' or 'ャ' or 'ュ' or 'ョ' or 'ァ' or 'ィ' or 'ゥ' or 'ェ' or 'ォ' => LetterKind.KatakanaMark,
        >= 'ァ' and <= 'ヺ' => LetterKind.Katakana,
        >= 0x2E80 and <= 0x9FFF or >= 0xF900 and <= 0xFAFF or >= 0x20000 and <= 0x3FFFF => LetterKind.Ideograph,
        _ => LetterKind.Letter,
    };

    /// <summary>
    /// Whether a line may be broken between two letters. Most languages, including Korean, break only after spaces. Chinese
    /// and Japanese break between any two letters, except at punctuation and within Katakana words.
    /// </summary>
    public static bool CanBreakBetween(LetterKind left, LetterKind right) => (left, right) switch
    {
        (_, LetterKind.Blank or LetterKind.Closing or LetterKind.KatakanaMark) or (LetterKind.Opening, _) => false,
        (LetterKind.Katakana or LetterKind.KatakanaMark, LetterKind.Katakana) => false,
        (LetterKind.Blank, _) => true,
        (LetterKind.Ideograph or LetterKind.Closing or LetterKind.Katakana or LetterKind.KatakanaMark, _)
            or (_, LetterKind.Ideograph or LetterKind.Opening or LetterKind.Katakana) => true,
        _ => false,
    };
}
