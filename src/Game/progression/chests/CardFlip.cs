namespace Tarnvik.Progression;

internal static class CardFlip
{
    /// <summary>The card grows thin, and springs back with its other side up.</summary>
    /// <param name="show">Changes the side: the card stands on its edge.</param>
    /// <param name="size">With which it lies there then.</param>
    public static void FlipOver(this Element card, Action show, float size = 1, float after = 0)
    {
        var before = card.Scale.Y;
        card.Animate(0.12f, share => card.Scale = before * new Vector2(1 - share, 1 + 0.08f * share)).WithEase(Eases.InQuad).WithDelay(after).Then(() =>
        {
            show();
            card.Animate(0.26f, share => card.Scale = size * new Vector2(share, 1 + 0.08f * (1 - share))).WithEase(Eases.OutBack);
        });
    }
}
