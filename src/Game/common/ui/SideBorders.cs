using SkiaSharp;

namespace Tarnvik.Common;

/// <summary>
/// Fills the space on both sides of the background image in a wide app window: a golden post, then tiled arches with sweets in them.
/// The sky in the arches has a colour that matches the background image.
/// </summary>
public sealed class SideBorders : Element
{
    /// <summary>The width between the posts in a level. It is larger than the background image, because boards can be wider than that.</summary>
    public const float LevelOpeningWidth = 900;

    /// <summary>The post's width, and how far its shadow extends on each side. It overlaps the framed image slightly to hide the soft edge.</summary>
    private const float PostWidth = 60, ShadowWidth = 12, Overlap = 1;

    /// <summary>The width of the wall on each side of an arch, and the height of the window sill on which the sweets stand.</summary>
    private const float WallWidth = 40, SillY = 1002;

    private readonly float opening;
    private readonly Sprite post = Picture("side_post"), bay = Picture("side_bay");
    private readonly Sprite[] sweets = [Picture("side_vase"), Picture("side_jar")];

    /// <param name="opening">The visible width between the posts. An app window that is narrower shows no posts.</param>
    public SideBorders(float opening = BackgroundImage.ImageWidth) : base("sides")
    {
        this.opening = opening;
        Anchor = Anchor.Window;
        Touchable = false;
    }

    /// <summary>The sprite sheets that a scene must keep loaded for the borders. None if the app window is too narrow to show them.</summary>
    public static string[] Sheets => Screen.Current.PixelSize is var window && window.X * 1280 > window.Y * BackgroundImage.ImageWidth ? ["sides"] : [];

    public Color SkyColor { get; set; } = Color.Hex("#8FD0FF");

    private static Sprite Picture(string name) => World.Current.Assets.Sprite(name);

    protected override void Paint(Painter painter)
    {
        var scale = Height / 1280;
        var between = opening - 2 * Overlap;
        var room = (Width / scale - between) / 2;
        if (room <= Overlap) return;
        for (var side = -1; side <= 1; side += 2)
        {
            using var _ = painter.Save();
            painter.Scale(scale, scale);
            painter.Move(side < 0 ? room : room + between, 0);
            // The first arch begins behind the post. Neighbours overlap slightly, because their edges are soft.
            for (var (from, i) = (PostWidth / 2, 0); from < room; from += bay.Size.X - 1, i++)
            {
                var left = side < 0 ? -from - bay.Size.X : from;
                var thing = sweets[i % sweets.Length];
                painter.Rect(SKRect.Create(left + WallWidth, 0, bay.Size.X - 2 * WallWidth, SillY), SkyColor);
                Put(painter, bay, left, 0);
                Put(painter, thing, left + (bay.Size.X - thing.Size.X) / 2, SillY - thing.Size.Y);
            }
            Put(painter, post, (side < 0 ? -PostWidth : 0) - ShadowWidth, 0);
        }
    }

    private static void Put(Painter painter, Sprite sprite, float x, float y) =>
        painter.Sprite(sprite, SKRect.Create(x, y, sprite.Size.X, sprite.Size.Y), Color.White);
}
