using System.Net;
using System.Text;

namespace Tarnvik.Server;

public sealed record ServerResponse(string Text = "", HttpStatusCode Status = HttpStatusCode.OK)
{
    /// <summary>The time to wait before the response is sent. This is game time if the game runs in the same process, otherwise real time.</summary>
    public TimeSpan Delay { get; init; }

    public bool DropsConnection { get; init; }

    /// <summary>If set, sent instead of <see cref="Text"/>.</summary>
    public byte[]? BinaryBody { get; init; }

    internal byte[] Body => BinaryBody ?? Encoding.UTF8.GetBytes(Text);
}
