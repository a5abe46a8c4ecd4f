/*
 * Lines the rolling road with pictures cut from one atlas, using a fixed pool of images. The
 * constructor creates the images and cuts the sprites once; Show then gives the images new places,
 * sizes and pictures for the current scroll position. A decoration's look depends only on its
 * number along the road, so it stays the same when another image takes it over.
 */
using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>Trees and houses on both sides of the rolling road.</summary>
internal sealed class RollingDecorations : Element
{
    public const string AtlasName = "rolling_decor_atlas";

    private const int DecorationCount = 26, AtlasColumns = 4, AtlasRows = 2;
    private const float Spacing = 175;

    /// <summary>
    /// Indexed by picture, so it needs one entry for each cell of the atlas.
    /// </summary>
    private static readonly float[] sizes = [184, 200, 184, 200, 184, 184, 120, 184];

    private readonly Image[] decorations = new Image[DecorationCount];
    private readonly Sprite?[] sprites = new Sprite?[AtlasColumns * AtlasRows];

    public RollingDecorations() : base("Decorations")
    {
        Anchor = Anchor.Stretch;
        Touchable = false;
        // Show gives image 0 the nearest place, so it is added last and drawn over those farther
        // away.
        for (var i = DecorationCount - 1; i >= 0; i--) Add(decorations[i] = new Image($"Decoration {i}") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 1) });

        if (World.Current.Assets.FindSprite(AtlasName) is not { } atlas)
        {
            Log.Error("Missing DecorAtlas. Import the complete RollingMap2D folder.");
            return;
        }
        var cell = atlas.Size / new Vector2(AtlasColumns, AtlasRows);
        for (var i = 0; i < sprites.Length; i++)
            sprites[i] = atlas.Cut(SKRect.Create(i % AtlasColumns * cell.X, i / AtlasColumns * cell.Y, cell.X, cell.Y));
    }

    /// <param name="length">Of the whole road.</param>
    public void Show(RollingHill hill, float length)
    {
        var first = (int)MathF.Floor((hill.Scroll - RollingHill.VisibleDistanceBehind) / Spacing);
        for (var i = 0; i < DecorationCount; i++)
        {
            var thing = decorations[i];
            // Near the start of the road this can be negative; such images are hidden before the
            // number picks a picture.
            var number = first + i;
            var along = Spacing * number + 90;
            thing.Active = number >= 0 && along <= length && hill.Visible(along);
            if (!thing.Active) continue;

            // Steps of 5 mix the eight pictures, and the extra step after every five numbers
            // delays the repeat: 0, 5, 2, 7, 4, then 2, 7.
            var picture = (5 * number + number / 5) % sprites.Length;
            var side = sizes[picture] * hill.ScaleAt(along);
            thing.Sprite = sprites[picture];
            thing.Size = (side, side);
            thing.Offset = hill.Project((number % 2 == 0 ? -1 : 1) * (225 + 24 * MathF.Sin(2.1f * number)), along);
            thing.Alpha = hill.FadeAt(along);
        }
    }
}
