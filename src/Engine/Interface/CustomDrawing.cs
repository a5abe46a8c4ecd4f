namespace Tarnvik.Engine;

/// <summary>An element that is drawn by a delegate, which gets the painter and the element's size. The origin is the upper left corner, with y down.</summary>
public sealed class CustomDrawing(string name, Action<Painter, Point> draw) : Element(name)
{
    protected internal override void Paint(Painter painter) => draw(painter, Size);
}
