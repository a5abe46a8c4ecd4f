using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Base class of everything that the chat of a group shows: messages, notices and requests.</summary>
public abstract record ChatEntry(string Code, string Name)
{
    public bool IsFromPlayer => Code == Player.Id;
}

/// <summary>A chat message of a group member, or the notice that somebody has joined or left the group.</summary>
/// <param name="Time">When the message was sent, in seconds on the sender's clock.</param>
public sealed record MsgClass(string Code, string Name, string Text, string Time) : ChatEntry(Code, Name)
{
    /// <summary>A message with one of these texts is a notice: the member has joined, has left, or was removed from the group.</summary>
    public const string JoinedNoticeMarker = "joinQeV_fLage", LeftNoticeMarker = "leftQeV_fLage", RemovedNoticeMarker = "shootQeV_fLage";

    private const int NoticeLifetimeSeconds = 21 * 60, MessageLifetimeSeconds = 4 * 24 * 3600;

    /// <summary>
    /// The player's own message, as shown in the chat. <see cref="Text"/> can differ, because some characters can't be sent to the server. Null for messages
    /// from the server.
    /// </summary>
    public string? TextAsTyped { get; init; }

    public bool IsNotice => IsNoticeMarker(Text);

    /// <summary>The time at which the message was sent. Null if <see cref="Time"/> isn't a valid number.</summary>
    public long? SentTimeSeconds => long.TryParse(Time, NumberStyles.None, CultureInfo.InvariantCulture, out var seconds) ? seconds : null;

    /// <exception cref="FormatException">The record has too few fields.</exception>
    public static MsgClass Parse(ServerResponseRecord record) => new(record.ReadText(0), record.ReadText(1), record.ReadText(2), record.ReadText(3));

    /// <summary>Replaces characters that the server would read as a separator, or as part of a notice about joining or leaving.</summary>
    public static string ToSendableText(string typedText)
    {
        var text = ServerResponseRecord.ReplaceReservedCharacters(typedText);
        return IsNoticeMarker(text.Trim()) ? text.Replace('_', ' ') : text;
    }

    /// <summary>Returns false if the message is too old to be shown. Messages without a valid time are always shown.</summary>
    public bool IsShownAt(long now) => !(now - SentTimeSeconds >= (IsNotice ? NoticeLifetimeSeconds : MessageLifetimeSeconds));

    private static bool IsNoticeMarker(string text) => text is JoinedNoticeMarker or LeftNoticeMarker or RemovedNoticeMarker;
}

/// <summary>A member's request for hearts, or a player's request to join the group.</summary>
/// <param name="RequestTime">When the request was made. This time identifies the request, so that a member can't help with the same request twice.</param>
public sealed record heartClass(string Code, string Name, int HelpCount, string RequestTime) : ChatEntry(Code, Name)
{
    /// <summary>If <see cref="HelpCount"/> has this value, the player wants to join the group. All other requests are for hearts.</summary>
    public const int JoinRequestHelpCount = -10;

    public const int MaxHelpCount = 5;

    public bool IsGroupJoinRequest => HelpCount == JoinRequestHelpCount;

    /// <exception cref="FormatException">The record can't be read.</exception>
    public static heartClass Parse(ServerResponseRecord record) =>
        new(record.ReadNameOrId(0), record.ReadNameOrId(1), record.ReadInt(2), record.ReadNameOrId(3));

    /// <summary>Returns true if both objects describe the same request, even if more members have helped in the meantime.</summary>
    public bool IsSameRequest(heartClass other) => Code == other.Code && RequestTime == other.RequestTime && IsGroupJoinRequest == other.IsGroupJoinRequest;
}
