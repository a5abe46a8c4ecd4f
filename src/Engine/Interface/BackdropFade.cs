namespace Tarnvik.Engine;

/// <summary>
/// Lets the dark ground of a view fall within a moment, as that of a <see cref="Window"/> does. Where one takes the place of
/// another, the picture stays dark.
/// </summary>
public sealed class BackdropFade : Component
{
    private const float FadeSeconds = 0.15f;

    /// <summary>The frame in which a dark ground was last switched off with all that stood on it.</summary>
    private static readonly WorldLocal<long> lastHiddenFrame = new(static () => -1);

    /// <summary>What opens now takes the place of something that stood on a dark ground.</summary>
    public static bool IsAlreadyDark => lastHiddenFrame.Value == World.Current.Clock.FrameNumber;

    internal static void MarkHidden() => lastHiddenFrame.Value = World.Current.Clock.FrameNumber;

    /// <summary>How much of it has fallen after so long.</summary>
    internal static float OpacityAfter(float seconds) => MathF.Min(seconds / FadeSeconds, 1);

    protected override void OnEnabled()
    {
        var ground = (Element)Object;
        ground.Alpha = IsAlreadyDark ? 1 : 0;
        if (!IsAlreadyDark) this.Animate(FadeSeconds, share => ground.Alpha = share).InRealTime();
    }

    protected override void OnDisabled() => MarkHidden();
}
