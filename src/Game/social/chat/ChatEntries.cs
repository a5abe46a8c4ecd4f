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
    public const string JoinedNotice = "joinQeV_fLage", LeftNotice = "leftQeV_fLage", RemovedNotice = "shootQeV_fLage";

    private const int NoticeLifetimeSeconds = 21 * 60, MessageLifetimeSeconds = 4 * 24 * 3600;

    /// <summary>What the player has just written, before it was made fit for the way.</summary>
    public string? TypedText { get; init; }

    public bool IsNotice => IsNoticeText(Text);

    /// <summary>Null when the time can't be read.</summary>
    public long? TimeInSeconds => long.TryParse(Time, NumberStyles.None, CultureInfo.InvariantCulture, out var seconds) ? seconds : null;

    /// <exception cref="FormatException">It has too few fields.</exception>
    public static MsgClass Of(ServerRecord record) => new(record.Text(0), record.Text(1), record.Text(2), record.Text(3));

    /// <summary>A typed text as it is sent: without separators, and never a notice.</summary>
    public static string ToSendableText(string typed)
    {
        var text = ServerRecord.ReplaceSeparators(typed);
        return IsNoticeText(text.Trim()) ? text.Replace('_', ' ') : text;
    }

    /// <summary>What has no readable time stays.</summary>
    public bool IsShownAt(long now) => !(now - TimeInSeconds >= (IsNotice ? NoticeLifetimeSeconds : MessageLifetimeSeconds));

    private static bool IsNoticeText(string text) => text is JoinedNotice or LeftNotice or RemovedNotice;
}

/// <summary>Somebody asks for hearts, or to be let into the group.</summary>
/// <param name="RequestTime">When it was asked. By this the helpers remember it.</param>
public sealed record heartClass(string Code, string Name, int HelpCount, string RequestTime) : ChatEntry(Code, Name)
{
    /// <summary>In the place of the count of helps.</summary>
    public const int EntryRequestMarker = -10;

    public const int HelpsNeeded = 5;

    public bool IsEntryRequest => HelpCount == EntryRequestMarker;

    /// <exception cref="FormatException">It can't be read.</exception>
    public static heartClass Of(ServerRecord record) => new(record.ShortText(0), record.ShortText(1), record.Int(2), record.ShortText(3));

    /// <summary>The same request, however many have helped meanwhile.</summary>
    public bool IsSameRequest(heartClass other) => Code == other.Code && RequestTime == other.RequestTime && IsEntryRequest == other.IsEntryRequest;
}
