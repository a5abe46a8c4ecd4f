using System.Net;
using System.Text;

namespace Tarnvik.Server;

public sealed record ServerResponse(string Text = "", HttpStatusCode Status = HttpStatusCode.OK)
{
    /// <summary>The time to wait before the response is sent. It is measured by the game's clock if the server runs in the same process as the game.</summary>
    public TimeSpan Delay { get; init; }

    public bool DropsConnection { get; init; }

    public byte[]? BinaryBody { get; init; }

    internal byte[] Body => BinaryBody ?? Encoding.UTF8.GetBytes(Text);
}
