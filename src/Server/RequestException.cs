using System.Net;

namespace Tarnvik.Server;

/// <summary>The game takes every answer with a good status for a success, so a refusal needs a bad one.</summary>
public sealed class RequestException(HttpStatusCode status, string why) : Exception(why)
{
    public HttpStatusCode Status => status;
}
