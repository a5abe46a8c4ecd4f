using System.Net.Http.Headers;
using System.Runtime.InteropServices;

namespace Tarnvik.Engine;

/// <summary>Carries one request. Called within a frame, it returns at once and never throws: what goes wrong is said in the answer.</summary>
public interface IWebConnection
{
    Task<WebAnswer> Send(WebRequest request, CancellationToken aborted);
}

/// <summary>Real HTTP.</summary>
public sealed partial class HttpConnection : IWebConnection, IDisposable
{
    /// <summary>No honest answer is longer, and an endless one would fill the memory.</summary>
    private const int MaxAnswerBytes = 4 << 20;

    /// <summary>It follows no redirection: that would hand the player's codes to whoever is named there.</summary>
    private readonly HttpClient client = new(new SocketsHttpHandler { AllowAutoRedirect = false })
    {
        Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = MaxAnswerBytes,
    };

    public Task<WebAnswer> Send(WebRequest request, CancellationToken aborted) => Task.Run(() => SendAsync(request, aborted), CancellationToken.None);

    private async Task<WebAnswer> SendAsync(WebRequest request, CancellationToken aborted)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(aborted);
        patience.CancelAfter(TimeSpan.FromSeconds(Math.Max(request.TimeoutSeconds, 0.01f)));
        try
        {
            using var message = Message(request);
            if (message.RequestUri?.Scheme == Uri.UriSchemeHttps && !CanEncrypt()) return WebAnswer.NotEncrypted;
            using var response = await client.SendAsync(message, patience.Token);
            var body = await response.Content.ReadAsByteArrayAsync(patience.Token);
            return WebAnswer.FromStatus((int)response.StatusCode, body, response.ReasonPhrase);
        }
        catch (OperationCanceledException)
        {
            return aborted.IsCancellationRequested ? WebAnswer.Aborted : WebAnswer.TimedOut;
        }
        catch (HttpRequestException error)
        {
            // Not the messages of the library: they name hosts, whose names may hold any of the words.
            return error.HttpRequestError switch
            {
                HttpRequestError.NameResolutionError => WebAnswer.NoAnswer("Cannot resolve destination host"),
                HttpRequestError.SecureConnectionError => WebAnswer.NotEncrypted,
                HttpRequestError.ConnectionError => WebAnswer.NoAnswer("Connection refused"),
                HttpRequestError.ConfigurationLimitExceeded => WebAnswer.NoAnswer("Answer too long"),
                _ => WebAnswer.ConnectionClosed,
            };
        }
        catch (Exception error)
        {
            return WebAnswer.NoAnswer(error.Message);
        }
    }

    public void Dispose() => client.Dispose();

    /// <summary>On Linux .NET leaves that to OpenSSL, and ends the game where it finds none that it knows. So it is asked first, by its own question.</summary>
    private static bool CanEncrypt()
    {
        try
        {
            return !OperatingSystem.IsLinux() || FindsOpenSsl() != 0;
        }
        catch (TypeLoadException)
        {
            // A later .NET may do without that question.
            return true;
        }
    }

    [LibraryImport("libSystem.Security.Cryptography.Native.OpenSsl", EntryPoint = "CryptoNative_OpenSslAvailable")]
    private static partial int FindsOpenSsl();

    private static HttpRequestMessage Message(WebRequest request)
    {
        var message = new HttpRequestMessage(new HttpMethod(request.Method), request.Url);
        if (request.Body != null) message.Content = new ByteArrayContent(request.Body);
        foreach (var (name, value) in request.Headers)
        {
            if (!name.Equals("Content-Type", StringComparison.OrdinalIgnoreCase)) message.Headers.TryAddWithoutValidation(name, value);
            else if (message.Content != null) message.Content.Headers.ContentType = MediaTypeHeaderValue.Parse(value);
        }
        return message;
    }
}
