using System.Net;
using System.Text;

namespace Tarnvik.Server;

/// <summary>What the server says.</summary>
public sealed record Reply(string Text = "", HttpStatusCode Status = HttpStatusCode.OK)
{
    /// <summary>It comes so much later: in real time over HTTP, in the world's time inside a game.</summary>
    public TimeSpan Delay { get; init; }

    /// <summary>The line is cut instead of an answer.</summary>
    public bool DropsConnection { get; init; }

    /// <summary>Sent in place of the text.</summary>
    public byte[]? Bytes { get; init; }

    internal byte[] Body => Bytes ?? Encoding.UTF8.GetBytes(Text);
}
