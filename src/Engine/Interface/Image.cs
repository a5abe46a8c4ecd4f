using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Draws a sprite. If the sprite has borders, only its middle is stretched. Without a requested size, the element is as large as its sprite.
/// </summary>
public class Image : Element
{
    private Sprite? sprite;

    public Image(string name, Sprite? sprite = null) : base(name) => this.sprite = sprite;

    public Image(string name, string picture) : base(name) => sprite = World.Current.Assets.Sprite(picture);

    /// <summary>Null draws nothing.</summary>
    public Sprite? Sprite
    {
        get => sprite;
        set => Change(ref sprite, value);
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>If true, only the width stretches. A different height scales the whole sprite, including its borders.</summary>
    public bool ScalesWithHeight { get; set; }

    /// <summary>Draws the sprite as large as possible within the element, without distorting it.</summary>
    public bool KeepAspect { get; set; }

    /// <summary>Scales the sprite to cover the whole element without distorting it, and crops the rest.</summary>
    public bool CropsToFill { get; set; }

    /// <summary>The visible fraction of the sprite, 0 to 1. Starts at the side that <see cref="FillFrom"/> says.</summary>
    public float Fill { get; set; } = 1;

    public FillFrom FillFrom { get; set; } = FillFrom.Right;

    public bool IsGrey { get; set; }

    public override Point NaturalSize(float width) => sprite?.Size ?? default(Point);

    /// <summary>The sprite to draw in the current state. The size of the element still depends on <see cref="Sprite"/>.</summary>
    private protected virtual Sprite? CurrentSprite => sprite;

    protected internal override void Paint(Painter painter)
    {
        if (CurrentSprite is not { } sprite || Fill <= 0) return;
        var area = new SKRect(0, 0, Width, Height);
        if (KeepAspect) area = area.AspectFit(new SKSize(sprite.Size.X, sprite.Size.Y));
        if (CropsToFill) area = ScaleToFill(area, sprite.Size);
        if (Fill >= 1 && !IsGrey && !CropsToFill)
        {
            DrawSprite(painter, sprite, area);
            return;
        }
        using (painter.Save())
        {
            if (IsGrey) painter.UseGreyscale();
            if (CropsToFill) painter.Clip(new SKRect(0, 0, Width, Height));
            if (Fill < 1 && FillFrom == FillFrom.Round) ClipRadialFill(painter, sprite, area);
            else if (Fill < 1) painter.Clip(GetFilledArea(area));
            DrawSprite(painter, sprite, area);
        }
    }

    /// <summary>
    /// Prepares a <see cref="FillFrom.Round"/> fill: draws the right half if it is complete, and clips to what remains to be drawn.
    /// Two rectangular clips are much cheaper than a path.
    /// </summary>
    private void ClipRadialFill(Painter painter, Sprite picture, SKRect area)
    {
        var right = area with { Left = area.MidX };
        if (Fill > 0.5f)
        {
            using var _ = painter.Save();
            painter.Clip(right);
            DrawSprite(painter, picture, area);
        }
        painter.Clip(Fill > 0.5f ? area with { Right = area.MidX } : right);
        var (upright, far) = (painter.Transform, area.Width + area.Height);
        painter.Move(area.MidX, area.MidY);
        painter.Concat(Matrix3x2.CreateRotation(MathF.PI - Fill * MathF.Tau));
        painter.Clip(new SKRect(0, -far, far, far));
        painter.Transform = upright;
    }

    private void DrawSprite(Painter painter, Sprite picture, SKRect area)
    {
        if (picture.Border.IsEmpty || KeepAspect || CropsToFill) painter.Sprite(picture, area, Color);
        else painter.SlicedSprite(picture, area, Color, ScalesWithHeight ? area.Height / picture.Size.Y : 1);
    }

    private static SKRect ScaleToFill(SKRect area, Point picture)
    {
        var scale = MathF.Max(area.Width / picture.X, area.Height / picture.Y) / 2;
        return new SKRect(area.MidX - picture.X * scale, area.MidY - picture.Y * scale, area.MidX + picture.X * scale, area.MidY + picture.Y * scale);
    }

    private SKRect GetFilledArea(SKRect area) => FillFrom == FillFrom.Left
        ? area with { Right = area.Left + area.Width * Fill }
        : area with { Left = area.Right - area.Width * Fill };
}

/// <summary>Where a partial fill starts. <see cref="Round"/> starts at the bottom and runs counter-clockwise around the centre.</summary>
public enum FillFrom { Right, Left, Round }
