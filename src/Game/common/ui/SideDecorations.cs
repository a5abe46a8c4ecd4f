using SkiaSharp;

namespace Tarnvik.Common;

/// <summary>Draws pillars, arches and jars of sweets on both sides of the background image if the app window is wide.</summary>
public sealed class SideDecorations : Element
{
    /// <summary>The distance between the pillars in a level. Larger than on other screens, because the board can be wider than the background image.</summary>
    public const float WidthBetweenPillarsInLevel = 900;

    /// <summary>Each pillar has a shadow on both sides, and slightly overlaps the background image to hide the image's edge.</summary>
    private const float PillarWidth = 60, ShadowWidth = 12, Overlap = 1;

    /// <summary>Measurements of the arch's image: the width of its side walls, and the distance from its top to the window sill with the jars.</summary>
    private const float ArchWallWidth = 40, WindowSillY = 1002;

    private readonly float widthBetweenPillars;
    private readonly Sprite pillarSprite = GetSprite("side_post"), archSprite = GetSprite("side_bay");
    private readonly Sprite[] sweetJarSprites = [GetSprite("side_vase"), GetSprite("side_jar")];

    /// <param name="widthBetweenPillars">The visible width between the pillars. If the app window is narrower, no pillars are shown.</param>
    public SideDecorations(float widthBetweenPillars = BackgroundImage.ImageWidth) : base("sides")
    {
        this.widthBetweenPillars = widthBetweenPillars;
        Anchor = Anchor.StretchToAppWindow;
        IsTouchable = false;
    }

    /// <summary>The sprite sheets that a scene must keep loaded for these decorations. Empty if the app window is too narrow to show them.</summary>
    public static string[] RequiredSpriteSheets =>
        Screen.Current.SizeInPixels is var appWindow && appWindow.X * 1280 > appWindow.Y * BackgroundImage.ImageWidth ? ["sides"] : [];

    /// <summary>The colour of the sky behind the painted arches. It should match the background image.</summary>
    public Color SkyColor { get; set; } = Color.FromHex("#8FD0FF");

    private static Sprite GetSprite(string spriteName) => World.Current.Assets.GetSprite(spriteName);

    protected override void Paint(Painter painter)
    {
        var scale = Height / 1280;
        var openingWidth = widthBetweenPillars - 2 * Overlap;
        var sideWidth = (Width / scale - openingWidth) / 2;
        if (sideWidth <= Overlap) return;
        for (var side = -1; side <= 1; side += 2)
        {
            using var _ = painter.Save();
            painter.Scale(scale, scale);
            painter.Translate(side < 0 ? sideWidth : sideWidth + openingWidth, 0);
            // The first arch begins behind the pillar. Neighbouring arches overlap slightly, because their edges are soft.
            for (var (archOffset, i) = (PillarWidth / 2, 0); archOffset < sideWidth; archOffset += archSprite.Size.X - 1, i++)
            {
                var left = side < 0 ? -archOffset - archSprite.Size.X : archOffset;
                var sweetJarSprite = sweetJarSprites[i % sweetJarSprites.Length];
                painter.DrawRect(SKRect.Create(left + ArchWallWidth, 0, archSprite.Size.X - 2 * ArchWallWidth, WindowSillY), SkyColor);
                DrawSprite(painter, archSprite, left, 0);
                DrawSprite(painter, sweetJarSprite, left + (archSprite.Size.X - sweetJarSprite.Size.X) / 2, WindowSillY - sweetJarSprite.Size.Y);
            }
            DrawSprite(painter, pillarSprite, (side < 0 ? -PillarWidth : 0) - ShadowWidth, 0);
        }
    }

    private static void DrawSprite(Painter painter, Sprite sprite, float x, float y) =>
        painter.DrawSprite(sprite, SKRect.Create(x, y, sprite.Size.X, sprite.Size.Y), Color.White);
}
