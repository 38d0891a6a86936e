using Hitline.Engine;
using Hitline.Rules.Config;

namespace Hitline.Game.UI;

/// <summary>Shows its object while a setting is above 0, also when the settings change later.</summary>
public sealed class ObjectEnableController : Component
{
    /// <summary>The setting.</summary>
    public RemoteFeature name;

    /// <summary>Its value where the settings say nothing.</summary>
    public int DEFAULT = 1;

    /// <summary>A number of <see cref="GameConfig"/> that replaces the default.</summary>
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
