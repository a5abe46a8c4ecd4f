using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Lets the player set a value by moving a knob, from 0 at the right to 1 at the left.</summary>
public sealed class Slider : Element, IPressHandler, IDragHandler
{
    private readonly Sprite track;
    private readonly Sprite fill;
    private readonly Sprite knob;
    private float value;

    public Slider(string name, SliderStyle look) : base(name)
    {
        track = World.Current.Assets.Sprite(look.Track);
        fill = World.Current.Assets.Sprite(look.Fill);
        knob = World.Current.Assets.Sprite(look.Knob);
        BlocksTouches = true;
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
            SafeCall.RunAll(Changed, value);
        }
    }

    /// <summary>Called with the new value, whether the player or code changed it.</summary>
    public List<Action<float>> Changed { get; } = [];

    public override Point NaturalSize(float width) => (240, knob.Size.Y);

    protected internal override void Paint(Painter painter)
    {
        var scale = DrawScale;
        var at = Width - EndInset - value * (Width - 2 * EndInset);
        var (high, wide) = (track.Size.Y * scale, knob.Size.X * scale);
        var top = (Height - high) / 2;
        painter.SlicedSprite(track, SKRect.Create(0, top, Width, high), Color.White, scale);
        if (value > 0) painter.SlicedSprite(fill, new SKRect(MathF.Min(at, Width - fill.Size.X * scale / 2), top, Width, top + high), Color.White, scale);
        painter.Sprite(knob, SKRect.Create(at - wide / 2, 0, wide, Height), Color.White);
    }

    /// <summary>The scale of the sprites. The knob is as high as the whole slider.</summary>
    private float DrawScale => Height / knob.Size.Y;

    /// <summary>The knob's centre stays this far from the ends of the track.</summary>
    private float EndInset => knob.Size.X * DrawScale / 4;

    void IPressHandler.Down(Touch touch) => MoveKnobTo(touch);

    void IDragHandler.Drag(Touch touch) => MoveKnobTo(touch);

    private void MoveKnobTo(Touch touch)
    {
        if (IsUsable) Value = (Width - EndInset - FromScreen(touch.Position).X) / (Width - 2 * EndInset);
    }
}

public sealed record SliderStyle(string Track, string Fill, string Knob);
