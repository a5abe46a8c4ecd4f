using System.Globalization;

namespace Tarnvik.Net;

public enum ApiErrorKind
{
    Timeout,
    Dns,
    Ssl,
    Network,
    Client4xx,
    Server5xx,

    /// <summary>The request wasn't sent, or the response isn't valid text.</summary>
    Unknown,
}

/// <summary>Describes why a request to the server has failed.</summary>
/// <param name="HttpStatus">The HTTP status of the response. 0 if there was no response.</param>
public sealed record ApiError(ApiErrorKind Kind, string Message, long HttpStatus)
{
    private const string UnknownErrorMessage = "Unknown error";

    public static readonly ApiError RequestNeverSent = new(ApiErrorKind.Unknown, UnknownErrorMessage, 0);

    /// <summary>The text that the server sent together with an error status.</summary>
    public string ResponseBody { get; init; } = "";

    public bool IsRetryable => Kind is ApiErrorKind.Timeout or ApiErrorKind.Dns or ApiErrorKind.Network or ApiErrorKind.Server5xx;

    public static ApiError Of(string message, long status) => new(Classify(message, status), message.Length > 0 ? message : UnknownErrorMessage, status);

    /// <summary>Returns the kind of an error. If there was no response, the kind is guessed from the error message.</summary>
    public static ApiErrorKind Classify(string message, long status)
    {
        if (status >= 500) return ApiErrorKind.Server5xx;
        if (status >= 400) return ApiErrorKind.Client4xx;
        bool MessageContainsAny(params ReadOnlySpan<string> words)
        {
            foreach (var word in words)
            {
                if (message.Contains(word, StringComparison.OrdinalIgnoreCase)) return true;
            }
            return false;
        }
        return MessageContainsAny("timed out", "timeout") ? ApiErrorKind.Timeout
            : MessageContainsAny("resolve", "name resolution", "dns") ? ApiErrorKind.Dns
            : MessageContainsAny("ssl", "cert", "handshake") ? ApiErrorKind.Ssl
            : ApiErrorKind.Network;
    }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"Kind={Kind}, Http={HttpStatus}, Retryable={IsRetryable}, Msg={Message}");
}
