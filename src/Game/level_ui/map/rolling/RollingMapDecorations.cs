/*
 * Shows a long row of decorations with a fixed set of reused images. The constructor creates the
 * images and cuts the atlas into cells, then each call of Show gives the images consecutive
 * decoration numbers, starting just behind the scroll position. Cell and side of the road depend
 * only on the number, so a decoration looks the same when it scrolls back into view.
 */
using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>The trees and houses on both sides of the road on the rolling map.</summary>
internal sealed class RollingMapDecorations : Element
{
    public const string SpriteSheetName = "rolling_decor_atlas";

    private const int DecorationCount = 26, AtlasColumns = 4, AtlasRows = 2;
    /// <summary>
    /// The 26 images span 4550 units of road, which has to cover the projection's whole visible
    /// distance, behind and ahead.
    /// </summary>
    private const float SpacingAlongRoad = 175;

    /// <summary>
    /// Side lengths before perspective scaling, one per atlas cell, row by row.
    /// </summary>
    private static readonly float[] decorationSizes = [184, 200, 184, 200, 184, 184, 120, 184];

    private readonly Image[] decorations = new Image[DecorationCount];
    private readonly Sprite?[] sprites = new Sprite?[AtlasColumns * AtlasRows];

    public RollingMapDecorations() : base("Decorations")
    {
        Anchor = Anchor.Stretch;
        IsTouchable = false;
        // Added in reverse, so nearer decorations, which have lower indices, come after farther
        // ones among the children.
        for (var i = DecorationCount - 1; i >= 0; i--) Add(decorations[i] = new Image($"Decoration {i}") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 1) });

        if (World.Current.Assets.FindSprite(SpriteSheetName) is not { } atlas)
        {
            Log.Error("Missing DecorAtlas. Import the complete RollingMap2D folder.");
            return;
        }
        var cell = atlas.Size / new Vector2(AtlasColumns, AtlasRows);
        for (var i = 0; i < sprites.Length; i++)
            sprites[i] = atlas.Crop(SKRect.Create(i % AtlasColumns * cell.X, i / AtlasColumns * cell.Y, cell.X, cell.Y));
    }

    /// <param name="roadLength">The length of the whole road. There are no decorations beyond its end.</param>
    public void Show(RollingMapProjection projection, float roadLength)
    {
        // Rounds down for negative values too: at scroll 0, -240 / 175 becomes -2, and the numbers
        // below 0 stay hidden.
        var first = (int)MathF.Floor((projection.Scroll - RollingMapProjection.VisibleDistanceBehind) / SpacingAlongRoad);
        for (var i = 0; i < DecorationCount; i++)
        {
            var decoration = decorations[i];
            var number = first + i;
            var roadDistance = SpacingAlongRoad * number + 90;
            decoration.Active = number >= 0 && roadDistance <= roadLength && projection.Visible(roadDistance);
            if (!decoration.Active) continue;

            // Numbers 0 to 5 give cells 0, 5, 2, 7, 4 and 2, because number / 5 shifts the pattern
            // after every five.
            var spriteIndex = (5 * number + number / 5) % sprites.Length;
            var side = decorationSizes[spriteIndex] * projection.ScaleAt(roadDistance);
            decoration.Sprite = sprites[spriteIndex];
            decoration.Size = (side, side);
            // Even numbers go left and odd ones right, 201 to 249 units from the center before
            // scaling, while PathX stays within 85.
            decoration.Offset = projection.Project((number % 2 == 0 ? -1 : 1) * (225 + 24 * MathF.Sin(2.1f * number)), roadDistance);
            decoration.Alpha = projection.FadeAt(roadDistance);
        }
    }
}
