using System.Collections.Concurrent;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Net;

/// <summary>The local server in the place of a real one: reached over HTTP, and noting all that it hears.</summary>
internal sealed class StandInServer : LocalServer
{
    private readonly ConcurrentQueue<Asked> heard = [];

    public StandInServer(ServerSettings keys) : base(keys)
    {
        TakesOrders = true;
        Hears += heard.Enqueue;
        Address = Listen();
    }

    public string Address { get; }

    public Asked[] Heard => [.. heard];
}
