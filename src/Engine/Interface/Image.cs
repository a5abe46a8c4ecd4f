using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>A picture, stretched between its borders if it has any. Without a size it is as large as its sprite.</summary>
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

    /// <summary>Another height scales the whole picture, borders too.</summary>
    public bool ScalesWithHeight { get; set; }

    /// <summary>As large as fits without changing the proportions.</summary>
    public bool KeepAspect { get; set; }

    /// <summary>As small as covers the whole element without changing the proportions; the rest is cut off.</summary>
    public bool CropsToFill { get; set; }

    /// <summary>The visible share, 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    public FillFrom FillFrom { get; set; } = FillFrom.Right;

    /// <summary>Drawn without its colours.</summary>
    public bool IsGrey { get; set; }

    public override Point NaturalSize(float width) => sprite?.Size ?? default(Point);

    /// <summary>What is drawn just now; the size goes by <see cref="Sprite"/>.</summary>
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

    /// <summary>Draws the right half when that is full, and clips to what remains: two rectangles cost far less than a path.</summary>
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

/// <summary>Where a fill begins. <see cref="Round"/> goes round the middle, from the bottom against the clock.</summary>
public enum FillFrom { Right, Left, Round }
