namespace Tarnvik.Engine;

/// <summary>Fades in the dark backdrop behind a view when the view is shown, as a <see cref="Window"/> does by itself.</summary>
public sealed class BackdropFadeIn : Component
{
    private const float FadeSeconds = 0.15f;

    /// <summary>The last frame in which a dark backdrop disappeared at once, instead of fading out.</summary>
    private static readonly PerWorldValue<long> lastHideFrameNumber = new(static () => -1);

    /// <summary>True if another dark backdrop was hidden in this frame. A new backdrop then appears without a fade, so that the screen stays dark.</summary>
    public static bool WasBackdropJustHidden => lastHideFrameNumber.Value == World.Current.Clock.FrameNumber;

    internal static void RecordBackdropHidden() => lastHideFrameNumber.Value = World.Current.Clock.FrameNumber;

    internal static float GetOpacityAfter(float seconds) => MathF.Min(seconds / FadeSeconds, 1);

    protected override void OnEnabled()
    {
        var backdrop = (Element)Object;
        backdrop.Alpha = WasBackdropJustHidden ? 1 : 0;
        if (!WasBackdropJustHidden) this.Animate(FadeSeconds, progress => backdrop.Alpha = progress).UseRealTime();
    }

    protected override void OnDisabled() => RecordBackdropHidden();
}
