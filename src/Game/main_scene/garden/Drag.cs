namespace Tarnvik.MainPage;

/// <summary>Lets an item of a row be dragged to another place in it. A gap shows where it will land.</summary>
public sealed class Drag : Component, IDrag
{
    private Element? placeHolder;

    /// <summary>It was taken up (true) or put down.</summary>
    public Signal<bool> Carried { get; } = new();

    private Element Item => (Element)Object;

    void IDrag.DragBegin(Touch touch)
    {
        var parent = Item.Parent!;
        parent.Add(placeHolder = new Element("placeHolder") { Size = Item.Size });
        placeHolder.SiblingIndex = Item.SiblingIndex;
        Item.Floats = true;
        Item.Touchable = false;
        Item.SiblingIndex = int.MaxValue;
        Carried.Raise(true);
    }

    void IDrag.Drag(Touch touch)
    {
        if (placeHolder == null) return;
        Item.WorldPosition += (Vector2)(touch.Place - Item.ScreenCentre);
        if (FirstRightOf(Item.Parent!, touch.Place.X) is { } next) placeHolder.SiblingIndex = next.SiblingIndex;
    }

    void IDrag.DragEnd(Touch touch)
    {
        if (placeHolder == null) return;
        Item.SiblingIndex = placeHolder.SiblingIndex;
        placeHolder.Active = false;
        placeHolder.Destroy();
        placeHolder = null;
        Item.Floats = false;
        Item.Offset = default;
        // Not yet: what lies under it is still to hear of the drop.
        Later(0, () => Item.Touchable = true);
        Carried.Raise(false);
    }

    internal static Element? FirstRightOf(SceneObject row, float x) =>
        row.Children.OfType<Element>().FirstOrDefault(item => item is { Active: true, Floats: false } && item.ScreenCentre.X > x);
}

/// <summary>Takes what was dragged here from another row. A full row gives its last item in exchange.</summary>
public sealed class Drop(int room) : Component, IDrop
{
    void IDrop.Drop(Touch touch, SceneObject dragged)
    {
        if (dragged.Get<Drag>() == null || dragged.Parent is not { } from || from == Object) return;
        var place = Drag.FirstRightOf(Object, touch.Place.X)?.SiblingIndex ?? int.MaxValue;
        if (Object.Children.Count >= room) from.Add(Object.Children[^1]);
        Object.Add(dragged).SiblingIndex = place;
    }
}
