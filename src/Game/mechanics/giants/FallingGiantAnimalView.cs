/*
 * Draws a freed giant as one sprite that glides from row to row and breathes while it waits.
 * MechanicInstance calls StartStepToNextRow after it has claimed the new cells, then passes the
 * progress to AnimateStepToNextRow in each frame, and calls AnimateIdle between steps. On exit, it
 * reads AnimalFlyingToGoal before it destroys RootObject.
 */
namespace Tarnvik.Mechanics;

/// <summary>Draws a giant animal, such as a turtle, that has been freed and walks down the board.</summary>
internal sealed class FallingGiantAnimalView : BoardObjectView
{
    private const float BodyShrinkFactor = 0.94f;
    private const float AnimationFramesPerSecond = 8;

    private readonly SpriteRenderer bodyRenderer;
    private readonly Sprite restSprite;
    private readonly Vector2 restScale;
    private Vector2 stepStartPosition, stepEndPosition;

    public FallingGiantAnimalView(MechanicInstance owner) : base(owner)
    {
        // The sprite hangs on the board, not on the instance's own object, so ExitGiant has to
        // destroy both.
        RootObject.SetParent(owner.BoardMechanics.Object);
        restSprite = (owner.Definition.mode == MechanicMode.Container ? owner.Skin?.containerContent : owner.Skin?.birdIdle) ?? WhiteSprite;
        bodyRenderer = AddSprite(RootObject, restSprite);
        restScale = new Vector2(BodyShrinkFactor * GetScaleToFitSquare(restSprite, MathF.Min(SizeOnBoard.X, SizeOnBoard.Y)));
        RootObject.Scale = restScale;
        stepStartPosition = stepEndPosition = RootObject.WorldPosition;
    }

    public SpriteFlyingToGoal AnimalFlyingToGoal => new(bodyRenderer.Sprite!, RootObject.WorldPosition, RootObject.WorldScale);

    public override void Refresh()
    {
    }

    public override bool Animate(float now, bool idleAllowed) => false;

    public void StartStepToNextRow() => (stepStartPosition, stepEndPosition) = (RootObject.WorldPosition, CenterPosition);

    /// <param name="progress">How far the giant (a large animal) is on its way to the next row, from 0 to 1.</param>
    public void AnimateStepToNextRow(float progress, float now)
    {
        var easedProgress = Easings.SmoothStartAndEnd(progress);
        RootObject.WorldPosition = Vector2.Lerp(stepStartPosition, stepEndPosition, easedProgress);
        // The stretch peaks halfway: 0.035 gives 0.965 of the rest width and 1.035 of the rest
        // height. The exact 0 at the end avoids the sine's rounding error.
        var squash = progress < 1 ? 0.035f * MathF.Sin(MathF.PI * progress) : 0;
        RootObject.Scale = restScale * new Vector2(1 - squash, 1 + squash);
        if (Skin is { birdWingsUp: { } up, birdWingsDown: { } down }) bodyRenderer.Sprite = (int)(now * AnimationFramesPerSecond) % 2 == 0 ? up : down;
    }

    public void AnimateIdle(float now, bool idleAllowed)
    {
        // A step can end on a wing sprite, so the rest sprite is put back here.
        bodyRenderer.Sprite = restSprite;
        var breathingScale = idleAllowed && Skin is { animateIdle: true } ? 0.006f * MathF.Sin(1.8f * now + IdleAnimationPhase) : 0;
        RootObject.Scale = restScale * (1 + breathingScale);
    }
}
