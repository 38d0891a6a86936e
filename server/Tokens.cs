namespace Hitline.Server;

public static class Tokens
{
    /// <summary>Rejects requests that lack the service's token.</summary>
    public static RouteGroupBuilder RequireToken(this RouteGroupBuilder addresses, string token) =>
        addresses.AddEndpointFilter(async (context, next) =>
        {
            if (context.HttpContext.Request.Headers["cloudToken"] == token) return await next(context);
            return Results.Json(new { success = false }, statusCode: 401);
        });
}
