/*
 * Shows the skin's idle target sprite at the body's centre until the state is complete, sized to
 * 0.82 of the shorter side.
 */
namespace Tarnvik.Mechanics;

/// <summary>The animal in a cage, behind the wire.</summary>
internal sealed class Captive : BodyPart
{
    private readonly SpriteRenderer animal;

    public Captive(BodyView body) : base(body) => animal = Draw("Trapped target", -1, Skin!.GetIdleTarget());

    public override void Refresh()
    {
        animal.Enabled = !State.IsComplete;
        Place(animal, Vector2.Zero, 0.82f * MathF.Min(Body.Size.X, Body.Size.Y));
    }
}
