using System.Net.Http.Headers;
using System.Runtime.InteropServices;

namespace Tarnvik.Engine;

/// <summary>
/// Sends web requests. <see cref="Send"/> is called during a frame, so it must not block. It must not throw exceptions, either: errors are returned in the
/// response.
/// </summary>
public interface IWebConnection
{
    Task<WebResponse> Send(WebRequest request, CancellationToken cancellationToken);
}

public sealed partial class HttpConnection : IWebConnection, IDisposable
{
    /// <summary>Longer than any real response. Without a limit, a faulty server could fill the memory.</summary>
    private const int MaxResponseBytes = 4 << 20;

    private readonly HttpClient client = CreateClient(usesProxy: true);

    /// <summary>For servers on this computer, such as the one that a second player joins. A proxy couldn't reach them.</summary>
    private readonly HttpClient clientWithoutProxy = CreateClient(usesProxy: false);

    public Task<WebResponse> Send(WebRequest request, CancellationToken cancellationToken) =>
        Task.Run(() => SendAsync(request, cancellationToken), CancellationToken.None);

    private async Task<WebResponse> SendAsync(WebRequest request, CancellationToken cancellationToken)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken);
        timeout.CancelAfter(TimeSpan.FromSeconds(Math.Max(request.TimeoutSeconds, 0.01f)));
        try
        {
            using var message = CreateHttpMessage(request);
            if (message.RequestUri?.Scheme == Uri.UriSchemeHttps && !IsHttpsAvailable()) return WebResponse.NotEncrypted;
            using var response = await (message.RequestUri?.IsLoopback == true ? clientWithoutProxy : client).SendAsync(message, timeout.Token);
            var body = await response.Content.ReadAsByteArrayAsync(timeout.Token);
            return WebResponse.FromStatus((int)response.StatusCode, body, response.ReasonPhrase);
        }
        catch (OperationCanceledException)
        {
            return cancellationToken.IsCancellationRequested ? WebResponse.Aborted : WebResponse.TimedOut;
        }
        catch (HttpRequestException error)
        {
            // Don't use the exception's own message: callers look for words such as "resolve" in the error, and the host name in the message may contain one.
            return error.HttpRequestError switch
            {
                HttpRequestError.NameResolutionError => WebResponse.CreateFailure("Cannot resolve destination host"),
                HttpRequestError.SecureConnectionError => WebResponse.NotEncrypted,
                HttpRequestError.ConnectionError => WebResponse.CreateFailure("Connection refused"),
                HttpRequestError.ConfigurationLimitExceeded => WebResponse.CreateFailure("Response too long"),
                _ => WebResponse.ConnectionClosed,
            };
        }
        catch (Exception error)
        {
            return WebResponse.CreateFailure(error.Message);
        }
    }

    public void Dispose()
    {
        client.Dispose();
        clientWithoutProxy.Dispose();
    }

    /// <summary>Creates a client that doesn't follow redirects, because they could send the player's access code to another server.</summary>
    private static HttpClient CreateClient(bool usesProxy) => new(new SocketsHttpHandler { AllowAutoRedirect = false, UseProxy = usesProxy })
    {
        Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = MaxResponseBytes,
    };

    /// <summary>Whether HTTPS can be used. On Linux without a suitable OpenSSL, .NET would terminate the process at the first HTTPS request.</summary>
    private static bool IsHttpsAvailable()
    {
        try
        {
            return !OperatingSystem.IsLinux() || CheckOpenSslAvailable() != 0;
        }
        catch (TypeLoadException)
        {
            // A later version of .NET may lack the internal function that was called above. In that case, assume that HTTPS is available.
            return true;
        }
    }

    [LibraryImport("libSystem.Security.Cryptography.Native.OpenSsl", EntryPoint = "CryptoNative_OpenSslAvailable")]
    private static partial int CheckOpenSslAvailable();

    private static HttpRequestMessage CreateHttpMessage(WebRequest request)
    {
        var message = new HttpRequestMessage(new HttpMethod(request.Method), request.Url);
        if (request.RequestBody != null) message.Content = new ByteArrayContent(request.RequestBody);
        foreach (var (name, value) in request.Headers)
        {
            if (!name.Equals("Content-Type", StringComparison.OrdinalIgnoreCase)) message.Headers.TryAddWithoutValidation(name, value);
            else if (message.Content != null) message.Content.Headers.ContentType = MediaTypeHeaderValue.Parse(value);
        }
        return message;
    }
}
