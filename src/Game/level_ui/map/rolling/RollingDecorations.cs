using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>Trees and houses on both sides of the rolling road.</summary>
internal sealed class RollingDecorations : Element
{
    public const string Atlas = "rolling_decor_atlas";

    private const int Count = 26, Columns = 4, Rows = 2;
    private const float Spacing = 175;

    private static readonly float[] sizes = [184, 200, 184, 200, 184, 184, 120, 184];

    private readonly Image[] things = new Image[Count];
    private readonly Sprite?[] pictures = new Sprite?[Columns * Rows];

    public RollingDecorations() : base("Decorations")
    {
        Anchor = Anchor.Stretch;
        Touchable = false;
        for (var i = Count - 1; i >= 0; i--) Add(things[i] = new Image($"Decoration {i}") { Anchor = Anchor.TopLeft, Pivot = (0.5f, 1) });

        if (World.Current.Assets.FindSprite(Atlas) is not { } atlas)
        {
            Log.Error("Missing DecorAtlas. Import the complete RollingMap2D folder.");
            return;
        }
        var cell = atlas.Size / new Vector2(Columns, Rows);
        for (var i = 0; i < pictures.Length; i++)
            pictures[i] = atlas.Cut(SKRect.Create(i % Columns * cell.X, i / Columns * cell.Y, cell.X, cell.Y));
    }

    /// <param name="length">Of the whole road.</param>
    public void Show(RollingHill hill, float length)
    {
        var first = (int)MathF.Floor((hill.Scroll - RollingHill.Behind) / Spacing);
        for (var i = 0; i < Count; i++)
        {
            var thing = things[i];
            var number = first + i;
            var along = Spacing * number + 90;
            thing.Active = number >= 0 && along <= length && hill.Visible(along);
            if (!thing.Active) continue;

            var picture = (5 * number + number / 5) % pictures.Length;
            var side = sizes[picture] * hill.ScaleAt(along);
            thing.Sprite = pictures[picture];
            thing.Size = (side, side);
            thing.Offset = hill.Project((number % 2 == 0 ? -1 : 1) * (225 + 24 * MathF.Sin(2.1f * number)), along);
            thing.Alpha = hill.FadeAt(along);
        }
    }
}
