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

    public Image(string name, string spriteName) : base(name) => sprite = World.Current.Assets.GetSprite(spriteName);

    /// <summary>Null to draw nothing.</summary>
    public Sprite? Sprite
    {
        get => sprite;
        set => SetLayoutProperty(ref sprite, value);
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>If true, the sprite's borders grow with the height of the element. If false, they keep their original size.</summary>
    public bool ScalesBordersWithHeight { get; set; }

    /// <summary>Draws the sprite as large as possible within the element, without distorting it.</summary>
    public bool KeepsAspectRatio { get; set; }

    /// <summary>Scales the sprite to cover the whole element without distorting it, and crops the rest.</summary>
    public bool CropsToFill { get; set; }

    /// <summary>The fraction of the sprite that is visible, from 0 to 1. <see cref="FillOrigin"/> decides at which side the visible part starts.</summary>
    public float VisibleFraction { get; set; } = 1;

    public FillOrigin FillOrigin { get; set; } = FillOrigin.Right;

    public bool IsGrey { get; set; }

    public override Point MeasureContent(float width) => sprite?.Size ?? default(Point);

    /// <summary>The sprite to draw in the current state. The size of the element still depends on <see cref="Sprite"/>.</summary>
    private protected virtual Sprite? CurrentSprite => sprite;

    protected internal override void Paint(Painter painter)
    {
        if (CurrentSprite is not { } sprite || VisibleFraction <= 0) return;
        var area = new SKRect(0, 0, Width, Height);
        if (KeepsAspectRatio) area = area.AspectFit(new SKSize(sprite.Size.X, sprite.Size.Y));
        if (CropsToFill) area = ScaleToFill(area, sprite.Size);
        if (VisibleFraction >= 1 && !IsGrey && !CropsToFill)
        {
            DrawSprite(painter, sprite, area);
            return;
        }
        using (painter.Save())
        {
            if (IsGrey) painter.UseGreyscale();
            if (CropsToFill) painter.Clip(new SKRect(0, 0, Width, Height));
            if (VisibleFraction < 1 && FillOrigin == FillOrigin.Radial) ClipToVisibleSector(painter, sprite, area);
            else if (VisibleFraction < 1) painter.Clip(GetVisibleArea(area));
            DrawSprite(painter, sprite, area);
        }
    }

    /// <summary>Clips to the visible part of a radial fill. If more than half is visible, draws the right half and clips to the rest.</summary>
    private void ClipToVisibleSector(Painter painter, Sprite sprite, SKRect area)
    {
        var right = area with { Left = area.MidX };
        if (VisibleFraction > 0.5f)
        {
            // More than half of the circular fill is visible, so the right half is complete. Draw this half separately, because a rectangular clip is much
            // faster than a path.
            using var _ = painter.Save();
            painter.Clip(right);
            DrawSprite(painter, sprite, area);
        }
        painter.Clip(VisibleFraction > 0.5f ? area with { Right = area.MidX } : right);
        var (transformBefore, clipSize) = (painter.Transform, area.Width + area.Height);
        painter.Translate(area.MidX, area.MidY);
        painter.PrependTransform(Matrix3x2.CreateRotation(MathF.PI - VisibleFraction * MathF.Tau));
        painter.Clip(new SKRect(0, -clipSize, clipSize, clipSize));
        painter.Transform = transformBefore;
    }

    private void DrawSprite(Painter painter, Sprite sprite, SKRect area)
    {
        if (sprite.Border.IsEmpty || KeepsAspectRatio || CropsToFill) painter.DrawSprite(sprite, area, Color);
        else painter.DrawNineSliceSprite(sprite, area, Color, ScalesBordersWithHeight ? area.Height / sprite.Size.Y : 1);
    }

    private static SKRect ScaleToFill(SKRect area, Point imageSize)
    {
        var scale = MathF.Max(area.Width / imageSize.X, area.Height / imageSize.Y) / 2;
        return new SKRect(area.MidX - imageSize.X * scale, area.MidY - imageSize.Y * scale, area.MidX + imageSize.X * scale, area.MidY + imageSize.Y * scale);
    }

    private SKRect GetVisibleArea(SKRect area) => FillOrigin == FillOrigin.Left
        ? area with { Right = area.Left + area.Width * VisibleFraction }
        : area with { Left = area.Right - area.Width * VisibleFraction };
}

/// <summary>Where a partial fill starts. <see cref="Radial"/> starts at the bottom and runs counter-clockwise around the centre.</summary>
public enum FillOrigin { Right, Left, Radial }
