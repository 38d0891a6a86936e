using System.Text;

namespace Hitline.Server;

/// <summary>Logs the game's requests, and sends the responses that were set through /control/responses, if any.</summary>
sealed class RequestLog
{
    readonly Database data;

    public RequestLog(Database data)
    {
        this.data = data;
        data.Run("create table if not exists requests (time text, method text, address text, body text)");
        data.Run("create table if not exists responses (path text primary key, status int, body text)");
    }

    public void Map(WebApplication server)
    {
        server.MapGet("/control/requests", () => data.Find<Request>("select * from requests order by rowid desc limit 100"));
        server.MapPut("/control/responses", async (string path, int? status, HttpRequest request) =>
            SetResponse(path, await ReadBody(request), status ?? 200));
        server.MapDelete("/control/responses", () => data.Run("delete from responses"));
    }

    public async Task LogRequest(HttpContext context, RequestDelegate next)
    {
        var request = context.Request;
        request.EnableBuffering();
        var body = await ReadBody(request);
        request.Body.Position = 0;
        if (!IsControlRequest(context))
        {
            var address = request.Path + request.QueryString;
            data.Run("insert into requests values (datetime(), @Method, @address, @body)", new { request.Method, address, body });
        }
        await next(context);
    }

    public async Task SendPresetResponse(HttpContext context, RequestDelegate next)
    {
        var path = context.Request.Path.Value;
        if (data.Find<PresetResponse>("select * from responses where path = @path", new { path }) is not [var response])
        {
            await next(context);
            return;
        }
        context.Response.StatusCode = (int)response.Status;
        await context.Response.WriteAsync(response.Body);
    }

    void SetResponse(string path, string body, int status) =>
        data.Run("insert or replace into responses values (@path, @status, @body)", new { path, status, body });

    static bool IsControlRequest(HttpContext context) => context.Request.Path.StartsWithSegments("/control");

    static Task<string> ReadBody(HttpRequest request) =>
        new StreamReader(request.Body, Encoding.UTF8, leaveOpen: true).ReadToEndAsync();

    sealed record PresetResponse(string Path, long Status, string Body);
}

/// <summary>One logged request of the game.</summary>
public sealed record Request(string Time, string Method, string Address, string Body);
