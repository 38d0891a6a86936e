using Hitline.Rules.Video;

namespace Hitline.Rules.Storage;

/// <summary>Which intro videos have been played; each plays once.</summary>
public sealed class GameIntroStore : StorageService
{
    public bool IsIntroPlayed(GameIntroData intro) => GetValue("gameintro-" + intro.url, 0) != 0;

    public void MarkIntroPlayed(GameIntroData intro) => SetValue("gameintro-" + intro.url, 1);
}
