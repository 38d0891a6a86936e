using System.Collections.Concurrent;

namespace Hitline.Server;

public enum Fault
{
    /// <summary>Answers after two seconds.</summary>
    Slow,
    /// <summary>Answers over a line that carries 6 KB a second.</summary>
    Thin,
    /// <summary>Takes the request and never says a word.</summary>
    Silent,
    /// <summary>Sends a byte now and then, without end.</summary>
    Dripping,
    /// <summary>Sends as much as it can, without end.</summary>
    Endless,
    /// <summary>Breaks off in the middle of its answer.</summary>
    Half,
    /// <summary>Hangs up.</summary>
    Gone,
    /// <summary>Has an error of its own.</summary>
    Broken,
    /// <summary>Sends a web page, like a network that wants a login.</summary>
    Wrong,
    Empty,
    /// <summary>Leads to another host, which would answer.</summary>
    Elsewhere,
    /// <summary>Leads to a file of the player.</summary>
    Inside,
    /// <summary>Leads to itself.</summary>
    Circle,
}

/// <summary>What the server does wrong at which addresses.</summary>
public sealed class Faults
{
    const string Page = "<html><body>Please log in.</body></html>";

    readonly ConcurrentDictionary<string, Fault> all = [];

    /// <param name="path">Everything below it is meant as well.</param>
    public void Set(string path, Fault fault) => all[path] = fault;

    public void Clear() => all.Clear();

    internal void Map(WebApplication server)
    {
        server.MapGet("/told/faults", () => all.Select(fault => $"{fault.Key} {fault.Value}"));
        server.MapPut("/told/faults", (string path, string fault) =>
        {
            if (!Enum.TryParse<Fault>(fault, ignoreCase: true, out var known)) return Results.BadRequest($"Only {string.Join(", ", Enum.GetNames<Fault>())}");
            Set(path, known);
            return Results.Ok();
        });
        server.MapDelete("/told/faults", Clear);
    }

    internal async Task Commit(HttpContext context, RequestDelegate next)
    {
        var (path, answer, gone) = (context.Request.Path, context.Response, context.RequestAborted);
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
                    await Task.Delay(2000, gone);
                    await next(context);
                    break;
                case Fault.Thin: await Squeeze(context, next, bytesAtOnce: 600, pause: 100, gone); break;
                case Fault.Silent: await Task.Delay(Timeout.Infinite, gone); break;
                case Fault.Dripping: await Send(answer, 1, pause: 50, gone); break;
                case Fault.Endless: await Send(answer, 1 << 16, pause: 0, gone); break;
                case Fault.Half:
                    answer.ContentLength = 2 * Page.Length;
                    await answer.WriteAsync(Page, gone);
                    await answer.Body.FlushAsync(gone);
                    context.Abort();
                    break;
                case Fault.Gone: context.Abort(); break;
                case Fault.Broken:
                    answer.StatusCode = 500;
                    await answer.WriteAsync(Page, gone);
                    break;
                case Fault.Wrong: await answer.WriteAsync(Page, gone); break;
                case Fault.Empty: break;
                case Fault.Elsewhere: answer.Redirect($"http://127.0.0.1.localhost:{context.Connection.LocalPort}/ping"); break;
                case Fault.Inside: answer.Redirect("file:///etc/hostname"); break;
                case Fault.Circle: answer.Redirect(path); break;
            }
        }
        catch (OperationCanceledException)
        {
            // The game has lost its patience
        }
    }

    static async Task Squeeze(HttpContext context, RequestDelegate next, int bytesAtOnce, int pause, CancellationToken gone)
    {
        var line = context.Response.Body;
        using var whole = new MemoryStream();
        context.Response.Body = whole;
        await next(context);
        context.Response.Body = line;
        foreach (var part in whole.ToArray().Chunk(bytesAtOnce))
        {
            await line.WriteAsync(part, gone);
            await line.FlushAsync(gone);
            await Task.Delay(pause, gone);
        }
    }

    static async Task Send(HttpResponse answer, int bytes, int pause, CancellationToken gone)
    {
        for (var some = new byte[bytes]; ;)
        {
            await answer.Body.WriteAsync(some, gone);
            await answer.Body.FlushAsync(gone);
            if (pause > 0) await Task.Delay(pause, gone);
        }
    }
}
