using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>Draws the elements of a canvas, and puts the canvas among those that can be touched.</summary>
internal sealed class CanvasRenderer : Renderer
{
    /// <summary>Shadows, outlines and badges reach a little over the edges of their elements.</summary>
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

    /// <summary>What can't be drawn takes nothing else along.</summary>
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

    /// <summary>Sprites, meshes and particles on an element are drawn in their own units of 100 pixels, y up, about its pivot.</summary>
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
        // A list that slides behind an edge draws only what can be seen of it.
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

    /// <summary>An element with others on it fades as one picture, so that they don't shine through each other.</summary>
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
        // What goes from side to side may go on to the edges of a wide window.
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
