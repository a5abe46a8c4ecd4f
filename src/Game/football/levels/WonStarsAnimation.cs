namespace Tarnvik.Football;

/// <summary>Back in the lobby, the stars of a won level show one by one and fly into the button of the levels. No touch waits for it.</summary>
internal static class WonStarsAnimation
{
    private const float SecondsBetweenStars = 0.7f, FlightSeconds = 0.6f;

    /// <param name="home">On the same stage.</param>
    public static IEnumerator StarGHabl(Element stage, int count, Element home)
    {
        var shade = new Cover("blackBackgroungStarUI", Palette.Night.WithAlpha(0.55f)) { Touchable = false };
        var stars = new Element("StarAnimBais") { Size = (0, 0), Touchable = false }.At(360, 520).With(UiParts.Rays(620).PopIn());
        shade.Add(new FadeInAnimation());
        stage.With(shade, stars);
        yield return Wait.Seconds(0.3f);
        for (var star = 1; star <= count; star++)
        {
            stars.Add(UiParts.Icon("star_lit", 170).At((count + 1 - 2 * star) * 85, 0).PopIn());
            Audio.Play($"star_{star}");
            yield return Wait.Seconds(SecondsBetweenStars);
        }
        var from = stars.Offset;
        yield return stars.Animate(FlightSeconds, share =>
        {
            stars.Offset = Point.Lerp(from, home.Offset, share);
            stars.Scale = new Vector2(1 - 0.9f * share);
            shade.Alpha = 1 - share;
        }).WithEase(Eases.InQuad);
        shade.Destroy();
        stars.Destroy();
        home.Pulse(0.3f, 0.35f);
        home.Add(new Sparkle("afzayeshMarhale1", 12));
        Audio.Play("number_rise");
    }
}
