using System.Net;

namespace Tarnvik.Server;

/// <summary>Thrown to refuse a request. The status must be an error code, because the game treats any other response as a success.</summary>
public sealed class RequestRefusedException(HttpStatusCode status, string reason) : Exception(reason)
{
    public HttpStatusCode Status => status;
}
