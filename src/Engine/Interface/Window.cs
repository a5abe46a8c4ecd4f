using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// A panel that stands before everything else: it darkens what lies behind and keeps touches from it.
/// Switching it on opens it with a motion, its parts following one after the other; <see cref="Close"/> is the way back.
/// </summary>
public class Window(string name, Look look) : Panel(name, look), IPress
{
    private static readonly WorldLocal<Signal<bool>> turnedSlot = new(() => new Signal<bool>());

    private Tween? motion;
    private float darkness = 1;
    private bool closing;

    /// <summary>Any window opens (true) or closes: for what all of them have in common.</summary>
    public static Signal<bool> Turned => turnedSlot.Value;

    /// <summary>Laid over all that is behind.</summary>
    public Color Ground { get; set; } = Color.Hex("#1E0A4A").WithAlpha(0.6f);

    /// <summary>Opens without its motion, for players who want little of that.</summary>
    public bool IsStill { get; set; }

    /// <summary>What a touch beside the window does; nothing unless set.</summary>
    public Action? Beside { get; set; }

    /// <summary>Opens by itself, and whoever closes it gives something up. So no button of it counts before it can have been seen.</summary>
    public bool IsOffer { get; init; }

    /// <summary>Still seen, but on its way out.</summary>
    public bool IsClosing => closing;

    internal override SKRect Reach => new(0, 0, Screen.Current.Pixels.X, Screen.Current.Pixels.Y);

    public override bool Contains(Point pixel) => true;

    void IPress.Click(Touch touch)
    {
        if (!base.Contains(touch.Place)) Beside?.Invoke();
    }

    /// <summary>Shrinks and fades, then switches the window off.</summary>
    public void Close()
    {
        if (!ActiveInHierarchy || closing) return;
        closing = true;
        Interactable = false;
        Turned.Raise(false);
        Move(0.16f, t =>
        {
            Grown = float.Lerp(1, 0.9f, t);
            Alpha = 1 - t;
        }).Then(() => Active = false);
    }

    protected internal override void Paint(Painter painter)
    {
        var own = painter.Transform;
        painter.Transform = Matrix3x2.Identity;
        if (Ground.A > 0) painter.Rect(Reach, Ground.WithAlpha(Ground.A * darkness));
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
        if (!closing && Ground.A > 0) Dusk.Leave();
        Rest();
    }

    private void Open()
    {
        Rest();
        Screen.Current.Attention.HoldEscape(IsOffer);
        Turned.Raise(true);
        if (IsStill) return;
        var parts = Children.OfType<Element>().ToArray();
        var length = 0.32f + 0.05f * parts.Length;
        var isDark = Dusk.HasFallen;
        Move(length, Pose);
        // The first picture may come before the first step of the motion.
        Pose(0);

        void Pose(float t)
        {
            var time = t * length;
            darkness = isDark ? 1 : Dusk.After(time);
            Grown = Grow(0.8f, 1.04f, time / 0.32f);
            for (var i = 0; i < parts.Length; i++) parts[i].Grown = Grow(0.9f, Swell(parts[i]), (time - 0.05f * i) / 0.3f);
        }
    }

    /// <summary>How far a part overshoots: a large one only by a few units, or it would spill over the frame.</summary>
    private static float Swell(Element part) => 1 + MathF.Min(0.05f, 10 / MathF.Max(1, MathF.Max(part.Width, part.Height)));

    /// <summary>From one size over another to 1.</summary>
    private static float Grow(float from, float over, float t) => t switch
    {
        <= 0 => from,
        < 0.65f => float.Lerp(from, over, Eases.OutQuad(t / 0.65f)),
        < 1 => float.Lerp(over, 1, Eases.InOutQuad((t - 0.65f) / 0.35f)),
        _ => 1,
    };

    private Tween Move(float seconds, Action<float> set)
    {
        motion?.Cancel();
        // Windows also open while the game's time stands still.
        return motion = World.Current.Tweens.To(seconds, set, this).InRealTime();
    }

    private void Rest()
    {
        motion?.Cancel();
        if (closing)
        {
            closing = false;
            Interactable = true;
            Alpha = 1;
            // What stood around it may have vanished first, and must not bring it back.
            Active = false;
        }
        Grown = 1;
        darkness = 1;
        foreach (var child in Children)
        {
            if (child is Element part) part.Grown = 1;
        }
    }
}
