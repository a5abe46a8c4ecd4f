using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws the elements of a canvas. While enabled, it also makes the canvas receive touches.</summary>
internal sealed class CanvasRenderer : Renderer
{
    /// <summary>How far shadows, outlines and badges may extend beyond their element, in pixels.</summary>
    private const float Overhang = 64;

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
                if (node is Element above) painter.Fade(above.Alpha);
            }
            PaintTree(Canvas, painter, first: true);
        }
    }

    /// <summary>If drawing an element throws an exception, the other elements are still drawn.</summary>
    private static void PaintTree(SceneObject node, Painter painter, bool first = false)
    {
        try { PaintNode(node, painter, first); }
        catch (Exception error) { Log.Error(node, error); }
    }

    private static void PaintNode(SceneObject node, Painter painter, bool first)
    {
        if (!node.Active || node is Canvas { OverridesSorting: true } && !first) return;
        if (node is not Element element)
        {
            PaintChildren(node, painter);
            return;
        }
        if (element.Alpha <= 0) return;
        using (painter.Save())
        {
            if (element.Alpha < 1) Fade(element, painter);
            if (element.AnimatedScale != 1) painter.MarkTemporaryScale(element.AnimatedScale);
            var corner = element.ToScreenMatrix;
            painter.Transform = corner;
            if (element.Clips) painter.Clip(new SKRect(0, 0, element.Width, element.Height));
            try
            {
                element.Paint(painter);
                PaintRenderers(element, painter);
            }
            catch (Exception error) { Log.Error(element, error); }
            PaintChildren(element, painter);
            painter.Transform = corner;
            element.PaintOverChildren(painter);
        }
    }

    /// <summary>
    /// Draws the sprites, meshes and particles that are attached to an element.
    /// One of their units is 100 interface units, with y up from the element's pivot.
    /// </summary>
    private static void PaintRenderers(Element element, Painter painter)
    {
        for (var i = 0; i < element.Components.Count; i++)
        {
            if (element.Components[i] is not Renderer { IsScreenSpace: false, IsActive: true } renderer) continue;
            using (painter.Save())
            {
                painter.Transform = Matrix3x2.CreateScale(100) * element.WorldMatrix;
                renderer.Draw(painter);
            }
        }
    }

    private static void PaintChildren(SceneObject node, Painter painter)
    {
        // In a scrolled list, rows outside the visible area are skipped.
        var sifts = node is Stack && node.Parent is Element { Clips: true };
        for (var i = 0; i < node.Children.Count; i++)
        {
            var child = node.Children[i];
            if (sifts && child is Element row && !IsInView(row.ScreenArea, painter.Visible)) continue;
            PaintTree(child, painter);
        }
    }

    private static bool IsInView(SKRect area, SKRect seen)
    {
        area.Inflate(Overhang, Overhang);
        return area.IntersectsWith(seen);
    }

    /// <summary>An element with children fades as a single layer, so that overlapping parts don't show through each other.</summary>
    private static void Fade(Element element, Painter painter)
    {
        if (element.Children.Count == 0)
        {
            painter.Fade(element.Alpha);
            return;
        }
        painter.Transform = Matrix3x2.Identity;
        var area = SKRect.Empty;
        Reach(element, ref area);
        area.Inflate(Overhang, Overhang);
        // An element as wide as its canvas may draw beyond it, up to the edges of a wide app window.
        if (element.Width >= element.Canvas?.Width) (area.Left, area.Right) = (painter.Visible.Left, painter.Visible.Right);
        area.Intersect(painter.Visible);
        if (!area.IsEmpty) painter.Layer(area, element.Alpha, element.FreezesWhileFading ? element.Id : 0);
    }

    private static void Reach(SceneObject node, ref SKRect area)
    {
        if (!node.Active) return;
        if (node is Element element)
        {
            if (area.IsEmpty) area = element.PixelBounds;
            else area.Union(element.PixelBounds);
            if (element.Clips) return;
        }
        for (var i = 0; i < node.Children.Count; i++) Reach(node.Children[i], ref area);
    }
}
