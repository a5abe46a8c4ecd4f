using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Something that stands in the chat.</summary>
public abstract record ChatEntry(string Code, string Name)
{
    public bool IsMine => Code == Player.Code;
}

/// <summary>What a member wrote, or the notice that they came or went.</summary>
/// <param name="Time">Seconds on the writer's clock.</param>
public sealed record MsgClass(string Code, string Name, string Text, string Time) : ChatEntry(Code, Name)
{
    /// <summary>Texts that stand for a notice.</summary>
    public const string Joined = "joinQeV_fLage", Left = "leftQeV_fLage", Removed = "shootQeV_fLage";

    private const int NoticeLasts = 21 * 60, MessageLasts = 4 * 24 * 3600;

    /// <summary>What the player has just written, before it was made fit for the way.</summary>
    public string? Typed { get; init; }

    public bool IsNotice => IsMarker(Text);

    /// <summary>Null when the time can't be read.</summary>
    public long? Seconds => long.TryParse(Time, NumberStyles.None, CultureInfo.InvariantCulture, out var seconds) ? seconds : null;

    /// <exception cref="FormatException">It has too few fields.</exception>
    public static MsgClass Of(Record record) => new(record.Text(0), record.Text(1), record.Text(2), record.Text(3));

    /// <summary>A typed text as it is sent: without separators, and never a notice.</summary>
    public static string ForSending(string typed)
    {
        var text = Record.Clean(typed);
        return IsMarker(text.Trim()) ? text.Replace('_', ' ') : text;
    }

    /// <summary>What has no readable time stays.</summary>
    public bool IsShownAt(long now) => !(now - Seconds >= (IsNotice ? NoticeLasts : MessageLasts));

    private static bool IsMarker(string text) => text is Joined or Left or Removed;
}

/// <summary>Somebody asks for hearts, or to be let into the group.</summary>
/// <param name="Stamp">When it was asked. By this the helpers remember it.</param>
public sealed record heartClass(string Code, string Name, int Helps, string Stamp) : ChatEntry(Code, Name)
{
    /// <summary>In the place of the count of helps.</summary>
    public const int ForEntry = -10;

    public const int Enough = 5;

    public bool IsForEntry => Helps == ForEntry;

    /// <exception cref="FormatException">It can't be read.</exception>
    public static heartClass Of(Record record) => new(record.Name(0), record.Name(1), record.Int(2), record.Name(3));

    /// <summary>The same request, however many have helped meanwhile.</summary>
    public bool Is(heartClass other) => Code == other.Code && Stamp == other.Stamp && IsForEntry == other.IsForEntry;
}
