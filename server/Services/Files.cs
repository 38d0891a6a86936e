using System.Text.Json.Nodes;
using Microsoft.Extensions.FileProviders;

namespace Hitline.Server.Services;

/// <summary>Serves the files in the data folder's subfolder "files".</summary>
sealed class Files : IService
{
    public void Map(WebApplication server, Database data)
    {
        var files = new PhysicalFileProvider(Directory.CreateDirectory(data.PathOf("files")).FullName);
        server.UseStaticFiles(new StaticFileOptions
        {
            FileProvider = files,
            RequestPath = "/files",
            ServeUnknownFileTypes = true,
        });
    }

    public IEnumerable<(string, JsonNode)> Settings(string address) => [];
}
