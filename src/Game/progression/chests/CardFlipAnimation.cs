namespace Tarnvik.Progression;

internal static class CardFlipAnimation
{
    /// <summary>Turns a card over, by making it narrow and then wide again with its other side.</summary>
    /// <param name="showOtherSide">Called in the middle of the animation, to replace the image of the card.</param>
    /// <param name="finalScale">The scale of the card after the animation.</param>
    public static void FlipOver(this Element card, Action showOtherSide, float finalScale = 1, float delaySeconds = 0)
    {
        var before = card.Scale.Y;
        card.Animate(0.12f, progress => card.Scale = before * new Vector2(1 - progress, 1 + 0.08f * progress)).WithEase(Easings.InQuad).WithDelay(delaySeconds)
            .OnCompleted(() =>
        {
            showOtherSide();
            card.Animate(0.26f, progress => card.Scale = finalScale * new Vector2(progress, 1 + 0.08f * (1 - progress))).WithEase(Easings.OutBack);
        });
    }
}
