using Hitline.Engine;
using Hitline.Rules.Config;
using Hitline.Rules.Songs;

namespace Hitline.Game.UI;

/// <summary>One more condition for an object to be shown.</summary>
public abstract class BaseObjectEnableCondition : Component
{
    public abstract bool IsEnabled();
}

/// <summary>Holds in the listed modes, or in all others.</summary>
public sealed class ObjectEnableByGameModeCondition : BaseObjectEnableCondition
{
    public List<GameMode> gameModes = [];
    public bool notInMode;

    public override bool IsEnabled() => gameModes.Contains(LevelController.ins.gameMode) != notInMode;
}

/// <summary>Shows its object while all conditions hold; decided once, when it starts.</summary>
public sealed class ObjectEnableManager : Component
{
    public List<BaseObjectEnableCondition> objectEnables = [];

    public bool Evaluate() => objectEnables.TrueForAll(condition => condition.IsEnabled());

    protected override void OnStart() => Node.Active = Evaluate();
}

/// <summary>Shows its object while a setting allows it, also when the settings change later.</summary>
public abstract class SwitchedObject : Component
{
    /// <summary>The setting.</summary>
    public RemoteFeature name;

    /// <summary>Its value where the settings say nothing.</summary>
    public int DEFAULT = 1;

    /// <summary>A number of <see cref="GameConfig"/> that replaces the default.</summary>
    public string defaultVariableName = "";

    public List<BaseObjectEnableCondition> othersObjectEnableCondition = [];

    public bool Evaluate() => Allows(RemoteConfig.GetRemoteInt(TextUtils.GetEnumDescription(name), DEFAULT))
        && othersObjectEnableCondition.TrueForAll(condition => condition.IsEnabled());

    public void Refresh() => Node.Active = Evaluate();

    protected abstract bool Allows(int value);

    protected override void OnStart()
    {
        if (GameConfig.TryGetInt(defaultVariableName, out var value)) DEFAULT = value;
        RemoteConfig.onRemoteConfigLoad += Refresh;
        Refresh();
    }

    protected override void OnDestroy() => RemoteConfig.onRemoteConfigLoad -= Refresh;
}

/// <summary>Shown while the setting is above 0.</summary>
public sealed class ObjectEnableController : SwitchedObject
{
    protected override bool Allows(int value) => value > 0;
}

/// <summary>Shown while the setting has one of these values.</summary>
public sealed class GroupObjectEnableController : SwitchedObject
{
    public int[] objectEnableConfigValues = [];

    protected override bool Allows(int value) => objectEnableConfigValues.Contains(value);
}
