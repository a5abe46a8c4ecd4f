using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>Animates a competition's icon on the main page after the player has gained stars or points.</summary>
internal static class ContestIconAnimations
{
    private const float FlightSeconds = 0.6f, SecondsBetweenStars = 0.16f;
    private const int MaxFlyingStars = 3;

    /// <summary>Lets up to three stars fly from the start button to the icon. The coroutine ends when the last star has arrived.</summary>
    public static IEnumerator FlyStars(MainPageController page, MainPageIcon icon, int count)
    {
        Tween? last = null;
        for (var i = 0; i < Math.Min(count, MaxFlyingStars); i++)
        {
            var star = page.PlaceInGarden(GardenPosition.StartButton, new Image("flying_star", "star_lit") { Size = (92, 92), IsTouchable = false });
            var target = page.main_form.GetLocalPositionOf(icon) - page.main_form.GetLocalPositionOf(star);
            var curveControlPoint = new Vector2(60 + 50 * i, target.Y + 60);
            Audio.Play("star_whoosh");
            last = star.Animate(FlightSeconds, progress =>
            {
                star.Position = TweenExtensions.GetBezierPoint(Vector2.Zero, curveControlPoint, target, Easings.InQuad(progress));
                star.Scale = new Vector2(MathF.Min(0.2f + 5 * progress, 1.3f - 0.8f * progress));
                star.Rotation = 288 * progress;
            }).OnCompleted(() =>
            {
                star.Destroy();
                Audio.Play("star_arrives");
            });
            yield return Wait.Seconds(SecondsBetweenStars);
        }
        yield return last;
    }

    /// <summary>Makes the icon pulse and briefly shows the gained amount next to it, such as "+3".</summary>
    public static void ShowGainedAmount(MainPageIcon icon, string spriteName, int amount)
    {
        const float VisibleSeconds = 2.1f;
        var gainPopup = new Element("gain")
        {
            Offset = (126, 24), Size = (130, 56), IsTouchable = false, Components = [new TimedPopup(VisibleSeconds) { Sound = "count_up" }],
            Children =
            [
                new Image("icon", spriteName) { Anchor = Anchor.Left, Size = (52, 52) },
                new Label("txt_gain", $"+{amount}", TextStyles.LargeAmount with { FontSize = 42 }) { Anchor = Anchor.Left, Offset = (54, 0) },
            ],
        };
        icon.Add(new Sparkle("sparkle", 10));
        icon.Add(gainPopup);
        icon.IconImage.Pulse(0.3f, 0.3f);
        gainPopup.Destroy(afterSeconds: VisibleSeconds + 1);
    }
}
