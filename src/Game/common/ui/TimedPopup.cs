namespace Tarnvik.Common;

/// <summary>Shows its element for a limited time whenever the element is activated. The element appears and disappears with an animation.</summary>
public sealed class TimedPopup(float displaySeconds) : Component
{
    private const float PopInSeconds = 0.35f, FadeOutSeconds = 0.25f;

    private bool shouldCloseEarly;

    public string? Sound { get; init; }

    /// <summary>If true, the element also appears and disappears while the game is paused.</summary>
    public bool UsesRealTime { get; init; }

    /// <summary>Called each time before the element appears, for example to set its text.</summary>
    public Action? Prepare { get; init; }

    protected override void OnEnabled()
    {
        shouldCloseEarly = false;
        Prepare?.Invoke();
        if (Sound != null) Audio.Play(Sound);
        RunCoroutine(ShowThenHide());
    }

    /// <summary>Deactivates the element if one of its parents is hidden. Otherwise, it would appear again together with the parent.</summary>
    protected override void OnDisabled() => Object.Active = false;

    /// <summary>Ends the display time early. The element fades out once its opening animation has finished.</summary>
    public void CloseEarly() => shouldCloseEarly = true;

    private IEnumerator ShowThenHide()
    {
        var element = (Element)Object;
        element.Alpha = 1;
        element.Scale = Vector2.Zero;
        yield return Animate(PopInSeconds, progress => element.Scale = new Vector2(progress)).WithEase(Easings.OutBack);
        for (var end = Now + displaySeconds; Now < end && !shouldCloseEarly;) yield return null;
        yield return Animate(FadeOutSeconds, progress =>
        {
            element.Alpha = 1 - progress;
            element.Scale = new Vector2(1 + 0.15f * progress);
        });
        element.Active = false;
    }

    private double Now => UsesRealTime ? World.Current.Clock.RealTime : World.Current.Clock.GameTime;

    private Tween Animate(float seconds, Action<float> applyProgress)
    {
        var tween = World.Current.Tweens.Start(seconds, applyProgress, this);
        return UsesRealTime ? tween.UseRealTime() : tween;
    }
}
