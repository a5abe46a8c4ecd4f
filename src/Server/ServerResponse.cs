using System.Net;
using System.Text;

namespace Tarnvik.Server;

public sealed record ServerResponse(string Text = "", HttpStatusCode Status = HttpStatusCode.OK)
{
    /// <summary>The time to wait before the response is sent. If the server runs inside the game, the game's clock measures it.</summary>
    public TimeSpan Delay { get; init; }

    public bool DropsConnection { get; init; }

    /// <summary>If set, sent instead of <see cref="Text"/>.</summary>
    public byte[]? BinaryBody { get; init; }

    internal byte[] Body => BinaryBody ?? Encoding.UTF8.GetBytes(Text);
}
