namespace Tarnvik.Engine;

/// <summary>Draws itself by a method of the game, from its upper left corner, y down.</summary>
public sealed class CustomDrawing(string name, Action<Painter, Point> draw) : Element(name)
{
    protected internal override void Paint(Painter painter) => draw(painter, Size);
}
