using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Sets a value by its knob. It grows from the right.</summary>
public sealed class Slider : Element, IPress, IDrag
{
    private readonly Sprite track;
    private readonly Sprite fill;
    private readonly Sprite knob;
    private float value;

    public Slider(string name, SliderLook look) : base(name)
    {
        track = World.Current.Assets.Sprite(look.Track);
        fill = World.Current.Assets.Sprite(look.Fill);
        knob = World.Current.Assets.Sprite(look.Knob);
        IsTarget = true;
    }

    /// <summary>0 to 1.</summary>
    public float Value
    {
        get => value;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (this.value == value) return;
            this.value = value;
            Guard.RunAll(Changed, value);
        }
    }

    /// <summary>Hears the new value, whoever changed it.</summary>
    public List<Action<float>> Changed { get; } = [];

    public override Point Natural(float width) => (240, knob.Size.Y);

    protected internal override void Paint(Painter painter)
    {
        var scale = Scaled;
        var at = Width - Ends - value * (Width - 2 * Ends);
        var (high, wide) = (track.Size.Y * scale, knob.Size.X * scale);
        var top = (Height - high) / 2;
        painter.Sliced(track, SKRect.Create(0, top, Width, high), Color.White, scale);
        if (value > 0) painter.Sliced(fill, new SKRect(MathF.Min(at, Width - fill.Size.X * scale / 2), top, Width, top + high), Color.White, scale);
        painter.Sprite(knob, SKRect.Create(at - wide / 2, 0, wide, Height), Color.White);
    }

    /// <summary>The height of the slider is that of its knob.</summary>
    private float Scaled => Height / knob.Size.Y;

    /// <summary>The knob's middle stays this far from the ends of the track.</summary>
    private float Ends => knob.Size.X * Scaled / 4;

    void IPress.Down(Touch touch) => Follow(touch);

    void IDrag.Drag(Touch touch) => Follow(touch);

    private void Follow(Touch touch)
    {
        if (IsUsable) Value = (Width - Ends - FromScreen(touch.Place).X) / (Width - 2 * Ends);
    }
}

public sealed record SliderLook(string Track, string Fill, string Knob);
