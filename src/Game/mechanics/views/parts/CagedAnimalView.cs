namespace Tarnvik.Mechanics;

/// <summary>Draws the animal inside a cage, behind the wire.</summary>
internal sealed class CagedAnimalView : MechanicBodyPartView
{
    private readonly SpriteRenderer animalRenderer;

    public CagedAnimalView(MechanicBodyView body) : base(body) => animalRenderer = AddSpriteToBody("Trapped target", -1, Skin!.GetIdleTarget());

    public override void Refresh()
    {
        animalRenderer.Enabled = !State.IsComplete;
        SetPositionAndSize(animalRenderer, Vector2.Zero, 0.82f * MathF.Min(BodyView.BodySize.X, BodyView.BodySize.Y));
    }
}
