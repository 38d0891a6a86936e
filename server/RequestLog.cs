using System.Text;

namespace Hitline.Server;

/// <summary>
/// Logs the game's requests, and sends the answers that were set through /told/answers in place of the usual ones.
/// </summary>
sealed class RequestLog
{
    readonly Database data;

    public RequestLog(Database data)
    {
        this.data = data;
        data.Run("create table if not exists requests (time text, method text, address text, body text)");
        data.Run("create table if not exists answers (path text primary key, status int, body text)");
    }

    public void Map(WebApplication server)
    {
        server.MapGet("/told/requests", () => data.Find<Request>("select * from requests order by rowid desc limit 100"));
        server.MapPut("/told/answers", async (string path, int? status, HttpRequest request) =>
            SetAnswer(path, await ReadBody(request), status ?? 200));
        server.MapDelete("/told/answers", () => data.Run("delete from answers"));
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

    public async Task SendPresetAnswer(HttpContext context, RequestDelegate next)
    {
        var path = context.Request.Path.Value;
        if (data.Find<Answer>("select * from answers where path = @path", new { path }) is not [var answer])
        {
            await next(context);
            return;
        }
        context.Response.StatusCode = (int)answer.Status;
        await context.Response.WriteAsync(answer.Body);
    }

    void SetAnswer(string path, string body, int status) =>
        data.Run("insert or replace into answers values (@path, @status, @body)", new { path, status, body });

    static bool IsControlRequest(HttpContext context) => context.Request.Path.StartsWithSegments("/told");

    static Task<string> ReadBody(HttpRequest request) =>
        new StreamReader(request.Body, Encoding.UTF8, leaveOpen: true).ReadToEndAsync();

    sealed record Answer(string Path, long Status, string Body);
}

/// <summary>One logged request of the game.</summary>
public sealed record Request(string Time, string Method, string Address, string Body);
