using SkiaSharp;

namespace Tarnvik.Account;

/// <summary>
/// Draws a player's avatar and its frame, scaled to fit, and optionally the cover image behind them. An unknown key gives the default appearance.
/// </summary>
public sealed class IdentityView : Element
{
    private Sprite? avatar, frame, cover;
    private (float Portrait, float Mask) portraitBounds;

    public IdentityView(string name, int key = IdentityKey.DefaultKey) : base(name) => SetVisualKey(key);

    public bool showCover { get; init; }

    /// <summary>The ID of the appearance that was set. If this ID is unknown, the default appearance is drawn.</summary>
    public int RawKey { get; private set; }

    public bool IsKnown => IdentityKey.IsValid(RawKey);

    public void SetVisualKey(int key)
    {
        RawKey = key;
        var appearance = IdentityKey.DisplayOrDefault(key);
        avatar = IdentityArtCatalog.Avatar(appearance.avatar);
        frame = IdentityArtCatalog.Frame(appearance.frame);
        cover = IdentityArtCatalog.Cover(appearance.cover);
        portraitBounds = IdentityArtCatalog.Bounds(appearance.frame);
    }

    /// <summary>Sets the appearance from a text that the server has sent. If the text isn't a number, the default appearance is shown.</summary>
    public void SetVisualKeyString(string key) => SetVisualKey(Net.ServerResponseRecord.TryParseInt(key, out var number) ? number : 0);

    public void Clear() => SetVisualKey(0);

    /// <summary>Draws a horizontal strip from the middle of a player's background image. Only the strip's upper corners are round.</summary>
    internal static void PaintCoverBand(Painter painter, Point size, int key)
    {
        const float CornerRadius = 26, Opacity = 0.7f, Zoom = 1.04f;
        if (IdentityArtCatalog.Cover(IdentityKey.DisplayOrDefault(key).cover) is not { } cover) return;
        var coverSize = cover.Size * (size.X / cover.Size.X * Zoom);
        var coverArea = SKRect.Create((size.X - coverSize.X) / 2, (size.Y - coverSize.Y) / 2, coverSize.X, coverSize.Y);
        using (painter.Save())
        {
            painter.Clip(SKRect.Create(size.X, size.Y));
            painter.Clip(SKRect.Create(size.X, size.Y + CornerRadius), CornerRadius);
            painter.DrawSprite(cover, coverArea, Color.FromHex("#D8CCF8").WithAlpha(Opacity));
        }
    }

    protected override void Paint(Painter painter)
    {
        if (showCover && cover != null) painter.DrawSprite(cover, new SKRect(0, 0, Width, Height), Color.White);
        using (painter.Save())
        {
            var mask = Square(portraitBounds.Mask);
            painter.Clip(mask, mask.Width / 2);
            if (avatar != null) painter.DrawSprite(avatar, Square(portraitBounds.Portrait), Color.White);
        }
        if (frame != null) painter.DrawSprite(frame, Square(1), Color.White);
    }

    private SKRect Square(float sizeRatio)
    {
        const float RatioOnCover = 0.9f;
        var side = MathF.Min(Width, Height) * sizeRatio * (showCover ? RatioOnCover : 1);
        return SKRect.Create((Width - side) / 2, (Height - side) / 2, side, side);
    }
}
