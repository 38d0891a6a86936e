using Hitline.Engine;
using Hitline.Rules.Config;

namespace Hitline.Game.UI;

/// <summary>Shows its node while a setting is above 0. Follows later changes of the settings.</summary>
public sealed class ObjectEnableController : Component
{
    /// <summary>The setting to check.</summary>
    public RemoteFeature name;

    /// <summary>Value to assume if the setting is missing.</summary>
    public int DEFAULT = 1;

    /// <summary>Name of a number in <see cref="GameConfig"/> that replaces the default; empty for none.</summary>
    public string defaultVariableName = "";

    public void Refresh() => Node.Active = RemoteConfig.GetRemoteInt(TextUtils.GetEnumDescription(name), DEFAULT) > 0;

    protected override void OnStart()
    {
        if (GameConfig.TryGetInt(defaultVariableName, out var value)) DEFAULT = value;
        RemoteConfig.onRemoteConfigLoad += Refresh;
        Refresh();
    }

    protected override void OnDestroy() => RemoteConfig.onRemoteConfigLoad -= Refresh;
}
