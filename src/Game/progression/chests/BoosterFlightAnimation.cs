namespace Tarnvik.Progression;

/// <summary>Animates boosters that the player has won: their images fly from the reward cards to the start button.</summary>
internal sealed class BoosterFlightAnimation(Element target) : Element("boosters")
{
    private const float FlightSeconds = 0.7f, IntervalSeconds = 0.12f;

    /// <param name="boosterImages">The images of the boosters on the cards. The flight starts at their positions.</param>
    public void Launch(IEnumerable<Image> boosterImages)
    {
        foreach (var (i, boosterImage) in boosterImages.Index())
        {
            var (from, to) = (this.GetLocalPositionOf(boosterImage), this.GetLocalPositionOf(target));
            var middlePosition = (from + to) / 2 + new Vector2(from.X < to.X ? -120 : 120, 60);
            var copy = new Image("booster", boosterImage.Sprite) { Size = boosterImage.Size, KeepsAspectRatio = true, Position = from };
            Add(copy);
            copy.Animate(FlightSeconds, progress =>
            {
                copy.Position = CurvedFlightPath.GetPosition(from, middlePosition, to, Easings.InOutCubic(progress));
                copy.Scale = new Vector2(1 + 0.4f * MathF.Sin(progress * MathF.PI) - 0.5f * progress);
            }).WithDelay(IntervalSeconds * i).OnCompleted(() =>
            {
                Audio.Play("star_arrives");
                Add(new Sparkle("sparkle", 8) { Position = to });
                copy.Destroy();
            });
        }
    }
}
