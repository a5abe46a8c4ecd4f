/*
 * Gives parts of a body access to its state and skin, and draws their sprites under the body's
 * object so that they move with it.
 */
namespace Tarnvik.Mechanics;

/// <summary>Something that stands or hangs on a body.</summary>
internal abstract class BodyPart(BodyView body)
{
    protected BodyView Body => body;
    protected MechanicState State => body.Owner.State;
    protected MechanicSkin? Skin => body.Owner.Skin;

    protected SpriteRenderer Draw(string name, int above, Sprite? sprite = null) => body.Draw(body.Object, sprite, above, name);

    /// <summary>
    /// Numbers the names from 0, so "Lamp" with a count of 3 gives "Lamp 0" to "Lamp 2".
    /// </summary>
    protected SpriteRenderer[] Draw(string name, int above, int count) =>
        [.. Enumerable.Range(0, count).Select(number => Draw($"{name} {number}", above))];

    public abstract void Refresh();

    public virtual void Animate(float now, bool idleAllowed)
    {
    }

    /// <summary>The body fades away.</summary>
    public virtual void Fade(float alpha)
    {
    }

    /// <summary>
    /// The sprite must be set first, because the scale is worked out from it.
    /// </summary>
    protected static void Place(SpriteRenderer picture, Vector2 place, float size)
    {
        picture.Object.Position = place;
        picture.Object.Scale = new Vector2(MechanicView.Fit(picture.Sprite, size));
    }
}
