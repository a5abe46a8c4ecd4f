namespace Tarnvik.Engine;

public sealed partial class Screen
{
    /// <summary>The element that takes a touch at this pixel; null when it goes through to the world.</summary>
    public Element? TargetAt(Point pixel)
    {
        Element? found = null;
        foreach (var canvas in World.Current.Scenes.Everything().OfType<Canvas>().Where(canvas => !canvas.IsNested).OrderBy(canvas => (canvas.Layer, canvas.Order)))
        {
            foreach (var element in canvas.Tree().OfType<Element>())
            {
                if (element.ActiveInHierarchy && element.IsTarget && element.Touchable && element.Contains(pixel)) found = element;
            }
        }
        return found;
    }
}
