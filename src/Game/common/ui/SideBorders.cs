using SkiaSharp;

namespace Tarnvik.Common;

/// <summary>
/// Frames the picture in a wide window: a golden post at each side, and from there to the window's edge the bays of a tiled
/// arcade, with sweets in them. It stands still. Its arches are open to the air, which has the colour of the land in the middle.
/// </summary>
public sealed class SideBorders : Element
{
    /// <summary>Between the posts of a level: its boards may be wider than its picture.</summary>
    public const float LevelOpeningWidth = 900;

    /// <summary>The post is 60 wide, and its shadow falls 12 to either side. It hides the soft edge of what it frames.</summary>
    private const float PostWidth = 60, ShadowWidth = 12, Overlap = 1;

    /// <summary>The arch is open that far from the bay's edges, and above that line, on which things stand.</summary>
    private const float WallWidth = 40, SillY = 1002;

    private readonly float opening;
    private readonly Sprite post = Picture("side_post"), bay = Picture("side_bay");
    private readonly Sprite[] sweets = [Picture("side_vase"), Picture("side_jar")];

    /// <param name="opening">So much of the picture is seen between the posts. A narrower window has none.</param>
    public SideBorders(float opening = BackgroundImage.ImageWidth) : base("sides")
    {
        this.opening = opening;
        Anchor = Anchor.Window;
        Touchable = false;
    }

    /// <summary>What a scene keeps in memory for it: nothing in an upright window.</summary>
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
            // The first bay begins behind the post. They overlap, as their edges are soft.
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
