/*
 * Shows an animal one layer behind the cage's body and hides it once the state is complete.
 */
namespace Tarnvik.Mechanics;

/// <summary>Draws the animal inside a cage, behind the wire.</summary>
internal sealed class CagedAnimalView : BoardObjectPartView
{
    private readonly SpriteRenderer animalRenderer;

    public CagedAnimalView(MultiPartObjectView objectView) : base(objectView) =>
        animalRenderer = AddSpriteToObject("Trapped target", -1, Skin!.GetIdleTarget());

    public override void Refresh()
    {
        animalRenderer.Enabled = !State.IsComplete;
        // Measured by the shorter side, so a 1 by 2 body gives a size of 0.82.
        SetPositionAndSize(animalRenderer, Vector2.Zero, 0.82f * MathF.Min(ObjectView.BodySize.X, ObjectView.BodySize.Y));
    }
}
