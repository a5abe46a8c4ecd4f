namespace Tarnvik.Common;

/// <summary>When its element is activated, pops it up, fades it out after a while and deactivates it again.</summary>
public sealed class TimedPopup(float stay) : Component
{
    private const float PopInSeconds = 0.35f, FadeOutSeconds = 0.25f;

    private bool closesEarly;

    public string? Sound { get; init; }

    /// <summary>Runs each time before the element appears, for example to set its text.</summary>
    public Action? Prepare { get; init; }

    protected override void OnEnabled()
    {
        closesEarly = false;
        Prepare?.Invoke();
        if (Sound != null) Audio.Play(Sound);
        RunCoroutine(ShowThenHide());
    }

    /// <summary>If a parent is hidden, the popup is over. It must not reappear together with the parent.</summary>
    protected override void OnDisabled() => Object.Active = false;

    /// <summary>Skips the rest of the waiting time, so that the element fades out as soon as it has appeared.</summary>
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
