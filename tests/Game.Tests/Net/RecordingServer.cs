using System.Collections.Concurrent;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

/// <summary>The local server in the place of a real one: reached over HTTP, and noting all that it hears.</summary>
internal sealed class RecordingServer : LocalServer
{
    private readonly ConcurrentQueue<Request> receivedRequests = [];

    public RecordingServer(ServerSettings settings) : base(settings)
    {
        AllowsResponseOverrides = true;
        RequestReceived += receivedRequests.Enqueue;
        ServerUrl = StartHttpServer();
    }

    public string ServerUrl { get; }

    public Request[] ReceivedRequests => [.. receivedRequests];
}
