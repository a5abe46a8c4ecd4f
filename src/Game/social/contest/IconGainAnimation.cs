/*
 * Shows a gain at a main page icon in two independent ways. FlyStars is a coroutine that must be
 * run to its end, while ShowAmount returns at once and leaves a timed element on the icon. Neither
 * touches a score or balance.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>What a competition has gained, shown at its icon.</summary>
internal static class IconGainAnimation
{
    private const float FlightSeconds = 0.6f, SecondsBetweenStars = 0.16f;
    private const int MaxStars = 3;

    /// <summary>Stars fly from the start button to the icon. Ends when the last is there.</summary>
    public static IEnumerator FlyStars(Page page, PageIcon icon, int count)
    {
        Tween? last = null;
        for (var i = 0; i < Math.Min(count, MaxStars); i++)
        {
            var star = page.PlaceInGarden(GardenPosition.StartButton, new Image("flying_star", "star_lit") { Size = (92, 92), Touchable = false });
            // Relative to the star's starting place, because the curve below begins at zero.
            var goal = page.main_form.PositionOf(icon) - page.main_form.PositionOf(star);
            var over = new Vector2(60 + 50 * i, goal.Y + 60);
            Audio.Play("star_whoosh");
            last = star.Animate(FlightSeconds, share =>
            {
                star.Position = TweenExtensions.QuadraticBezier(Vector2.Zero, over, goal, Eases.InQuad(share));
                // Grows from 0.2 to about 1.15 at a share of 0.19, where both terms meet, then
                // shrinks to 0.5 on arrival.
                star.Scale = new Vector2(MathF.Min(0.2f + 5 * share, 1.3f - 0.8f * share));
                star.Rotation = 288 * share;
            }).Then(() =>
            {
                star.Destroy();
                Audio.Play("star_arrives");
            });
            yield return Wait.Seconds(SecondsBetweenStars);
        }
        // With three stars, launches at 0, 0.16 and 0.32 s put the last landing near 0.92 s. With
        // a count of zero or less, this is null and nothing flies.
        yield return last;
    }

    /// <summary>The icon gives a start, and "+3" stands beside it for a moment.</summary>
    public static void ShowAmount(PageIcon icon, string picture, int amount)
    {
        const float Stay = 2.1f;
        var gain = new Element("gain")
        {
            Offset = (126, 24), Size = (130, 56), Touchable = false, Components = [new TimedPopup(Stay) { Sound = "count_up" }],
            Children =
            [
                new Image("icon", picture) { Anchor = Anchor.Left, Size = (52, 52) },
                new Label("txt_gain", $"+{amount}", TextStyles.Amount with { Size = 42 }) { Anchor = Anchor.Left, Offset = (54, 0) },
            ],
        };
        icon.Add(new Sparkle("sparkle", 10));
        icon.Add(gain);
        icon.IconImage.Pulse(0.3f, 0.3f);
        // One second more than the popup is given, so 3.1 s in all.
        gain.Destroy(afterSeconds: Stay + 1);
    }
}
