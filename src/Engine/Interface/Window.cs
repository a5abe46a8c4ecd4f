using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A modal panel. It darkens everything behind it and blocks touches there.
/// Setting <see cref="SceneObject.Active"/> to true opens it with an animation, and <see cref="Close"/> closes it with one.
/// </summary>
public class Window(string name, PanelStyle look) : Panel(name, look), IPressHandler
{
    private static readonly WorldLocal<Signal<bool>> anyOpenedOrClosed = new(() => new Signal<bool>());

    private Tween? motion;
    private float backdropOpacity = 1;
    private bool isClosing;

    /// <summary>Raised when any window opens (true) or closes (false).</summary>
    public static Signal<bool> AnyOpenedOrClosed => anyOpenedOrClosed.Value;

    /// <summary>Drawn over everything behind the window.</summary>
    public Color BackdropColor { get; set; } = Color.Hex("#1E0A4A").WithAlpha(0.6f);

    /// <summary>Opens without an animation, for players who prefer reduced motion.</summary>
    public bool SkipsAnimation { get; set; }

    /// <summary>Called when the player clicks outside the window.</summary>
    public Action? ClickedOutside { get; set; }

    /// <summary>
    /// The window opens by itself, and the player gives something up by closing it.
    /// So its buttons ignore presses until the player has had time to see them.
    /// </summary>
    public bool IsOffer { get; init; }

    /// <summary>True while the closing animation runs.</summary>
    public bool IsClosing => isClosing;

    internal override SKRect PixelBounds => new(0, 0, Screen.Current.PixelSize.X, Screen.Current.PixelSize.Y);

    public override bool Contains(Point pixel) => true;

    void IPressHandler.Click(Touch touch)
    {
        if (!base.Contains(touch.Position)) ClickedOutside?.Invoke();
    }

    /// <summary>Plays the closing animation, then deactivates the window.</summary>
    public void Close()
    {
        if (!ActiveInHierarchy || isClosing) return;
        isClosing = true;
        Interactable = false;
        AnyOpenedOrClosed.Raise(false);
        Animate(0.16f, t =>
        {
            AnimatedScale = float.Lerp(1, 0.9f, t);
            Alpha = 1 - t;
        }).Then(() => Active = false);
    }

    protected internal override void Paint(Painter painter)
    {
        var own = painter.Transform;
        painter.Transform = Matrix3x2.Identity;
        if (BackdropColor.A > 0) painter.Rect(PixelBounds, BackdropColor.WithAlpha(BackdropColor.A * backdropOpacity));
        painter.Transform = own;
        base.Paint(painter);
    }

    private protected override void OnActivityChanged()
    {
        base.OnActivityChanged();
        if (ActiveInHierarchy)
        {
            Open();
            return;
        }
        Screen.Current.PressFilter.ReportHiddenWindow();
        if (!isClosing && BackdropColor.A > 0) BackdropFade.MarkHidden();
        ResetAnimation();
    }

    private void Open()
    {
        ResetAnimation();
        Screen.Current.PressFilter.IgnoreEscapeBriefly(IsOffer);
        AnyOpenedOrClosed.Raise(true);
        if (SkipsAnimation) return;
        var parts = Children.OfType<Element>().ToArray();
        var length = 0.32f + 0.05f * parts.Length;
        var isDark = BackdropFade.IsAlreadyDark;
        Animate(length, Pose);
        // The window may be drawn before the first step of the animation.
        Pose(0);

        void Pose(float t)
        {
            var time = t * length;
            backdropOpacity = isDark ? 1 : BackdropFade.OpacityAfter(time);
            AnimatedScale = EaseWithOvershoot(0.8f, 1.04f, time / 0.32f);
            for (var i = 0; i < parts.Length; i++) parts[i].AnimatedScale = EaseWithOvershoot(0.9f, OvershootScale(parts[i]), (time - 0.05f * i) / 0.3f);
        }
    }

    /// <summary>The largest scale of a part in the opening animation. A large part grows by a few units only, to stay within the window.</summary>
    private static float OvershootScale(Element part) => 1 + MathF.Min(0.05f, 10 / MathF.Max(1, MathF.Max(part.Width, part.Height)));

    /// <summary>Grows from the first scale to the second, which is above 1, then shrinks to 1.</summary>
    private static float EaseWithOvershoot(float from, float over, float t) => t switch
    {
        <= 0 => from,
        < 0.65f => float.Lerp(from, over, Eases.OutQuad(t / 0.65f)),
        < 1 => float.Lerp(over, 1, Eases.InOutQuad((t - 0.65f) / 0.35f)),
        _ => 1,
    };

    private Tween Animate(float seconds, Action<float> set)
    {
        motion?.Cancel();
        // In real time, as windows also open while the game is paused.
        return motion = World.Current.Tweens.Start(seconds, set, this).InRealTime();
    }

    private void ResetAnimation()
    {
        motion?.Cancel();
        if (isClosing)
        {
            isClosing = false;
            Interactable = true;
            Alpha = 1;
            // If a parent was hidden during the closing animation, the window is still active. It must not reappear with that parent.
            Active = false;
        }
        AnimatedScale = 1;
        backdropOpacity = 1;
        foreach (var child in Children)
        {
            if (child is Element part) part.AnimatedScale = 1;
        }
    }
}
