namespace Tarnvik.Minigames;

/// <summary>
/// The festival's clock, based on the time of a server or of the device. Only the server and <see cref="FestivalModel.RestoreFestivalForClock"/> can set the
/// clock back.
/// </summary>
public sealed class FestivalClock(FestivalSettings settings, FestivalState state) : Component
{
    internal sealed record TimeReply(long utcUnixSeconds);

    /// <summary>The starts of the years 2020 and 2100. A server time outside this range is rejected as an error.</summary>
    private const long MinValidUtcSeconds = 1_577_836_800, MaxValidUtcSeconds = 4_102_444_800;

    /// <summary>The address of the time server. Null selects the device's clock, and an empty address disables the festival.</summary>
    private readonly string? serverTimeUrl = settings.GetServerTimeUrl();

    private (long Utc, double RealTime)? lastServerTime;
    private double nextClockRefresh;
    private bool syncing;

    public Signal ServerTimeReceived { get; } = new();

    public bool UsesServerTime => serverTimeUrl != null;
    public bool ClockReady => !UsesServerTime || lastServerTime != null;

    public long NowUtc => Math.Max(state.lastObservedUtc, ServerOrDeviceUtcSeconds);

    /// <summary>
    /// The current time of the server or device, in seconds since 1970. Unlike <see cref="NowUtc"/>, this time can be earlier than the latest saved time.
    /// </summary>
    public long ServerOrDeviceUtcSeconds => serverTimeUrl == null ? DeviceUtcSeconds : ServerUtcSeconds;

    private static Clock Clock => World.Current.Clock;

    private static long DeviceUtcSeconds => (long)(Clock.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    // The time of the server's last response, plus the time since then. The device's clock isn't used, because players can change it.
    private long ServerUtcSeconds => lastServerTime is var (utc, at) ? utc + (long)(Clock.RealTime - at) : 0;

    public void RefreshClockWhenDue()
    {
        if (Clock.RealTime >= nextClockRefresh) RefreshClock();
    }

    public void RefreshClock()
    {
        nextClockRefresh = Clock.RealTime + Math.Max(30, settings.refreshClockSeconds);
        if (syncing || string.IsNullOrWhiteSpace(serverTimeUrl)) return;
        if (Uri.TryCreate(serverTimeUrl, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttps) RunCoroutine(SyncClock(serverTimeUrl));
        else Log.Warning("Sweet Festival time endpoint must use HTTPS.");
    }

    /// <summary>Sets the clock to the server's time, even if this sets the clock back.</summary>
    public void SetServerUtcSeconds(long seconds)
    {
        if (seconds is < MinValidUtcSeconds or > MaxValidUtcSeconds) throw new ArgumentOutOfRangeException(nameof(seconds));
        lastServerTime = (seconds, Clock.RealTime);
        state.lastObservedUtc = seconds;
        ServerTimeReceived.Raise();
    }

    protected override void OnPause(bool paused)
    {
        if (!paused) RefreshClock();
    }

    protected override void OnFocus(bool focused)
    {
        if (focused) RefreshClock();
    }

    private IEnumerator SyncClock(string url)
    {
        syncing = true;
        var request = World.Current.WebRequests.Get(url, Math.Clamp(settings.serverRequestTimeout, 2, 30));
        try
        {
            yield return request;
            if (request.HasSucceeded) SetClockFromResponse(request.ResponseText);
            else Log.Warning("Sweet Festival clock sync unavailable: " + request.Error);
        }
        finally
        {
            request.Abort();
            syncing = false;
        }
    }

    private void SetClockFromResponse(string response)
    {
        try
        {
            SetServerUtcSeconds(Json.Read(response, MinigameJsonContext.Default.TimeReply)?.utcUnixSeconds ?? 0);
        }
        catch (ArgumentOutOfRangeException error)
        {
            Log.Warning("Sweet Festival time response invalid: " + error.Message);
        }
    }
}
