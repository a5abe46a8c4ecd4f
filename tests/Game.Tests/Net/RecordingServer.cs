using System.Collections.Concurrent;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

/// <summary>A local server that records all requests. Games connect to it over HTTP, as they do to a real server.</summary>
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
