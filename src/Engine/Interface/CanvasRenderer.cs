using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws the elements of a canvas. While enabled, it also makes the canvas receive touches.</summary>
internal sealed class CanvasRenderer : Renderer
{
    /// <summary>How far shadows, outlines and badges may extend beyond their element, in pixels.</summary>
    private const float OverflowMarginPixels = 64;

    public override bool IsScreenSpace => true;

    public Canvas Canvas => (Canvas)Object;

    protected override void OnEnabled() => Screen.Current.Add(this);

    protected override void OnDisabled() => Screen.Current.Remove(this);

    public override void Draw(Painter painter)
    {
        using (painter.Save())
        {
            for (var node = Canvas.Parent; node != null; node = node.Parent)
            {
                if (node is Element parent) painter.MultiplyAlpha(parent.Alpha);
            }
            PaintElementTree(Canvas, painter, isRoot: true);
        }
    }

    /// <summary>Draws an element and its descendants. An exception is only logged, so that the remaining elements are still drawn.</summary>
    private static void PaintElementTree(SceneObject node, Painter painter, bool isRoot = false)
    {
        try { PaintElementAndChildren(node, painter, isRoot); }
        catch (Exception error) { Log.Error(node, error); }
    }

    private static void PaintElementAndChildren(SceneObject node, Painter painter, bool isRoot)
    {
        if (!node.Active || node is Canvas { HasOwnDrawOrder: true } && !isRoot) return;
        if (node is not Element element)
        {
            PaintChildren(node, painter);
            return;
        }
        if (element.Alpha <= 0) return;
        using (painter.Save())
        {
            if (element.Alpha < 1) ApplyOpacity(element, painter);
            if (element.WindowAnimationScale != 1) painter.MultiplyAnimationScale(element.WindowAnimationScale);
            var transform = element.LocalToScreenMatrix;
            painter.Transform = transform;
            if (element.ClipsContent) painter.Clip(new SKRect(0, 0, element.Width, element.Height));
            try
            {
                element.Paint(painter);
                PaintAttachedRenderers(element, painter);
            }
            catch (Exception error) { Log.Error(element, error); }
            PaintChildren(element, painter);
            painter.Transform = transform;
            element.PaintOverChildren(painter);
        }
    }

    private static void PaintAttachedRenderers(Element element, Painter painter)
    {
        for (var i = 0; i < element.Components.Count; i++)
        {
            if (element.Components[i] is not Renderer { IsScreenSpace: false, IsActive: true } renderer) continue;
            using (painter.Save())
            {
                // One unit of a renderer is 100 interface units long. The origin is the element's pivot, with y up.
                painter.Transform = Matrix3x2.CreateScale(100) * element.WorldMatrix;
                renderer.Draw(painter);
            }
        }
    }

    private static void PaintChildren(SceneObject node, Painter painter)
    {
        // In a scrolled list, don't draw the rows outside the visible area, to save time.
        var skipsHiddenRows = node is LayoutContainer && node.Parent is Element { ClipsContent: true };
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (skipsHiddenRows && child is Element row && !IsInView(row.ScreenBounds, painter.VisiblePixelArea)) continue;
            PaintElementTree(child, painter);
        }
    }

    private static bool IsInView(SKRect area, SKRect visibleArea)
    {
        area.Inflate(OverflowMarginPixels, OverflowMarginPixels);
        return area.IntersectsWith(visibleArea);
    }

    /// <summary>
    /// Applies the element's opacity. An element with children fades as a single layer, so that overlapping parts don't show through each other.
    /// </summary>
    private static void ApplyOpacity(Element element, Painter painter)
    {
        if (element.Children.Count == 0)
        {
            painter.MultiplyAlpha(element.Alpha);
            return;
        }
        painter.Transform = Matrix3x2.Identity;
        var area = SKRect.Empty;
        ExpandAreaToDescendants(element, ref area);
        area.Inflate(OverflowMarginPixels, OverflowMarginPixels);
        // A full-width element may draw past the sides of its canvas, up to the edges of the app window.
        if (element.Width >= element.Canvas?.Width) (area.Left, area.Right) = (painter.VisiblePixelArea.Left, painter.VisiblePixelArea.Right);
        area.Intersect(painter.VisiblePixelArea);
        if (!area.IsEmpty) painter.BeginLayer(area, element.Alpha, element.UsesSnapshotWhileFading ? element.Id : 0);
    }

    private static void ExpandAreaToDescendants(SceneObject node, ref SKRect area)
    {
        if (!node.Active) return;
        if (node is Element element)
        {
            if (area.IsEmpty) area = element.DrawnScreenBounds;
            else area.Union(element.DrawnScreenBounds);
            if (element.ClipsContent) return;
        }
        for (var i = 0; i < node.Children.Count; i++) ExpandAreaToDescendants(node.Children[i], ref area);
    }
}
