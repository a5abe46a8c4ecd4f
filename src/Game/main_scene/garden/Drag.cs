namespace Tarnvik.MainPage;

/// <summary>Lets the player drag an item to another position in its row. A gap shows where the item will be inserted.</summary>
public sealed class Drag : Component, IDragHandler
{
    private Element? placeHolder;

    /// <summary>Raised with true when the player starts to drag the item, and with false when the player releases it.</summary>
    public Signal<bool> DragStartedOrEnded { get; } = new();

    private Element Item => (Element)Object;

    void IDragHandler.HandleDragStart(Touch touch)
    {
        var parent = Item.Parent!;
        parent.Add(placeHolder = new Element("placeHolder") { Size = Item.Size });
        placeHolder.SiblingIndex = Item.SiblingIndex;
        Item.IgnoresParentLayout = true;
        Item.IsTouchable = false;
        Item.SiblingIndex = int.MaxValue;
        DragStartedOrEnded.Raise(true);
    }

    void IDragHandler.Drag(Touch touch)
    {
        if (placeHolder == null) return;
        Item.WorldPosition += (Vector2)(touch.Position - Item.ScreenCentre);
        if (FindFirstItemRightOf(Item.Parent!, touch.Position.X) is { } next) placeHolder.SiblingIndex = next.SiblingIndex;
    }

    void IDragHandler.HandleDragEnd(Touch touch)
    {
        if (placeHolder == null) return;
        Item.SiblingIndex = placeHolder.SiblingIndex;
        placeHolder.Active = false;
        placeHolder.Destroy();
        placeHolder = null;
        Item.IgnoresParentLayout = false;
        Item.Offset = default;
        // The item is untouchable while it is dragged, so that the drop event reaches the row under the item. Make the item touchable again in the next frame.
        CallAfter(0, () => Item.IsTouchable = true);
        DragStartedOrEnded.Raise(false);
    }

    internal static Element? FindFirstItemRightOf(SceneObject row, float x) =>
        row.Children.OfType<Element>().FirstOrDefault(item => item is { Active: true, IgnoresParentLayout: false } && item.ScreenCentre.X > x);
}

/// <summary>Accepts items that the player drags to this row from another one. If this row is full, its last item moves to the other row in exchange.</summary>
public sealed class Drop(int maxItems) : Component, IDropHandler
{
    void IDropHandler.Drop(Touch touch, SceneObject dragged)
    {
        if (dragged.Get<Drag>() == null || dragged.Parent is not { } previousRow || previousRow == Object) return;
        var siblingIndex = Drag.FindFirstItemRightOf(Object, touch.Position.X)?.SiblingIndex ?? int.MaxValue;
        if (Object.Children.Count >= maxItems) previousRow.Add(Object.Children[^1]);
        Object.Add(dragged).SiblingIndex = siblingIndex;
    }
}
