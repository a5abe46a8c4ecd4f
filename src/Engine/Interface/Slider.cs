using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Lets the player set a value by moving a knob, from 0 at the right to 1 at the left.</summary>
public sealed class Slider : Element, IPressHandler, IDragHandler
{
    private readonly Sprite trackSprite;
    private readonly Sprite fillSprite;
    private readonly Sprite knobSprite;
    private float value;

    public Slider(string name, SliderStyle style) : base(name)
    {
        trackSprite = World.Current.Assets.GetSprite(style.TrackSpriteName);
        fillSprite = World.Current.Assets.GetSprite(style.FillSpriteName);
        knobSprite = World.Current.Assets.GetSprite(style.KnobSpriteName);
        BlocksTouches = true;
    }

    /// <summary>From 0 to 1.</summary>
    public float Value
    {
        get => value;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (this.value == value) return;
            this.value = value;
            SafeCall.RunAll(OnChanged, value);
        }
    }

    /// <summary>Called after every change, whether made by the player or by code. The argument is the new value.</summary>
    public List<Action<float>> OnChanged { get; } = [];

    public override Point MeasureContent(float width) => (240, knobSprite.Size.Y);

    protected internal override void Paint(Painter painter)
    {
        var scale = SpriteScale;
        var knobCentre = Width - MinKnobDistanceFromEnd - value * (Width - 2 * MinKnobDistanceFromEnd);
        var (trackHeight, knobWidth) = (trackSprite.Size.Y * scale, knobSprite.Size.X * scale);
        var top = (Height - trackHeight) / 2;
        painter.DrawNineSliceSprite(trackSprite, SKRect.Create(0, top, Width, trackHeight), Color.White, scale);
        if (value > 0)
            painter.DrawNineSliceSprite(
                fillSprite, new SKRect(MathF.Min(knobCentre, Width - fillSprite.Size.X * scale / 2), top, Width, top + trackHeight), Color.White, scale);
        painter.DrawSprite(knobSprite, SKRect.Create(knobCentre - knobWidth / 2, 0, knobWidth, Height), Color.White);
    }

    /// <summary>The scale at which the knob is as tall as the slider.</summary>
    private float SpriteScale => Height / knobSprite.Size.Y;

    /// <summary>The distance between the knob's centre and the end of the track when the value is 0 or 1.</summary>
    private float MinKnobDistanceFromEnd => knobSprite.Size.X * SpriteScale / 4;

    void IPressHandler.Down(Touch touch) => MoveKnobTo(touch);

    void IDragHandler.Drag(Touch touch) => MoveKnobTo(touch);

    private void MoveKnobTo(Touch touch)
    {
        if (IsUsable) Value = (Width - MinKnobDistanceFromEnd - FromScreen(touch.Position).X) / (Width - 2 * MinKnobDistanceFromEnd);
    }
}

public sealed record SliderStyle(string TrackSpriteName, string FillSpriteName, string KnobSpriteName);
