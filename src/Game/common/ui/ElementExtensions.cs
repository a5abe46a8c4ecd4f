namespace Tarnvik.Common;

/// <summary>
/// Methods that position or fill an element that already exists, for code that can't use an object initializer. Most of them return the element, so that
/// calls can be chained.
/// </summary>
public static class ElementExtensions
{
    /// <summary>Adds children. Later children are drawn in front of earlier ones.</summary>
    public static T WithChildren<T>(this T parent, params IEnumerable<SceneObject> children) where T : Element
    {
        foreach (var child in children) parent.Add(child);
        return parent;
    }

    public static T ClearChildren<T>(this T parent) where T : Element
    {
        foreach (var child in parent.Children.ToArray()) child.Destroy();
        return parent;
    }

    public static T WithAnchor<T>(this T element, Anchor anchor, Point offset) where T : Element
    {
        element.Anchor = anchor;
        element.Offset = offset;
        return element;
    }

    /// <summary>Sets the pivot as fractions of the element's size, from its upper left corner.</summary>
    public static T WithPivot<T>(this T element, float x, float y) where T : Element
    {
        element.Pivot = (x, y);
        return element;
    }

    public static T WithCentreAt<T>(this T element, Anchor anchor, Point offset) where T : Element =>
        element.WithAnchor(anchor, offset).WithPivot(0.5f, 0.5f);

    /// <summary>Places the element's centre at an offset from the parent's upper left corner.</summary>
    public static T At<T>(this T element, float x, float y) where T : Element => element.WithCentreAt(Anchor.TopLeft, (x, y));

    public static T WithOffsetFromTopCentre<T>(this T element, float x, float y) where T : Element => element.WithCentreAt(Anchor.Top, (x, y));

    public static T WithTopRightAt<T>(this T element, float right, float top) where T : Element => element.WithAnchor(Anchor.TopRight, (-right, top));

    public static T WithTopLeftAt<T>(this T element, float left, float top) where T : Element => element.WithAnchor(Anchor.TopLeft, (left, top));

    public static void ShowSprite(this Image image, string spriteName) => image.Sprite = World.Current.Assets.GetSprite(spriteName);

    /// <summary>
    /// Returns the offset from the parent's centre to the centre of another element. A centred child with this position appears exactly over that element.
    /// </summary>
    public static Vector2 GetLocalPositionOf(this Element parent, Element other)
    {
        var localPoint = parent.FromScreen(other.ScreenCentre) - parent.Size / 2;
        return new Vector2(localPoint.X, -localPoint.Y);
    }
}
