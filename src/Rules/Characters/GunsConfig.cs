using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Characters;

/// <summary>A gun of the shooting mode: how a shot looks and sounds. What it hits is the same with all of them.</summary>
public sealed class GunRecord
{
    /// <summary>Stored when it is chosen, so it never changes.</summary>
    public string gunID = "";
    public string name = "", text = "";

    /// <summary>Sprites of art/shooting: the gun, upright, and what it shoots.</summary>
    public string drawing = "", shot = "";

    /// <summary>In the folder Audio.</summary>
    public string sound = "";

    /// <summary>So many fly at once, side by side.</summary>
    public int shots = 1;

    /// <summary>How far a shot swings to the side on its way, in world units.</summary>
    public float arc;
}

/// <summary>All guns, in the order in which players see them.</summary>
public sealed class GunsConfig
{
    public const string File = "guns.json";

    public List<GunRecord> listGuns = [];

    public static GunsConfig Load() => ContentFile.Read<GunsConfig>(File) ?? new();

    /// <summary>The chosen one, or the usual one when there is no such gun.</summary>
    public GunRecord? Current => Find(PlayerDataStore.currentGunId) ?? Find(GameConfig.DEFAULT_GUN_ID);

    GunRecord? Find(string id) => listGuns.Find(gun => gun.gunID == id);
}
