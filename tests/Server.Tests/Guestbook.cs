using System.Text.Json.Nodes;
using Hitline.Rules.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Hitline.Server.Tests;

/// <summary>The server's side of a small test service.</summary>
sealed class GuestbookService : IService
{
    public const string Token = "open sesame";

    sealed record Entry(string Name, string Os);

    public void Map(WebApplication server, Database data)
    {
        data.Run("create table if not exists guests (name text, os text)");
        var book = server.MapGroup("/guestbook").RequireToken(Token);
        book.MapGet("/names",
            (string os) => new { names = data.Find<string>("select name from guests where os = @os", new { os }) });
        book.MapPost("/entry", (Entry entry) =>
        {
            if (entry.Name.Length == 0) return Results.Json(new { success = false }, statusCode: 400);
            data.Run("insert into guests values (@Name, @Os)", entry);
            return Results.Json(new { success = true });
        });
    }

    public IEnumerable<(string Key, JsonNode Value)> Settings(string address) => [];
}

/// <summary>The game's side of the test service.</summary>
static class GuestbookClient
{
    static readonly ApiRequestRunner service = new("/guestbook", () => GuestbookService.Token);

    public sealed class EntryRequest : ExtendedRequest
    {
        public string name = "";
    }

    public sealed class NamesResponse
    {
        public List<string> names = [];
    }

    public static void Write(string name, Action<GeneralResponse>? onSuccess, Action? onFailed) =>
        service.Post("/entry", new EntryRequest { name = name }, onSuccess, onFailed);

    public static void Read(string os, Action<NamesResponse>? onSuccess, Action? onFailed) =>
        service.Get("/names", [("os", os)], onSuccess, onFailed);
}
