using System.Collections.Concurrent;

namespace Hitline.Server;

public enum Fault
{
    /// <summary>Responds after two seconds.</summary>
    Slow,
    /// <summary>Sends the response at 6 KB per second.</summary>
    Thin,
    /// <summary>Accepts the request but never responds.</summary>
    Silent,
    /// <summary>Sends a single byte every 50 ms, without end.</summary>
    Dripping,
    /// <summary>Sends data as fast as possible, without end.</summary>
    Endless,
    /// <summary>Closes the connection in the middle of the response.</summary>
    Half,
    /// <summary>Closes the connection without a response.</summary>
    Gone,
    /// <summary>Responds with status 500.</summary>
    Broken,
    /// <summary>Sends a web page, as public networks do that ask for a login.</summary>
    Wrong,
    Empty,
    /// <summary>Redirects to another host, which would respond.</summary>
    Elsewhere,
    /// <summary>Redirects to a file on the player's computer.</summary>
    Inside,
    /// <summary>Redirects to the same address.</summary>
    Circle,
}

/// <summary>The faults that the server simulates, by path.</summary>
public sealed class Faults
{
    const string Page = "<html><body>Please log in.</body></html>";

    readonly ConcurrentDictionary<string, Fault> all = [];

    /// <param name="path">The path; everything below it is affected, too.</param>
    public void Set(string path, Fault fault) => all[path] = fault;

    public void Clear() => all.Clear();

    internal void Map(WebApplication server)
    {
        server.MapGet("/control/faults", () => all.Select(fault => $"{fault.Key} {fault.Value}"));
        server.MapPut("/control/faults", (string path, string fault) =>
        {
            if (!Enum.TryParse<Fault>(fault, ignoreCase: true, out var known))
                return Results.BadRequest($"Use one of: {string.Join(", ", Enum.GetNames<Fault>())}");
            Set(path, known);
            return Results.Ok();
        });
        server.MapDelete("/control/faults", Clear);
    }

    internal async Task Apply(HttpContext context, RequestDelegate next)
    {
        var path = context.Request.Path;
        var response = context.Response;
        var aborted = context.RequestAborted;
        var set = all.Where(fault => path.StartsWithSegments(fault.Key)).ToList();
        if (set.Count == 0)
        {
            await next(context);
            return;
        }
        try
        {
            switch (set[0].Value)
            {
                case Fault.Slow:
                    await Task.Delay(2000, aborted);
                    await next(context);
                    break;
                case Fault.Thin: await SendSlowly(context, next, bytesAtOnce: 600, pause: 100, aborted); break;
                case Fault.Silent: await Task.Delay(Timeout.Infinite, aborted); break;
                case Fault.Dripping: await Send(response, 1, pause: 50, aborted); break;
                case Fault.Endless: await Send(response, 1 << 16, pause: 0, aborted); break;
                case Fault.Half:
                    response.ContentLength = 2 * Page.Length;
                    await response.WriteAsync(Page, aborted);
                    await response.Body.FlushAsync(aborted);
                    context.Abort();
                    break;
                case Fault.Gone: context.Abort(); break;
                case Fault.Broken:
                    response.StatusCode = 500;
                    await response.WriteAsync(Page, aborted);
                    break;
                case Fault.Wrong: await response.WriteAsync(Page, aborted); break;
                case Fault.Empty: break;
                case Fault.Elsewhere: response.Redirect($"http://127.0.0.1.localhost:{context.Connection.LocalPort}/ping"); break;
                case Fault.Inside: response.Redirect("file:///etc/hostname"); break;
                case Fault.Circle: response.Redirect(path); break;
            }
        }
        catch (OperationCanceledException)
        {
            // The game has stopped waiting
        }
    }

    static async Task SendSlowly(HttpContext context, RequestDelegate next, int bytesAtOnce, int pause, CancellationToken aborted)
    {
        var line = context.Response.Body;
        using var whole = new MemoryStream();
        context.Response.Body = whole;
        await next(context);
        context.Response.Body = line;
        foreach (var part in whole.ToArray().Chunk(bytesAtOnce))
        {
            await line.WriteAsync(part, aborted);
            await line.FlushAsync(aborted);
            await Task.Delay(pause, aborted);
        }
    }

    static async Task Send(HttpResponse response, int bytes, int pause, CancellationToken aborted)
    {
        var some = new byte[bytes];
        while (true)
        {
            await response.Body.WriteAsync(some, aborted);
            await response.Body.FlushAsync(aborted);
            if (pause > 0) await Task.Delay(pause, aborted);
        }
    }
}
