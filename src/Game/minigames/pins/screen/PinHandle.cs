using static Tarnvik.Minigames.UiKit;

namespace Tarnvik.Minigames;

/// <summary>A pin with its number.</summary>
public sealed class PinHandle : Element
{
    private readonly Element shaft;
    private readonly Image rod, knob, badge;

    public PinHandle(int index, Vector2 place, bool upright, LocalizedTexts words, Action pull) : base($"Pin {index}")
    {
        Position = place;
        // Its handle can be touched, too, where that is at the top.
        Size = (124, upright ? 150 : 92);
        Add(new PinHandleInput(pull, () => shaft!.Refuse()));
        this.With(
            shaft = Rect("Pin Shaft", 0, 0, 120, 60).With(
                rod = Picture("Gold Pin", 0, 0, 108, 26, "pin_rod"),
                knob = Picture("Pin Handle", 47, 0, 50, 54, "pin_handle")),
            badge = Picture("Pin Number Badge", upright ? 42 : -13, upright ? 0 : 39, 56, 58, "button_round_blue").With(
                Label("Pin Number", 0, 2, 52, 50, 39, Skin.BlueButton.TextStyle, words.Number(index + 1))));
        shaft.Rotation = upright ? 90 : 0;
    }

    /// <summary>Two pins under one tank touch each other. Each answers wherever it is seen, and around itself where no other is.</summary>
    public override bool Contains(Point pixel) =>
        IsVisibleAt(pixel) || base.Contains(pixel) && !Parent!.Children.Any(other => other is PinHandle pin && pin.IsVisibleAt(pixel));

    public void Show(bool pulled, bool available)
    {
        BlocksTouches = available;
        rod.IsGrey = knob.IsGrey = badge.IsGrey = !available;
        shaft.Alpha = badge.Alpha = pulled ? 0.5f : 1;
        shaft.Position = new(pulled ? 59 : 0, 0);
        shaft.Scale = new(pulled ? 0.45f : 1);
    }

    /// <summary>A share of the way out.</summary>
    public void SlideOut(float share)
    {
        shaft.Position = new(110 * Eases.OutCubic(share), 0);
        shaft.Scale = new(1 - 0.45f * share);
    }

    private bool IsVisibleAt(Point pixel) => rod.Contains(pixel) || knob.Contains(pixel) || badge.Contains(pixel);
}

/// <summary>A tap pulls a pin, and so does a drag to the side; after any other it shakes its head.</summary>
public sealed class PinHandleInput(Action pull, Action refuse) : Component, IPressHandler, IDragHandler
{
    /// <summary>In pixels. A hand that has slipped less far has tapped.</summary>
    private const float MinDragPixels = 24;

    private bool dragging;

    public bool AcceptsDrag(Touch touch) => touch.TotalDelta.Length >= MinDragPixels;

    public void Down(Touch touch) => dragging = false;

    public void Up(Touch touch)
    {
        if (!dragging) pull();
    }

    public void DragBegin(Touch touch) => dragging = true;

    public void DragEnd(Touch touch)
    {
        if (MathF.Abs(touch.TotalDelta.X) >= MinDragPixels) pull();
        else refuse();
    }

    public void DragCancel(Touch touch) { }
}
