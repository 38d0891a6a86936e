using Hitline.Engine;
using Hitline.Rules.Characters;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.Wardrobe;

/// <summary>A page of the wardrobe with items of one type, one of which is in use.</summary>
/// <param name="Kind">All items of the type, and which of them the player has.</param>
/// <param name="Show">Shows an item at the show point.</param>
sealed record WardrobePage(string Caption, string Icon, CharacterResourceCollection Kind, Action<Node, CharacterResource> Show)
{
    const string CharacterOfEvent = "This character is received from event only!", Once = "For your next song only.";

    /// <summary>Hint for items that can only be won in events.</summary>
    public string EventOnlyText { get; init; } = "This item is received from event only!";

    /// <summary>Hint for unlocked items.</summary>
    public string Hint { get; init; } = "";

    /// <summary>Returns the picture for the cell of an item.</summary>
    public Func<CharacterResource, string> IconOf { get; init; } = item => item.iconSprite;

    /// <summary>Returns the song whose music an item stands for; null if the items aren't songs.</summary>
    public Func<CharacterResource, Song?>? SongOf { get; init; }

    /// <summary>Whether the cells of locked items show silhouettes.</summary>
    public bool HidesLocked { get; init; }

    /// <summary>Whether only the tab leads to this page, not the buttons on other screens.</summary>
    public bool IsTabOnly { get; init; }

    /// <summary>Whether the player can colour each lane.</summary>
    public bool HasColors { get; init; }

    /// <summary>The pages that the settings allow.</summary>
    public static List<WardrobePage> All
    {
        get
        {
            var cast = SelectedCharacterResource.Instance;
            var looks = SelectedCosmetics.Instance;
            List<(int IsEnabled, WardrobePage Page)> pages =
            [
                (1, new("Singer", "player", cast.players, WardrobePreview.Singer)
                {
                    EventOnlyText = CharacterOfEvent, HidesLocked = true,
                }),
                (1, new("Companion", "companion", cast.companions, WardrobePreview.Singer)
                {
                    EventOnlyText = CharacterOfEvent, HidesLocked = true, IsTabOnly = true,
                }),
                (1, new("Opponent", "opponent", cast.opponents, WardrobePreview.Opponent)
                {
                    EventOnlyText = CharacterOfEvent, HidesLocked = true, IsTabOnly = true, Hint = Once,
                }),
                (1, Sample("Notes", "notes", looks.notes) with
                {
                    EventOnlyText = "This note theme is received from event only!", HasColors = true,
                }),
                (BorrowedSongs.HasStages ? 1 : 0, new("Stages", "stage", BorrowedSongs.Stages, WardrobePreview.Stage)
                {
                    EventOnlyText = "This map is received from event only!",
                    IconOf = song => BorrowedSongs.Stages.IsDefault(song) ? song.iconSprite : WardrobePreview.IconOfStage(song),
                }),
                (BorrowedSongs.HasMusic ? 1 : 0, new("Songs", "song", BorrowedSongs.Music, WardrobePreview.Song)
                {
                    Hint = Once, SongOf = BorrowedSongs.SongOf,
                }),
                (GameConfig.CUSTOM_HEALTH_BAR_ENABLE, Sample("Health bars", "health-bar", looks.healthBars)),
                (GameConfig.CUSTOM_TOUCH_EFFECT_ENABLE, Sample("Touch effects", "touch-effect", looks.touchEffects)),
                (GameConfig.CUSTOM_COMBO_TEXT_ENABLE, Sample("Combo texts", "combo-text", looks.comboTexts)),
                (GameConfig.COUNT_DOWN_START_GAME_ENABLE, Sample("Count-downs", "countdown", looks.countDowns)),
            ];
            return [.. pages.Where(page => page.IsEnabled >= 1).Select(page => page.Page)];

            static WardrobePage Sample(string caption, string icon, CharacterResourceCollection kind) =>
                new(caption, icon, kind, (parent, item) => SampleRun.Build(parent, item, kind));
        }
    }
}
