using System.Text.Json.Nodes;
using Microsoft.Extensions.FileProviders;

namespace Hitline.Server.Services;

/// <summary>Hands out whatever lies in the folder "files" beside the data.</summary>
sealed class Files : IService
{
    public void Map(WebApplication server, Database data)
    {
        var files = new PhysicalFileProvider(Directory.CreateDirectory(data.PathOf("files")).FullName);
        server.UseStaticFiles(new StaticFileOptions { FileProvider = files, RequestPath = "/files", ServeUnknownFileTypes = true });
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) => [];
}
