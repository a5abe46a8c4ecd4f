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
        private const float FirstPause = 0.6f;

        private static readonly UTF8Encoding strict = new(false, throwOnInvalidBytes: true);

        /// <summary>Asks until there is an answer or no more hope, and calls back once.</summary>
        public static IEnumerator Get(string url, Action<string>? onSuccess, Action<ApiError>? onError, int timeoutSec = 15, int retries = 1)
        {
            var error = ApiError.NeverSent;
            for (var attempt = 1; attempt <= retries + 1; attempt++)
            {
                var request = World.Current.Web.Get(url, Math.Max(timeoutSec, 1));
                try
                {
                    yield return request;
                }
                finally
                {
                    // Harmless for a request that has ended; one that nobody waits for any longer ends here.
                    request.Abort();
                }
                if (request.Succeeded && TryRead(request.Bytes, out var text))
                {
                    onSuccess?.Invoke(text);
                    yield break;
                }
                error = request.Succeeded ? new ApiError(ApiErrorKind.Unknown, "the answer is no text", request.Status) : ApiError.Of(request.Error, request.Status);
                // What follows the question mark holds signatures and codes.
                Log.Error(string.Create(CultureInfo.InvariantCulture, $"[API ERROR] attempt={attempt} kind={error.Kind} http={error.HttpStatus} error='{error.Message}' url={url.Split('?')[0]}"));
                if (!error.IsRetryable || attempt > retries) break;
                yield return Wait.Seconds(attempt * FirstPause);
            }
            onError?.Invoke(error);
        }

        /// <summary>The same with one call for both ends.</summary>
        public static IEnumerator GetLegacy(string url, Action<LegacyResponse> onComplete, int timeoutSec = 15, int retries = 1)
        {
            var response = new LegacyResponse("", null);
            yield return Get(url, text => response = new(text, null), error => response = new("", error.ToString()), timeoutSec, retries);
            onComplete(response);
        }

        private static bool TryRead(byte[] bytes, out string text)
        {
            text = "";
            try
            {
                text = strict.GetString(bytes);
                return true;
            }
            catch (DecoderFallbackException)
            {
                return false;
            }
        }
    }
}
