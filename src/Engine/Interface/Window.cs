using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A panel that stands before everything else: it darkens what lies behind and keeps touches from it.
/// Switching it on opens it with a motion, its parts following one after the other; <see cref="Close"/> is the way back.
/// </summary>
public class Window(string name, PanelStyle look) : Panel(name, look), IPressHandler
{
    private static readonly WorldLocal<Signal<bool>> anyOpenedOrClosed = new(() => new Signal<bool>());

    private Tween? motion;
    private float backdropOpacity = 1;
    private bool isClosing;

    /// <summary>Any window opens (true) or closes: for what all of them have in common.</summary>
    public static Signal<bool> AnyOpenedOrClosed => anyOpenedOrClosed.Value;

    /// <summary>Laid over all that is behind.</summary>
    public Color BackdropColor { get; set; } = Color.Hex("#1E0A4A").WithAlpha(0.6f);

    /// <summary>Opens without its motion, for players who want little of that.</summary>
    public bool SkipsAnimation { get; set; }

    /// <summary>What a touch beside the window does; nothing unless set.</summary>
    public Action? ClickedOutside { get; set; }

    /// <summary>Opens by itself, and whoever closes it gives something up. So no button of it counts before it can have been seen.</summary>
    public bool IsOffer { get; init; }

    /// <summary>Still seen, but on its way out.</summary>
    public bool IsClosing => isClosing;

    internal override SKRect PixelBounds => new(0, 0, Screen.Current.PixelSize.X, Screen.Current.PixelSize.Y);

    public override bool Contains(Point pixel) => true;

    void IPressHandler.Click(Touch touch)
    {
        if (!base.Contains(touch.Position)) ClickedOutside?.Invoke();
    }

    /// <summary>Shrinks and fades, then switches the window off.</summary>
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
        Screen.Current.Attention.Uncover();
        if (!isClosing && BackdropColor.A > 0) BackdropFade.MarkHidden();
        ResetAnimation();
    }

    private void Open()
    {
        ResetAnimation();
        Screen.Current.Attention.HoldEscape(IsOffer);
        AnyOpenedOrClosed.Raise(true);
        if (SkipsAnimation) return;
        var parts = Children.OfType<Element>().ToArray();
        var length = 0.32f + 0.05f * parts.Length;
        var isDark = BackdropFade.IsAlreadyDark;
        Animate(length, Pose);
        // The first picture may come before the first step of the motion.
        Pose(0);

        void Pose(float t)
        {
            var time = t * length;
            backdropOpacity = isDark ? 1 : BackdropFade.OpacityAfter(time);
            AnimatedScale = EaseWithOvershoot(0.8f, 1.04f, time / 0.32f);
            for (var i = 0; i < parts.Length; i++) parts[i].AnimatedScale = EaseWithOvershoot(0.9f, OvershootScale(parts[i]), (time - 0.05f * i) / 0.3f);
        }
    }

    /// <summary>How far a part overshoots: a large one only by a few units, or it would spill over the frame.</summary>
    private static float OvershootScale(Element part) => 1 + MathF.Min(0.05f, 10 / MathF.Max(1, MathF.Max(part.Width, part.Height)));

    /// <summary>From one size over another to 1.</summary>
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
        // Windows also open while the game's time stands still.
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
            // What stood around it may have vanished first, and must not bring it back.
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
