using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Something that stands in the chat.</summary>
public abstract record ChatEntry(string Code, string Name)
{
    public bool IsFromPlayer => Code == Player.Code;
}

/// <summary>What a member wrote, or the notice that they came or went.</summary>
/// <param name="Time">Seconds on the writer's clock.</param>
public sealed record MsgClass(string Code, string Name, string Text, string Time) : ChatEntry(Code, Name)
{
    /// <summary>Texts that stand for a notice.</summary>
    public const string JoinedNoticeMarker = "joinQeV_fLage", LeftNoticeMarker = "leftQeV_fLage", RemovedNoticeMarker = "shootQeV_fLage";

    private const int NoticeLifetimeSeconds = 21 * 60, MessageLifetimeSeconds = 4 * 24 * 3600;

    /// <summary>What the player has just written, before it was made fit for the way.</summary>
    public string? TextAsTyped { get; init; }

    public bool IsNotice => IsNoticeMarker(Text);

    /// <summary>Null when the time can't be read.</summary>
    public long? SentTimeSeconds => long.TryParse(Time, NumberStyles.None, CultureInfo.InvariantCulture, out var seconds) ? seconds : null;

    /// <exception cref="FormatException">It has too few fields.</exception>
    public static MsgClass Parse(ServerRecord record) => new(record.ReadText(0), record.ReadText(1), record.ReadText(2), record.ReadText(3));

    /// <summary>A typed text as it is sent: without separators, and never a notice.</summary>
    public static string ToSendableText(string typedText)
    {
        var text = ServerRecord.ReplaceSeparators(typedText);
        return IsNoticeMarker(text.Trim()) ? text.Replace('_', ' ') : text;
    }

    /// <summary>What has no readable time stays.</summary>
    public bool IsShownAt(long now) => !(now - SentTimeSeconds >= (IsNotice ? NoticeLifetimeSeconds : MessageLifetimeSeconds));

    private static bool IsNoticeMarker(string text) => text is JoinedNoticeMarker or LeftNoticeMarker or RemovedNoticeMarker;
}

/// <summary>Somebody asks for hearts, or to be let into the group.</summary>
/// <param name="RequestTime">When it was asked. By this the helpers remember it.</param>
public sealed record heartClass(string Code, string Name, int HelpCount, string RequestTime) : ChatEntry(Code, Name)
{
    /// <summary>In the place of the count of helps.</summary>
    public const int EntryRequestHelpCount = -10;

    public const int MaxHelpCount = 5;

    public bool IsGroupEntryRequest => HelpCount == EntryRequestHelpCount;

    /// <exception cref="FormatException">It can't be read.</exception>
    public static heartClass Parse(ServerRecord record) => new(record.ReadShortText(0), record.ReadShortText(1), record.ReadInt(2), record.ReadShortText(3));

    /// <summary>The same request, however many have helped meanwhile.</summary>
    public bool IsSameRequest(heartClass other) => Code == other.Code && RequestTime == other.RequestTime && IsGroupEntryRequest == other.IsGroupEntryRequest;
}
