using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Hitline.Server;

/// <summary>A local replacement for all online services of the game. Only this computer can reach it.</summary>
public sealed class MockServer : IAsyncDisposable
{
    readonly WebApplication server;

    MockServer(WebApplication server, Database data) => (this.server, Data) = (server, data);

    public Database Data { get; }

    /// <summary>The faults that the server simulates.</summary>
    public Faults Faults { get; } = new();

    public string Address => server.Urls.First(url => url.StartsWith("http:", StringComparison.Ordinal));

    /// <summary>The HTTPS address, with a self-signed certificate that nobody trusts.</summary>
    public string UntrustedAddress => server.Urls.First(url => url.StartsWith("https:", StringComparison.Ordinal));

    /// <param name="port">0 picks any free port.</param>
    /// <param name="more">Additional services.</param>
    public static async Task<MockServer> Start(string folder, int port = 0, params IService[] more)
    {
        Directory.CreateDirectory(folder);
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.ConfigureKestrel(options =>
        {
            options.Listen(IPAddress.Loopback, port);
            options.Listen(IPAddress.Loopback, 0, secure => secure.UseHttps(CreateSelfSignedCertificate()));
        });
        var mockServer = new MockServer(builder.Build(), new(folder));
        var (server, data) = (mockServer.server, mockServer.Data);
        var requestLog = new RequestLog(data);
        server.Use(requestLog.LogRequest);
        server.Use(mockServer.Faults.Apply);
        server.Use(requestLog.SendPresetResponse);
        server.UseRouting();
        mockServer.Faults.Map(server);
        requestLog.Map(server);
        var services = IService.All().Concat(more).ToList();
        foreach (var service in services) service.Map(server, data);
        await server.StartAsync();
        mockServer.WriteSettings(services);
        return mockServer;
    }

    public Task WaitForEnd() => server.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        await server.DisposeAsync();
        Data.Dispose();
    }

    /// <summary>Writes settings.json for the game: the shipped settings, with the online services switched on.</summary>
    void WriteSettings(List<IService> services)
    {
        var settings = JsonNode.Parse(File.ReadAllText(Path.Combine(ContentFolder(), "settings.json")))!;
        settings["ISCLLAPI"] = 1;
        settings["SERVER_URL"] = Address;
        settings["PACKAGE_ID"] = "hitline";
        foreach (var (key, value) in services.SelectMany(service => service.Settings(Address))) settings[key] = value;
        var text = settings.ToJsonString(new JsonSerializerOptions { WriteIndented = true });
        File.WriteAllText(Data.PathOf("settings.json"), text);
    }

    static string ContentFolder()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        {
            var content = Path.Combine(folder, "content");
            if (File.Exists(Path.Combine(content, "settings.json"))) return content;
        }
        throw new DirectoryNotFoundException(
            "The content folder wasn't found; run the server from the folder of the game's sources.");
    }

    static X509Certificate2 CreateSelfSignedCertificate()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var certificate = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256)
            .CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        return X509CertificateLoader.LoadPkcs12(certificate.Export(X509ContentType.Pfx), null); // Windows needs a stored key
    }
}
