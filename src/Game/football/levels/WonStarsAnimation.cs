namespace Tarnvik.Football;

/// <summary>The animation in the lobby after a won football level: the earned stars appear and fly to the level button.</summary>
internal static class WonStarsAnimation
{
    private const float SecondsBetweenStars = 0.7f, FlightSeconds = 0.6f;

    /// <param name="target">The element that the stars fly to. It must be a child of <paramref name="parent"/>.</param>
    public static IEnumerator StarGHabl(Element parent, int count, Element target)
    {
        var shade = new FullScreenCover("blackBackgroungStarUI", Palette.DarkBackdrop.WithAlpha(0.55f)) { IsTouchable = false };
        var stars = new Element("StarAnimBais") { Size = (0, 0), IsTouchable = false }.At(360, 520).WithChildren(UiFactory.CreateLightRays(620).PopIn());
        shade.Add(new FadeInAnimation());
        parent.WithChildren(shade, stars);
        yield return Wait.Seconds(0.3f);
        for (var star = 1; star <= count; star++)
        {
            stars.Add(UiFactory.CreateIcon("star_lit", 170).At((count + 1 - 2 * star) * 85, 0).PopIn());
            Audio.Play($"star_{star}");
            yield return Wait.Seconds(SecondsBetweenStars);
        }
        var from = stars.Offset;
        yield return stars.Animate(FlightSeconds, progress =>
        {
            stars.Offset = Point.Lerp(from, target.Offset, progress);
            stars.Scale = new Vector2(1 - 0.9f * progress);
            shade.Alpha = 1 - progress;
        }).WithEase(Easings.InQuad);
        shade.Destroy();
        stars.Destroy();
        target.Pulse(0.3f, 0.35f);
        target.Add(new Sparkle("afzayeshMarhale1", 12));
        Audio.Play("number_rise");
    }
}
