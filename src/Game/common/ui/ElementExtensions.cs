namespace Tarnvik.Common;

/// <summary>Places and fills an element that is made already, where an initializer can't. Each hands the element on.</summary>
public static class ElementExtensions
{
    /// <summary>Adds children, later over earlier.</summary>
    public static T With<T>(this T parent, params IEnumerable<SceneObject> children) where T : Element
    {
        foreach (var child in children) parent.Add(child);
        return parent;
    }

    public static T ClearChildren<T>(this T parent) where T : Element
    {
        foreach (var child in parent.Children.ToArray()) child.Destroy();
        return parent;
    }

    public static T Anchored<T>(this T element, Anchor anchor, Point offset) where T : Element
    {
        element.Anchor = anchor;
        element.Offset = offset;
        return element;
    }

    /// <summary>Makes another point of it the one that stands at its place: shares from the upper left.</summary>
    public static T WithPivot<T>(this T element, float x, float y) where T : Element
    {
        element.Pivot = (x, y);
        return element;
    }

    /// <summary>With its middle so far from an anchor.</summary>
    public static T Centred<T>(this T element, Anchor anchor, Point offset) where T : Element =>
        element.Anchored(anchor, offset).WithPivot(0.5f, 0.5f);

    /// <summary>With its middle so far from the parent's upper left corner.</summary>
    public static T At<T>(this T element, float x, float y) where T : Element => element.Centred(Anchor.TopLeft, (x, y));

    /// <summary>With its middle so far from the middle of the parent's upper edge.</summary>
    public static T FromTop<T>(this T element, float x, float y) where T : Element => element.Centred(Anchor.Top, (x, y));

    /// <summary>With its upper right corner so far inside that of the parent.</summary>
    public static T TopRight<T>(this T element, float right, float top) where T : Element => element.Anchored(Anchor.TopRight, (-right, top));

    public static T TopLeft<T>(this T element, float left, float top) where T : Element => element.Anchored(Anchor.TopLeft, (left, top));

    public static void Show(this Image image, string picture) => image.Sprite = World.Current.Assets.Sprite(picture);

    /// <summary>The middle of another element as a <see cref="SceneObject.Position"/> for what lies in the middle of this space.</summary>
    public static Vector2 PositionOf(this Element space, Element other)
    {
        var own = space.FromScreen(other.ScreenCentre) - space.Size / 2;
        return new Vector2(own.X, -own.Y);
    }
}
