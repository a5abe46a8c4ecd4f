namespace Tarnvik.Mechanics;

/// <summary>Base class for parts that are drawn on the body of an object, such as a lamp or a lid.</summary>
internal abstract class MechanicBodyPartView(MechanicBodyView body)
{
    protected MechanicBodyView BodyView => body;
    protected MechanicState State => body.Owner.State;
    protected MechanicSkin? Skin => body.Owner.Skin;

    protected SpriteRenderer AddSpriteToBody(string objectName, int sortingOffset, Sprite? sprite = null) => body.AddSprite(body.ViewObject, sprite, sortingOffset, objectName);

    protected SpriteRenderer[] AddSpriteToBody(string objectName, int sortingOffset, int count) =>
        [.. Enumerable.Range(0, count).Select(number => AddSpriteToBody($"{objectName} {number}", sortingOffset))];

    public abstract void Refresh();

    public virtual void Animate(float now, bool idleAllowed)
    {
    }

    /// <summary>Called while the object fades out.</summary>
    public virtual void SetOpacity(float alpha)
    {
    }

    protected static void SetPositionAndSize(SpriteRenderer renderer, Vector2 position, float size)
    {
        renderer.Object.Position = position;
        renderer.Object.Scale = new Vector2(MechanicView.GetScaleForLength(renderer.Sprite, size));
    }
}
