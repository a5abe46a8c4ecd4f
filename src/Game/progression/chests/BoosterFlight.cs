namespace Tarnvik.Progression;

/// <summary>Boosters from a chest fly to where they will be used: to the way into the levels.</summary>
internal sealed class BoosterFlight(Element goal) : Element("boosters")
{
    private const float FlightSeconds = 0.7f, IntervalSeconds = 0.12f;

    /// <param name="pictures">As they lie on their cards.</param>
    public void Launch(IEnumerable<Image> pictures)
    {
        foreach (var (i, picture) in pictures.Index())
        {
            var (from, to) = (this.PositionOf(picture), this.PositionOf(goal));
            var over = (from + to) / 2 + new Vector2(from.X < to.X ? -120 : 120, 60);
            var copy = new Image("booster", picture.Sprite) { Size = picture.Size, KeepAspect = true, Position = from };
            Add(copy);
            copy.Animate(FlightSeconds, share =>
            {
                copy.Position = FlightPath.PositionAt(from, over, to, Eases.InOutCubic(share));
                copy.Scale = new Vector2(1 + 0.4f * MathF.Sin(share * MathF.PI) - 0.5f * share);
            }).WithDelay(IntervalSeconds * i).Then(() =>
            {
                Audio.Play("star_arrives");
                Add(new Sparkle("sparkle", 8) { Position = to });
                copy.Destroy();
            });
        }
    }
}
