using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A modal panel that darkens and blocks everything behind it. Set <see cref="SceneObject.Active"/> to true to open it, and call <see cref="Close"/> to close
/// it.
/// </summary>
public class Window(string name, PanelStyle style) : Panel(name, style), IPressHandler
{
    private static readonly PerWorldValue<Signal<bool>> anyOpenedOrClosed = new(() => new Signal<bool>());

    private Tween? animation;
    private float backdropOpacity = 1;
    private bool isClosing;

    /// <summary>Raised when any window opens (true) or starts to close with <see cref="Close"/> (false). Not raised if a window is hidden directly.</summary>
    public static Signal<bool> AnyOpenedOrClosed => anyOpenedOrClosed.Value;

    public Color BackdropColor { get; set; } = Color.FromHex("#1E0A4A").WithAlpha(0.6f);

    /// <summary>If true, the window opens without an animation, for players who prefer reduced motion.</summary>
    public bool SkipsAnimation { get; set; }

    public Action? OnClickedOutside { get; set; }

    /// <summary>
    /// True if the window opens by itself and shows an offer that the player would lose by closing it. Its buttons then ignore presses for a moment.
    /// </summary>
    public bool IsUnrequestedOffer { get; init; }

    public bool IsClosing => isClosing;

    internal override SKRect DrawnScreenBounds => new(0, 0, Screen.Current.SizeInPixels.X, Screen.Current.SizeInPixels.Y);

    public override bool Contains(Point pixel) => true;

    void IPressHandler.Click(Touch touch)
    {
        if (!base.Contains(touch.Position)) OnClickedOutside?.Invoke();
    }

    /// <summary>Plays the closing animation, then deactivates the window.</summary>
    public void Close()
    {
        if (!IsActiveInHierarchy || isClosing) return;
        isClosing = true;
        IsInteractable = false;
        AnyOpenedOrClosed.Raise(false);
        Animate(0.16f, t =>
        {
            WindowAnimationScale = float.Lerp(1, 0.9f, t);
            Alpha = 1 - t;
        }).OnCompleted(() => Active = false);
    }

    protected internal override void Paint(Painter painter)
    {
        var localTransform = painter.Transform;
        painter.Transform = Matrix3x2.Identity;
        if (BackdropColor.A > 0) painter.DrawRect(DrawnScreenBounds, BackdropColor.WithAlpha(BackdropColor.A * backdropOpacity));
        painter.Transform = localTransform;
        base.Paint(painter);
    }

    private protected override void OnActiveStateChanged()
    {
        base.OnActiveStateChanged();
        if (IsActiveInHierarchy)
        {
            Open();
            return;
        }
        Screen.Current.PressFilter.NotifyWindowHidden();
        if (!isClosing && BackdropColor.A > 0) BackdropFadeIn.RecordBackdropHidden();
        ResetAnimation();
    }

    private void Open()
    {
        ResetAnimation();
        Screen.Current.PressFilter.IgnoreEscapeBriefly(IsUnrequestedOffer);
        AnyOpenedOrClosed.Raise(true);
        if (SkipsAnimation) return;
        var parts = Children.OfType<Element>().ToArray();
        var durationSeconds = 0.32f + 0.05f * parts.Length;
        var isDark = BackdropFadeIn.WasBackdropJustHidden;
        Animate(durationSeconds, Pose);
        // Set the first pose at once, as the window may be drawn before the first step of the animation.
        Pose(0);

        void Pose(float t)
        {
            var time = t * durationSeconds;
            backdropOpacity = isDark ? 1 : BackdropFadeIn.GetOpacityAfter(time);
            WindowAnimationScale = EaseWithOvershoot(0.8f, 1.04f, time / 0.32f);
            for (var i = 0; i < parts.Length; i++)
                parts[i].WindowAnimationScale = EaseWithOvershoot(0.9f, GetOvershootScale(parts[i]), (time - 0.05f * i) / 0.3f);
        }
    }

    /// <summary>
    /// The largest scale that an element reaches while its window opens. The element grows by at most 10 units, so that large elements stay within the window.
    /// </summary>
    private static float GetOvershootScale(Element element) => 1 + MathF.Min(0.05f, 10 / MathF.Max(1, MathF.Max(element.Width, element.Height)));

    /// <summary>Returns a scale that first grows from <paramref name="from"/> to <paramref name="overshoot"/>, and then shrinks to 1.</summary>
    /// <param name="t">The progress of the animation, from 0 to 1. Lower values count as 0, higher ones as 1.</param>
    private static float EaseWithOvershoot(float from, float overshoot, float t) => t switch
    {
        <= 0 => from,
        < 0.65f => float.Lerp(from, overshoot, Easings.OutQuad(t / 0.65f)),
        < 1 => float.Lerp(overshoot, 1, Easings.InOutQuad((t - 0.65f) / 0.35f)),
        _ => 1,
    };

    private Tween Animate(float seconds, Action<float> applyProgress)
    {
        animation?.Cancel();
        // Use real time, because windows also open while the game is paused.
        return animation = World.Current.Tweens.Start(seconds, applyProgress, this).UseRealTime();
    }

    private void ResetAnimation()
    {
        animation?.Cancel();
        if (isClosing)
        {
            isClosing = false;
            IsInteractable = true;
            Alpha = 1;
            // If a parent was hidden during the closing animation, the window itself is still active. Deactivate it, so that it doesn't reappear with its
            // parent.
            Active = false;
        }
        WindowAnimationScale = 1;
        backdropOpacity = 1;
        foreach (var child in Children)
        {
            if (child is Element part) part.WindowAnimationScale = 1;
        }
    }
}
