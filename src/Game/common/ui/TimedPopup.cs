namespace Tarnvik.Common;

/// <summary>Switched on, its element pops up, stays for a while, fades, and switches itself off.</summary>
public sealed class TimedPopup(float stay) : Component
{
    private const float PopInSeconds = 0.35f, FadeOutSeconds = 0.25f;

    private bool closesEarly;

    public string? Sound { get; init; }

    /// <summary>Writes what it says this time.</summary>
    public Action? Prepare { get; init; }

    protected override void OnEnabled()
    {
        closesEarly = false;
        Prepare?.Invoke();
        if (Sound != null) Audio.Play(Sound);
        RunCoroutine(ShowThenHide());
    }

    /// <summary>Hidden with what it stands on, it has passed: it doesn't come back with that.</summary>
    protected override void OnDisabled() => Object.Active = false;

    /// <summary>It is in the way, and goes as soon as it has come.</summary>
    public void CloseEarly() => closesEarly = true;

    private IEnumerator ShowThenHide()
    {
        var element = (Element)Object;
        element.Alpha = 1;
        element.Scale = Vector2.Zero;
        var tweens = World.Current.Tweens;
        yield return tweens.Start(PopInSeconds, share => element.Scale = new Vector2(share), this).WithEase(Eases.OutBack);
        var clock = World.Current.Clock;
        for (var end = clock.Time + stay; clock.Time < end && !closesEarly;) yield return null;
        yield return tweens.Start(FadeOutSeconds, share =>
        {
            element.Alpha = 1 - share;
            element.Scale = new Vector2(1 + 0.15f * share);
        }, this);
        element.Active = false;
    }
}
