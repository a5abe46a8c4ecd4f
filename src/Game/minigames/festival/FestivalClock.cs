namespace Tarnvik.Minigames;

/// <summary>
/// The festival's time: the server's last word, moved on by a clock that the player can't set, or the device's where no server
/// is asked. It never shows less than the state has seen.
/// </summary>
public sealed class FestivalClock(FestivalSettings settings, FestivalState state) : Component
{
    internal sealed record TimeReply(long utcUnixSeconds);

    /// <summary>The years 2020 and 2100.</summary>
    private const long MinValidUtcSeconds = 1_577_836_800, MaxValidUtcSeconds = 4_102_444_800;

    /// <summary>Null: the device's clock will do.</summary>
    private readonly string? serverTimeUrl = settings.GetServerTimeUrl();

    private (long Utc, double RealTime)? serverTimeAnchor;
    private double nextClockRefresh;
    private bool syncing;

    /// <summary>A time from the server was accepted.</summary>
    public Signal TimeSynced { get; } = new();

    public bool UsesServerTime => serverTimeUrl != null;
    public bool ClockReady => !UsesServerTime || serverTimeAnchor != null;

    public long NowUtc => Math.Max(state.lastObservedUtc, UnadjustedUtc);

    /// <summary>What the clock shows, even if that is less than was seen before.</summary>
    public long UnadjustedUtc => serverTimeUrl == null ? DeviceUtcSeconds : ServerUtcSeconds;

    private static Clock Clock => World.Current.Clock;

    private static long DeviceUtcSeconds => (long)(Clock.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    private long ServerUtcSeconds => serverTimeAnchor is var (utc, at) ? utc + (long)(Clock.RealTime - at) : 0;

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

    /// <summary>The server is always right, also when it says less than was seen before.</summary>
    public void SetServerUtcSeconds(long seconds)
    {
        if (seconds is < MinValidUtcSeconds or > MaxValidUtcSeconds) throw new ArgumentOutOfRangeException(nameof(seconds));
        serverTimeAnchor = (seconds, Clock.RealTime);
        state.lastObservedUtc = seconds;
        TimeSynced.Raise();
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
        var request = World.Current.Web.Get(url, Math.Clamp(settings.serverRequestTimeout, 2, 30));
        try
        {
            yield return request;
            if (request.HasSucceeded) HandleTimeResponse(request.ResponseText);
            else Log.Warning("Sweet Festival clock sync unavailable: " + request.Error);
        }
        finally
        {
            request.Abort();
            syncing = false;
        }
    }

    private void HandleTimeResponse(string response)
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
