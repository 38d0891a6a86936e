namespace Hitline.Server;

public static class Tokens
{
    /// <summary>Turns away whoever doesn't know the service's token.</summary>
    public static RouteGroupBuilder RequireToken(this RouteGroupBuilder addresses, string token) =>
        addresses.AddEndpointFilter(async (context, next) =>
            context.HttpContext.Request.Headers["cloudToken"] == token ? await next(context) : Results.Json(new { success = false }, statusCode: 401));
}
