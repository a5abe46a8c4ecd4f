using System.Net;

namespace Tarnvik.Server;

/// <summary>Refuses a request. The status must be an error: the game takes any other answer for a success.</summary>
public sealed class RequestRefusedException(HttpStatusCode status, string reason) : Exception(reason)
{
    public HttpStatusCode Status => status;
}
