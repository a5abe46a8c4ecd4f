using static Tarnvik.Minigames.MinigameUi;

namespace Tarnvik.Minigames;

/// <summary>A numbered pin in the pin minigame. When the player pulls it, it opens a pipe or clears the duck's way.</summary>
public sealed class PinHandle : Element
{
    private readonly Element shaft;
    private readonly Image rod, knob, badge;

    public PinHandle(int index, Vector2 position, bool isVertical, LocalizedTexts texts, Action onPull) : base($"Pin {index}")
    {
        Position = position;
        // A vertical pin has its handle at the top, so its touch area must be taller.
        Size = (124, isVertical ? 150 : 92);
        Add(new PinHandleInput(onPull, () => shaft!.ShakeAsUnavailable()));
        this.WithChildren(
            shaft = Rect("Pin Shaft", 0, 0, 120, 60).WithChildren(
                rod = Picture("Gold Pin", 0, 0, 108, 26, "pin_rod"),
                knob = Picture("Pin Handle", 47, 0, 50, 54, "pin_handle")),
            badge = Picture("Pin Number Badge", isVertical ? 42 : -13, isVertical ? 0 : 39, 56, 58, "button_round_blue").WithChildren(
                Label("Pin Number", 0, 2, 52, 50, 39, Skin.BlueButton.TextStyle, texts.Number(index + 1))));
        shaft.Rotation = isVertical ? 90 : 0;
    }

    /// <summary>
    /// True if a touch at this pixel is for this pin. If two pins overlap, the visible part of one has priority over the empty area around the other.
    /// </summary>
    public override bool Contains(Point pixel) =>
        IsPixelOnHandle(pixel) || base.Contains(pixel) && !Parent!.Children.Any(other => other is PinHandle pin && pin.IsPixelOnHandle(pixel));

    public void Show(bool isPulled, bool isAvailable)
    {
        BlocksTouches = isAvailable;
        rod.IsGrey = knob.IsGrey = badge.IsGrey = !isAvailable;
        shaft.Alpha = badge.Alpha = isPulled ? 0.5f : 1;
        shaft.Position = new(isPulled ? 59 : 0, 0);
        shaft.Scale = new(isPulled ? 0.45f : 1);
    }

    public void SlideOut(float progress)
    {
        shaft.Position = new(110 * Easings.OutCubic(progress), 0);
        shaft.Scale = new(1 - 0.45f * progress);
    }

    private bool IsPixelOnHandle(Point pixel) => rod.Contains(pixel) || knob.Contains(pixel) || badge.Contains(pixel);
}

/// <summary>Handles the touches on a pin. A tap, a horizontal drag or a diagonal drag pulls the pin. A vertical drag only makes the pin shake.</summary>
public sealed class PinHandleInput(Action onPull, Action onRefused) : Component, IPressHandler, IDragHandler
{
    /// <summary>If the finger moves less than this, the touch is a tap and not a drag.</summary>
    private const float MinDragPixels = 24;

    private bool dragging;

    public bool AcceptsDrag(Touch touch) => touch.TotalMovement.Length >= MinDragPixels;

    public void Down(Touch touch) => dragging = false;

    public void Up(Touch touch)
    {
        if (!dragging) onPull();
    }

    public void HandleDragStart(Touch touch) => dragging = true;

    public void HandleDragEnd(Touch touch)
    {
        if (MathF.Abs(touch.TotalMovement.X) >= MinDragPixels) onPull();
        else onRefused();
    }

    public void HandleDragCancel(Touch touch) { }
}
