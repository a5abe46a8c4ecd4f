namespace Tarnvik.Mechanics;

/// <summary>Base class for parts that are drawn in front of an object's body or behind it, such as a lid or a caged animal.</summary>
internal abstract class BoardObjectPartView(MultiPartObjectView objectView)
{
    protected MultiPartObjectView ObjectView => objectView;
    protected MechanicState State => objectView.Owner.State;
    protected MechanicSkin? Skin => objectView.Owner.Skin;

    protected SpriteRenderer AddSpriteToObject(string objectName, int sortingOffset, Sprite? sprite = null) =>
        objectView.AddSprite(objectView.RootObject, sprite, sortingOffset, objectName);

    protected SpriteRenderer[] AddSpriteToObject(string objectName, int sortingOffset, int spriteCount) =>
        [.. Enumerable.Range(0, spriteCount).Select(number => AddSpriteToObject($"{objectName} {number}", sortingOffset))];

    public abstract void Refresh();

    public virtual void Animate(float now, bool idleAllowed)
    {
    }

    public virtual void SetOpacity(float alpha)
    {
    }

    protected static void SetPositionAndSize(SpriteRenderer renderer, Vector2 position, float size)
    {
        renderer.Object.Position = position;
        renderer.Object.Scale = new Vector2(BoardObjectView.GetScaleToFitSquare(renderer.Sprite, size));
    }
}
