namespace Tarnvik.Progression;

internal static class CardFlipAnimation
{
    /// <summary>The card grows thin, and springs back with its other side up.</summary>
    /// <param name="showOtherSide">Changes the side: the card stands on its edge.</param>
    /// <param name="finalScale">With which it lies there then.</param>
    public static void FlipOver(this Element card, Action showOtherSide, float finalScale = 1, float delaySeconds = 0)
    {
        var before = card.Scale.Y;
        card.Animate(0.12f, progress => card.Scale = before * new Vector2(1 - progress, 1 + 0.08f * progress)).WithEase(Eases.InQuad).WithDelay(delaySeconds).OnCompleted(() =>
        {
            showOtherSide();
            card.Animate(0.26f, progress => card.Scale = finalScale * new Vector2(progress, 1 + 0.08f * (1 - progress))).WithEase(Eases.OutBack);
        });
    }
}
