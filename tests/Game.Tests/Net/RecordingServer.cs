using System.Collections.Concurrent;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

/// <summary>The local server in the place of a real one: reached over HTTP, and noting all that it hears.</summary>
internal sealed class RecordingServer : LocalServer
{
    private readonly ConcurrentQueue<Request> requests = [];

    public RecordingServer(ServerSettings keys) : base(keys)
    {
        AllowsOverrides = true;
        RequestReceived += requests.Enqueue;
        Address = Listen();
    }

    public string Address { get; }

    public Request[] Requests => [.. requests];
}
