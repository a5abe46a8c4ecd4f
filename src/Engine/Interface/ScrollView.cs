using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Shows a part of content that is higher than the view. The player scrolls it by dragging or with the mouse wheel.
/// It keeps moving after a drag, and can be pulled a little beyond its ends.
/// </summary>
public sealed class ScrollView : Element, IDragHandler, IWheelHandler, IPressHandler
{
    private const float WheelStep = 90;

    private readonly Sprite? thumb;
    private float speed;
    private float thumbAlpha;
    private bool isDragged;

    /// <param name="thumb">The sprite of the scrollbar at the left edge. Null for no scrollbar.</param>
    public ScrollView(string name, string? thumb = null) : base(name)
    {
        if (thumb != null) this.thumb = World.Current.Assets.Sprite(thumb);
        Clips = true;
        BlocksTouches = true;
        Add(new Mover());
    }

    /// <summary>The element that is scrolled, usually a <see cref="Column"/>.</summary>
    public required Element Content
    {
        get;
        init
        {
            field = value;
            Add(value);
            if (value.Anchor == Anchor.Centre) value.Anchor = Anchor.TopEdge;
        }
    }

    /// <summary>The largest <see cref="ScrollOffset"/>, at the end of the content.</summary>
    public float Range => MathF.Max(0, Content.Height - Height);

    /// <summary>
    /// The distance scrolled from the start of the content. Below 0 or above <see cref="Range"/> while the content is pulled beyond its ends.
    /// </summary>
    public float ScrollOffset
    {
        get => Content.Position.Y;
        set => Content.Position = new Vector2(0, value);
    }

    /// <summary>The scroll position: 1 at the start of the content, 0 at its end.</summary>
    public float Value
    {
        get => Range <= 0 ? 1 : 1 - Math.Clamp(ScrollOffset / Range, 0, 1);
        set
        {
            speed = 0;
            ScrollOffset = (1 - Math.Clamp(value, 0, 1)) * Range;
        }
    }

    /// <summary>Scrolls just far enough to show the whole element, or its top if it is higher than the view.</summary>
    public void ScrollTo(Element row)
    {
        var top = Content.FromScreen(row.ToScreen((0, 0))).Y;
        var foot = Content.FromScreen(row.ToScreen(row.Size)).Y;
        speed = 0;
        ScrollOffset = Math.Clamp(MathF.Min(MathF.Max(ScrollOffset, foot - Height), top), 0, Range);
    }

    protected internal override void PaintOverChildren(Painter painter)
    {
        if (thumb == null || thumbAlpha <= 0 || Range <= 0) return;
        var length = MathF.Max(thumb.Size.Y, Height * Height / (Height + Range));
        var top = (1 - Value) * (Height - length);
        painter.SlicedSprite(thumb, SKRect.Create(6, top, thumb.Size.X, length), Color.White.WithAlpha(thumbAlpha));
    }

    // A touch stops content that is still moving.
    void IPressHandler.Down(Touch touch) => speed = 0;

    bool IDragHandler.AcceptsDrag(Touch touch) => MathF.Abs(touch.TotalDelta.Y) >= MathF.Abs(touch.TotalDelta.X);

    void IDragHandler.DragBegin(Touch touch)
    {
        isDragged = true;
        speed = 0;
    }

    void IDragHandler.Drag(Touch touch)
    {
        var by = FromScreen(touch.Position - touch.Delta).Y - FromScreen(touch.Position).Y;
        var outside = ScrollOffset < 0 || ScrollOffset > Range;
        ScrollOffset += outside ? by * 0.4f : by;
        speed = float.Lerp(speed, by * 60, 0.4f);
    }

    void IDragHandler.DragEnd(Touch touch) => isDragged = false;

    void IWheelHandler.Wheel(float by)
    {
        speed = 0;
        ScrollOffset = Math.Clamp(ScrollOffset - by * WheelStep, 0, Range);
        thumbAlpha = 1;
    }

    /// <summary>Continues the movement after a drag, and moves the content back if it was pulled beyond its ends.</summary>
    private void UpdateScrolling()
    {
        thumbAlpha = isDragged || speed != 0 ? 1 : MathF.Max(0, thumbAlpha - 0.03f);
        if (isDragged)
        {
            // The speed fades while the finger rests, so content that was held still doesn't move on after the release.
            speed *= 0.9f;
            return;
        }
        var end = Math.Clamp(ScrollOffset, 0, Range);
        if (end != ScrollOffset)
        {
            speed *= 0.7f;
            var next = float.Lerp(ScrollOffset + speed / 60, end, 0.2f);
            ScrollOffset = MathF.Abs(next - end) < 0.5f ? end : next;
            if (ScrollOffset == end) speed = 0;
            return;
        }
        if (speed == 0) return;
        ScrollOffset += speed / 60;
        speed *= 0.95f;
        if (MathF.Abs(speed) < 5) speed = 0;
    }

    private sealed class Mover : Component, ILateUpdate
    {
        public void LateUpdate() => ((ScrollView)Object).UpdateScrolling();
    }
}
