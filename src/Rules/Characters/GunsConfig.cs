using Hitline.Base;
using Hitline.Rules.Config;
using Hitline.Rules.Storage;

namespace Hitline.Rules.Characters;

/// <summary>A gun of the shooting mode. Guns differ only in how a shot looks and sounds.</summary>
public sealed class GunRecord
{
    /// <summary>Saved when the gun is chosen, so it must never change.</summary>
    public string gunID = "";
    public string name = "", text = "";

    /// <summary>Sprites of art/shooting: the gun, pointing up, and its projectile.</summary>
    public string drawing = "", shot = "";

    /// <summary>File in the folder Audio.</summary>
    public string sound = "";

    /// <summary>Number of projectiles that fly side by side.</summary>
    public int shots = 1;

    /// <summary>How far a projectile swings to the side on its way, in world units.</summary>
    public float arc;
}

/// <summary>All guns, in the order in which players see them.</summary>
public sealed class GunsConfig
{
    public const string File = "guns.json";

    public List<GunRecord> listGuns = [];

    public static GunsConfig Load() => ContentFile.Read<GunsConfig>(File) ?? new();

    /// <summary>The chosen gun, or the default one if there is no such gun.</summary>
    public GunRecord? Current => Find(PlayerDataStore.currentGunId) ?? Find(GameConfig.DEFAULT_GUN_ID);

    GunRecord? Find(string id) => listGuns.Find(gun => gun.gunID == id);
}
