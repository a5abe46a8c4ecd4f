using System.Globalization;
using System.Text;

namespace Tarnvik.Net;

/// <summary>The response to a request, or the error if the request has failed.</summary>
/// <param name="text">Empty after an error.</param>
/// <param name="error">Null if there was no error.</param>
public sealed record LegacyResponse(string text, string? error)
{
    public override string ToString() => string.IsNullOrEmpty(error) ? text : error;
}

public sealed partial class group_mgr
{
    /// <summary>Sends HTTP requests to the game's server, and repeats them after temporary errors.</summary>
    public static class ApiClient
    {
        public const int DefaultTimeoutSec = 15, DefaultRetries = 1;

        private const float SecondsBetweenRetries = 0.6f;

        private static readonly UTF8Encoding strictUtf8 = new(false, throwOnInvalidBytes: true);

        /// <summary>
        /// Sends a request, and repeats it after temporary errors. At the end, calls either <paramref name="onSuccess"/> or <paramref name="onError"/>, exactly
        /// once.
        /// </summary>
        public static IEnumerator Get(
            string url, Action<string>? onSuccess, Action<ApiError>? onError,
            int timeoutSec = DefaultTimeoutSec, int retries = DefaultRetries) =>
            SendWithRetry(seconds => World.Current.WebRequests.Get(url, seconds), onSuccess, onError, timeoutSec, retries);

        public static IEnumerator PostForm(
            string url, IReadOnlyList<KeyValuePair<string, string>> form,
            Action<string>? onSuccess, Action<ApiError>? onError, int timeoutSec = DefaultTimeoutSec, int retries = DefaultRetries) =>
            SendWithRetry(seconds => World.Current.WebRequests.PostForm(url, form, seconds), onSuccess, onError, timeoutSec, retries);

        public static IEnumerator PostJson(
            string url, string? jsonBody, Action<string>? onSuccess, Action<ApiError>? onError,
            int timeoutSec = DefaultTimeoutSec, int retries = DefaultRetries, IReadOnlyDictionary<string, string>? headers = null)
        {
            var body = Encoding.UTF8.GetBytes(jsonBody ?? "{}");
            Dictionary<string, string> all = headers == null ? [] : new(headers);
            all.TryAdd("Content-Type", "application/json; charset=utf-8");
            return SendWithRetry(seconds => World.Current.WebRequests.Post(url, body, all, seconds), onSuccess, onError, timeoutSec, retries);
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
                    // Cancel the request if the coroutine was stopped early. If the request has already ended, this does nothing.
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

        public static IEnumerator GetLegacy(string url, Action<LegacyResponse> onComplete)
        {
            var response = new LegacyResponse("", null);
            yield return Get(url, text => response = new(text, null), error => response = new("", error.ToString()));
            onComplete(response);
        }

        private static ApiError BuildError(WebRequest request, int attempt)
        {
            var error = request.HasSucceeded
                ? new ApiError(ApiErrorKind.Unknown, "the response isn't text", request.Status)
                : ApiError.Of(request.Error, request.Status) with { ResponseBody = request.ResponseText };
            // Don't log the part after the question mark, because it contains signatures and the player's codes.
            var url = request.FinalUrl.Split('?')[0];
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
