/*
 * Gives derived parts the body's state and skin, and helpers that create sprites on the body's
 * object and place them. Parts add their sprites first, then Refresh, Animate and Fade adjust
 * them.
 */
namespace Tarnvik.Mechanics;

/// <summary>Something that stands or hangs on a body.</summary>
internal abstract class MechanicBodyPart(MechanicBodyView body)
{
    protected MechanicBodyView Body => body;
    protected MechanicState State => body.Owner.State;
    protected MechanicSkin? Skin => body.Owner.Skin;

    protected SpriteRenderer AddSprite(string name, int above, Sprite? sprite = null) => body.AddSprite(body.Object, sprite, above, name);

    /// <summary>
    /// Numbering starts at 0, so "Lamp" with a count of 2 gives "Lamp 0" and "Lamp 1".
    /// </summary>
    protected SpriteRenderer[] AddSprite(string name, int above, int count) =>
        [.. Enumerable.Range(0, count).Select(number => AddSprite($"{name} {number}", above))];

    public abstract void Refresh();

    public virtual void Animate(float now, bool idleAllowed)
    {
    }

    /// <summary>The body fades away.</summary>
    public virtual void Fade(float alpha)
    {
    }

    protected static void Place(SpriteRenderer picture, Vector2 place, float size)
    {
        picture.Object.Position = place;
        // Set the sprite before placing it, since the scale depends on it.
        picture.Object.Scale = new Vector2(MechanicView.ScaleForLength(picture.Sprite, size));
    }
}
