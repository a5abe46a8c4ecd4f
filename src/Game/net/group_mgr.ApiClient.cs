using System.Globalization;
using System.Text;

namespace Tarnvik.Net;

/// <summary>How a request ended.</summary>
/// <param name="text">The answer; empty after a failure.</param>
/// <param name="error">Null when there was none.</param>
public sealed record LegacyResponse(string text, string? error)
{
    public override string ToString() => string.IsNullOrEmpty(error) ? text : error;
}

public sealed partial class group_mgr
{
    /// <summary>The one road to the game's server.</summary>
    public static class ApiClient
    {
        public const int DefaultTimeoutSec = 15, DefaultRetries = 1;

        private const float SecondsBetweenRetries = 0.6f;

        private static readonly UTF8Encoding strictUtf8 = new(false, throwOnInvalidBytes: true);

        /// <summary>Asks until there is an answer or no more hope, and calls back once.</summary>
        public static IEnumerator Get(
            string url, Action<string>? onSuccess, Action<ApiError>? onError,
            int timeoutSec = DefaultTimeoutSec, int retries = DefaultRetries) =>
            SendWithRetry(seconds => World.Current.Web.Get(url, seconds), onSuccess, onError, timeoutSec, retries);

        public static IEnumerator PostForm(
            string url, IReadOnlyList<KeyValuePair<string, string>> form,
            Action<string>? onSuccess, Action<ApiError>? onError, int timeoutSec = DefaultTimeoutSec, int retries = DefaultRetries) =>
            SendWithRetry(seconds => World.Current.Web.PostForm(url, form, seconds), onSuccess, onError, timeoutSec, retries);

        /// <param name="headers">Sent as well, such as the player's credentials.</param>
        public static IEnumerator PostJson(
            string url, string? jsonBody, Action<string>? onSuccess, Action<ApiError>? onError,
            int timeoutSec = DefaultTimeoutSec, int retries = DefaultRetries, IReadOnlyDictionary<string, string>? headers = null)
        {
            var body = Encoding.UTF8.GetBytes(jsonBody ?? "{}");
            Dictionary<string, string> all = headers == null ? [] : new(headers);
            all.TryAdd("Content-Type", "application/json; charset=utf-8");
            return SendWithRetry(seconds => World.Current.Web.Post(url, body, all, seconds), onSuccess, onError, timeoutSec, retries);
        }

        private static IEnumerator SendWithRetry(
            Func<int, WebRequest> send, Action<string>? onSuccess, Action<ApiError>? onError, int timeoutSec, int retries)
        {
            var error = ApiError.RequestNeverSent;
            for (var attempt = 1; attempt <= retries + 1; attempt++)
            {
                var request = send(Math.Max(timeoutSec, 1));
                try
                {
                    yield return request;
                }
                finally
                {
                    // Harmless for a request that has ended; one that nobody waits for any longer ends here.
                    request.Abort();
                }
                if (request.HasSucceeded && TryDecodeUtf8(request.ResponseBytes, out var text))
                {
                    onSuccess?.Invoke(text);
                    yield break;
                }
                error = BuildError(request, attempt);
                if (!error.IsRetryable || attempt > retries) break;
                yield return Wait.Seconds(attempt * SecondsBetweenRetries);
            }
            onError?.Invoke(error);
        }

        /// <summary>The same with one call for both ends.</summary>
        public static IEnumerator GetLegacy(string url, Action<LegacyResponse> onComplete)
        {
            var response = new LegacyResponse("", null);
            yield return Get(url, text => response = new(text, null), error => response = new("", error.ToString()));
            onComplete(response);
        }

        private static ApiError BuildError(WebRequest request, int attempt)
        {
            var error = request.HasSucceeded
                ? new ApiError(ApiErrorKind.Unknown, "the answer is no text", request.Status)
                : ApiError.Of(request.Error, request.Status) with { ResponseBody = request.ResponseText };
            // What follows the question mark holds signatures and codes.
            var url = request.ActualUrl.Split('?')[0];
            Log.Error(string.Create(CultureInfo.InvariantCulture,
                $"[API ERROR] attempt={attempt} kind={error.Kind} http={error.HttpStatus} error='{error.Message}' url={url}"));
            return error;
        }

        private static bool TryDecodeUtf8(byte[] bytes, out string text)
        {
            text = "";
            try
            {
                text = strictUtf8.GetString(bytes);
                return true;
            }
            catch (DecoderFallbackException)
            {
                return false;
            }
        }
    }
}
