using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Shows content that is too tall to fit. The player scrolls it by dragging or with the mouse wheel.</summary>
public sealed class ScrollView : Element, IDragHandler, IMouseWheelHandler
{
    private const float DistancePerWheelStep = 90;

    /// <summary>At a lower speed, in units per second, the content seems to stand still.</summary>
    private const float MinNoticeableSpeed = 120;

    private readonly Sprite? thumbSprite;
    private float scrollSpeed;
    private float thumbAlpha;
    private bool isDragged;

    /// <param name="thumbSpriteName">The sprite of the scrollbar at the left edge. Null for no scrollbar.</param>
    public ScrollView(string name, string? thumbSpriteName = null) : base(name)
    {
        if (thumbSpriteName != null) this.thumbSprite = World.Current.Assets.GetSprite(thumbSpriteName);
        ClipsContent = true;
        BlocksTouches = true;
        Add(new ScrollUpdater());
    }

    /// <summary>The element that is scrolled, such as a <see cref="Column"/> or a long <see cref="Label"/>.</summary>
    public required Element Content
    {
        get;
        init
        {
            field = value;
            Add(value);
            if (value.Anchor == Anchor.Centre) value.Anchor = Anchor.StretchAlongTop;
        }
    }

    /// <summary>The <see cref="ScrollOffset"/> at the end of the content. 0 if all of the content fits into the view.</summary>
    public float MaxScrollOffset => MathF.Max(0, Content.Height - Height);

    /// <summary>
    /// The distance scrolled from the start of the content. Below 0 or above <see cref="MaxScrollOffset"/> while the content is pulled beyond its ends.
    /// </summary>
    public float ScrollOffset
    {
        get => Content.Position.Y;
        set => Content.Position = new Vector2(0, value);
    }

    /// <summary>The scroll position: 1 at the start of the content, 0 at its end.</summary>
    public float RemainingScrollFraction
    {
        get => MaxScrollOffset <= 0 ? 1 : 1 - Math.Clamp(ScrollOffset / MaxScrollOffset, 0, 1);
        set
        {
            scrollSpeed = 0;
            ScrollOffset = (1 - Math.Clamp(value, 0, 1)) * MaxScrollOffset;
        }
    }

    /// <summary>Scrolls just far enough to show the whole element, or its top if it is taller than the view.</summary>
    public void ScrollToElement(Element element)
    {
        var top = Content.FromScreen(element.ToScreen((0, 0))).Y;
        var bottom = Content.FromScreen(element.ToScreen(element.Size)).Y;
        scrollSpeed = 0;
        ScrollOffset = Math.Clamp(MathF.Min(MathF.Max(ScrollOffset, bottom - Height), top), 0, MaxScrollOffset);
    }

    protected internal override void PaintOverChildren(Painter painter)
    {
        if (thumbSprite == null || thumbAlpha <= 0 || MaxScrollOffset <= 0) return;
        var length = MathF.Max(thumbSprite.Size.Y, Height * Height / (Height + MaxScrollOffset));
        var top = (1 - RemainingScrollFraction) * (Height - length);
        painter.DrawNineSliceSprite(thumbSprite, SKRect.Create(6, top, thumbSprite.Size.X, length), Color.White.WithAlpha(thumbAlpha));
    }

    /// <summary>Stops the movement that continues after a drag. Returns false if the player couldn't notice any movement.</summary>
    internal bool StopMovement()
    {
        var wasMoving = MathF.Abs(scrollSpeed) > MinNoticeableSpeed;
        scrollSpeed = 0;
        return wasMoving;
    }

    bool IDragHandler.AcceptsDrag(Touch touch) => MathF.Abs(touch.TotalMovement.Y) >= MathF.Abs(touch.TotalMovement.X);

    void IDragHandler.HandleDragStart(Touch touch)
    {
        isDragged = true;
        scrollSpeed = 0;
    }

    void IDragHandler.Drag(Touch touch)
    {
        var distance = FromScreen(touch.Position - touch.FrameMovement).Y - FromScreen(touch.Position).Y;
        var isBeyondEnd = ScrollOffset < 0 || ScrollOffset > MaxScrollOffset;
        ScrollOffset += isBeyondEnd ? distance * 0.4f : distance;
        scrollSpeed = float.Lerp(scrollSpeed, distance * 60, 0.4f);
    }

    void IDragHandler.HandleDragEnd(Touch touch) => isDragged = false;

    void IMouseWheelHandler.HandleMouseWheel(float steps)
    {
        scrollSpeed = 0;
        ScrollOffset = Math.Clamp(ScrollOffset - steps * DistancePerWheelStep, 0, MaxScrollOffset);
        thumbAlpha = 1;
    }

    /// <summary>Continues the movement after a drag, and moves the content back if it was pulled beyond its ends.</summary>
    private void UpdateScrolling()
    {
        thumbAlpha = isDragged || scrollSpeed != 0 ? 1 : MathF.Max(0, thumbAlpha - 0.03f);
        if (isDragged)
        {
            // If the finger stops before it is lifted, the content must not keep scrolling. So reduce the speed in each frame.
            scrollSpeed *= 0.9f;
            return;
        }
        var end = Math.Clamp(ScrollOffset, 0, MaxScrollOffset);
        if (end != ScrollOffset)
        {
            scrollSpeed *= 0.7f;
            var next = float.Lerp(ScrollOffset + scrollSpeed / 60, end, 0.2f);
            ScrollOffset = MathF.Abs(next - end) < 0.5f ? end : next;
            if (ScrollOffset == end) scrollSpeed = 0;
            return;
        }
        if (scrollSpeed == 0) return;
        ScrollOffset += scrollSpeed / 60;
        scrollSpeed *= 0.95f;
        if (MathF.Abs(scrollSpeed) < 5) scrollSpeed = 0;
    }

    private sealed class ScrollUpdater : Component, ILateUpdate
    {
        /// <summary>Stops the movement when the list is hidden. Otherwise, the list would continue to scroll when it is shown again.</summary>
        protected override void OnDisabled() => ((ScrollView)Object).scrollSpeed = 0;

        public void LateUpdate() => ((ScrollView)Object).UpdateScrolling();
    }
}
