using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>Base class of most requests, which identifies the player and the game.</summary>
public abstract class ExtendedRequest
{
    /// <summary>The only system that the services know.</summary>
    public const string Os = "android";

    static readonly Saved<string> generatedId = new("device_id");

    [JsonInclude] protected readonly string deviceId = DeviceId;
    [JsonInclude] protected readonly string gamePackageId = GameConfig.PACKAGE_ID;
    [JsonInclude] protected readonly string os = Os;

    /// <summary>Query parameters that identify the player and the game, for requests without a body.</summary>
    public static (string Key, string Value)[] Queries =>
        [("os", Os), ("deviceId", DeviceId), ("gamePackageId", GameConfig.PACKAGE_ID)];

    /// <summary>Random id, created when it is first needed. It contains no information about the computer.</summary>
    public static string DeviceId
    {
        get
        {
            if (!generatedId.IsStored) generatedId.Value = Guid.NewGuid().ToString();
            return generatedId;
        }
    }
}

/// <summary>The result of a post. Some services report only failures.</summary>
public sealed class Receipt
{
    public bool? success;
}

/// <summary>Base class of most responses.</summary>
public class GeneralResponse
{
    public bool success;
}
