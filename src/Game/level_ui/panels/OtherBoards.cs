using SkiaSharp;
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>A wide window also shows the boards beside the played one. They lie in the dusk.</summary>
internal static class OtherBoards
{
    /// <summary>In cells from the middle of the picture: the dusk falls in the gap between two boards.</summary>
    private const float From = 6.5f, To = 10;

    private const int Steps = 24;

    private static readonly Color dusk = Palette.Night.WithAlpha(0.65f);

    public static Canvas Veil(LevelManager manager) => new("CanvasVeil", Layers.Effects, 99)
    {
        Touchable = false, Children = [new Drawing("veil", (painter, size) => Draw(manager, painter, size)) { Anchor = Anchor.Window }],
    };

    private static void Draw(LevelManager manager, Painter painter, Point size)
    {
        if (manager.fieldBoards.Count < 2 || manager.Get<Camera>() is not { } camera) return;
        var middle = size.X / 2;
        var cell = size.Y / (2 * camera.Size);
        float Edge(int i) => i > Steps ? middle : MathF.Round(float.Lerp(From, To, (float)i / Steps) * cell);
        for (var i = 0; i <= Steps && Edge(i) < middle; i++)
        {
            var shade = dusk.WithAlpha(dusk.A * (i + 1) / (Steps + 1));
            painter.Rect(new SKRect(middle + Edge(i), 0, middle + Edge(i + 1), size.Y), shade);
            painter.Rect(new SKRect(middle - Edge(i + 1), 0, middle - Edge(i), size.Y), shade);
        }
    }
}
