/*
 * Keeps an animal sprite one layer behind its body until the state is complete.
 */
namespace Tarnvik.Mechanics;

/// <summary>The animal in a cage, behind the wire.</summary>
internal sealed class CagedAnimal : MechanicBodyPart
{
    private readonly SpriteRenderer animal;

    public CagedAnimal(MechanicBodyView body) : base(body) => animal = AddSprite("Trapped target", -1, Skin!.GetIdleTarget());

    public override void Refresh()
    {
        animal.Enabled = !State.IsComplete;
        // The shorter side decides: a body of 2 by 1.5 gives 1.23.
        Place(animal, Vector2.Zero, 0.82f * MathF.Min(Body.BodySize.X, Body.BodySize.Y));
    }
}
