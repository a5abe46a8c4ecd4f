namespace Tarnvik.LevelUi;

/// <summary>Three slots for stars above a window. After a win, the earned stars fall into their slots one by one.</summary>
internal sealed class EarnedStarsDisplay : Element
{
    private const float StarFlightSeconds = 0.45f, SecondsBetweenStars = 0.35f;

    /// <summary>The positions of the three stars, from right to left, because the score bar also fills from the right.</summary>
    private static readonly (float X, float Y, float Size, float Turn)[] starLayouts = [(168, 24, 186, -14), (0, -30, 244, 0), (-168, 24, 186, 14)];

    private readonly Image[] starSlots = new Image[3], litStars = new Image[3];

    public EarnedStarsDisplay(string name) : base(name)
    {
        Size = (520, 240);
        // Add the middle star last, so that it is drawn over its neighbours.
        foreach (var i in (int[])[0, 2, 1])
        {
            var (x, y, size, turn) = starLayouts[i];
            litStars[i] = new Image("lit", "star_lit") { Anchor = Anchor.Stretch, Active = false };
            starSlots[i] = new Image($"Star{i + 1}", "star_slot") { Offset = (x, y), Size = (size, size), Rotation = turn, Children = [litStars[i]] };
            Add(starSlots[i]);
        }
    }

    public IEnumerator AnimateStarArrival(int starCount)
    {
        foreach (var star in litStars) star.Active = false;
        yield return Wait.Seconds(0.2f);
        var tweens = World.Current.Tweens;
        for (var i = 0; i < Math.Min(starCount, litStars.Length); i++)
        {
            var star = litStars[i];
            var slot = starSlots[i];
            var number = i;
            // While a star flies, draw it in front of all slots. After landing, it is part of its slot, and the middle star may overlap it.
            var flightElement = Add(new Element("air") { Offset = slot.Offset, Size = slot.Size, Rotation = slot.Rotation, Children = [star] });
            tweens.Start(StarFlightSeconds, progress =>
            {
                star.Active = true;
                star.Alpha = MathF.Min(1, progress * 8);
                star.Scale = new Vector2(float.Lerp(2.4f, 1, progress));
                star.Position = new Vector2((number - 1) * 120 * (1 - progress), -500 * (1 - progress) * (1 - progress));
                star.Rotation = 220 * (1 - progress);
            }, this).WithEase(Easings.InQuad).OnCompleted(() =>
            {
                Audio.Play($"star_{number + 1}");
                slot.Add(star);
                flightElement.Destroy();
                slot.Pulse(0.14f, 0.3f);
                slot.Add(new Sparkle("landing", 12) { Scale = new(1.7f) });
            });
            yield return Wait.Seconds(SecondsBetweenStars);
        }
        yield return Wait.Seconds(StarFlightSeconds);
    }
}
