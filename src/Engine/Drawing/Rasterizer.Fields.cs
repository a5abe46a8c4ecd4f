using System.Runtime.InteropServices;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// This part of the rasterizer avoids drawing what is hidden behind large opaque sprites, such as the page behind a dialog. It divides the frame into regions
/// along the edges of these sprites.
/// </summary>
internal sealed partial class Rasterizer
{
    /// <summary>
    /// Opaque areas are drawn as separate regions, so that everything hidden behind them can be skipped. For areas with fewer pixels than this, a separate
    /// region would cost more than it saves.
    /// </summary>
    private const int MinPixelsPerRegion = 200 * 200;

    private readonly List<SKRectI> regionsToDraw = new(16);

    /// <param name="background">An image of what the commands before <paramref name="range"/> have drawn. Null for a black background.</param>
    public void Draw(SKCanvas canvas, DisplayList displayList, Range range, SKRectI frameArea, SKSurface? background)
    {
        regionsToDraw.Clear();
        SplitIntoRegions(frameArea, CollectionsMarshal.AsSpan(displayList.Commands)[range], displayList);
        foreach (var region in regionsToDraw) DrawRegion(canvas, displayList, range, region, background);
    }

    private void SplitIntoRegions(SKRectI frameArea, ReadOnlySpan<DrawCommand> commands, DisplayList displayList)
    {
        if (frameArea.Width <= 0 || frameArea.Height <= 0) return;
        var nestingDepth = 0;
        for (var i = commands.Length - 1; i >= 0 && CountPixels(frameArea) > MinPixelsPerRegion; i--)
        {
            if (commands[i].Kind == DrawCommandKind.End) nestingDepth++;
            else if (commands[i].Kind is DrawCommandKind.Clip or DrawCommandKind.Layer) nestingDepth--;
            if (nestingDepth != 0 || !IsLargeSprite(commands[i])) continue;
            var region = FindOpaqueRect(frameArea, commands[i], displayList.SpriteParts[commands[i].DataIndex]);
            if (CountPixels(region) < MinPixelsPerRegion) continue;
            regionsToDraw.Add(region);
            // Split the remaining areas above, below, left and right of the region in the same way. Only the sprites behind the current sprite still have to be
            // checked.
            var behind = commands[..i];
            SplitIntoRegions(frameArea with { Bottom = region.Top }, behind, displayList);
            SplitIntoRegions(frameArea with { Top = region.Bottom }, behind, displayList);
            SplitIntoRegions(region with { Left = frameArea.Left, Right = region.Left }, behind, displayList);
            SplitIntoRegions(region with { Left = region.Right, Right = frameArea.Right }, behind, displayList);
            return;
        }
        regionsToDraw.Add(frameArea);
    }

    /// <summary>Returns the part of <paramref name="frameArea"/> that is completely hidden by a large sprite. Empty if there is none.</summary>
    private static SKRectI FindOpaqueRect(SKRectI frameArea, in DrawCommand command, in SpritePart spritePart)
    {
        var (source, area) = (spritePart.Source, GetPixelRect(command));
        var (left, right) = (Math.Max(frameArea.Left, (int)MathF.Ceiling(area.Left)), Math.Min(frameArea.Right, (int)MathF.Floor(area.Right)));
        if (spritePart.Tint != SKColors.White || left >= right) return SKRectI.Empty;
        var (from, to) = spritePart.Texture.OpacityMap!.FindOpaqueRows(source);
        var scale = area.Height / source.Height;
        var top = Math.Max(frameArea.Top, (int)MathF.Ceiling(area.Top + (from - source.Top) * scale));
        var bottom = Math.Min(frameArea.Bottom, (int)MathF.Floor(area.Top + (to - source.Top) * scale));
        return top < bottom ? new SKRectI(left, top, right, bottom) : SKRectI.Empty;
    }

    private static int CountPixels(SKRectI area) => area.Width * area.Height;
}
