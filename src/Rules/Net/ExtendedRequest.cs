using System.Text.Json.Serialization;
using Hitline.Base;
using Hitline.Rules.Config;

namespace Hitline.Rules.Net;

/// <summary>What most requests begin with: who asks.</summary>
public abstract class ExtendedRequest
{
    /// <summary>The services know no other system.</summary>
    public const string Os = "android";

    static readonly Saved<string> ownId = new("device_id");

    [JsonInclude] protected readonly string deviceId = DeviceId;
    [JsonInclude] protected readonly string gamePackageId = GameConfig.PACKAGE_ID;
    [JsonInclude] protected readonly string os = Os;

    /// <summary>Who asks, in the address of a request that sends nothing.</summary>
    public static (string Key, string Value)[] Queries => [("os", Os), ("deviceId", DeviceId), ("gamePackageId", GameConfig.PACKAGE_ID)];

    /// <summary>A random text, made when it is first needed. It tells nothing about the computer.</summary>
    public static string DeviceId
    {
        get
        {
            if (!ownId.IsStored) ownId.Value = Guid.NewGuid().ToString();
            return ownId;
        }
    }
}

/// <summary>What comes of something sent. Some services only say when they refuse.</summary>
public sealed class Receipt
{
    public bool? success;
}

/// <summary>What most answers begin with.</summary>
public class GeneralResponse
{
    public bool success;
}
