/*
 * Keeps a fixed set of 32 stars and reuses them for each burst. Burst puts the first stars of the
 * set at a point and switches them on, and Advance moves, shrinks and fades them until their
 * lifetime is over. A star's Active flag is what marks its slot as running.
 */
namespace Tarnvik.Minigames;

/// <summary>Star-shaped sparks that fly away from a point and fall.</summary>
public sealed class PinPuzzleSparks : Element
{
    public const int MaxSparks = 32;

    private const float LifetimeSeconds = 0.95f;

    private readonly (Image Star, Vector2 Start, float Age)[] sparks = new (Image, Vector2, float)[MaxSparks];

    public PinPuzzleSparks() : base("Pin Sparks")
    {
        for (var i = 0; i < MaxSparks; i++)
        {
            var star = sparks[i].Star = StarSparks.CreateStarSpark($"Pin Spark {i}", 30);
            star.Color = Color.FromHex(i % 3 == 0 ? "#FFF8CF" : "#FFCB3E");
            Add(star);
        }
    }

    /// <summary>
    /// The count must be from 0 to MaxSparks, or AsSpan throws. A new burst starts again from slot
    /// 0, so it takes over stars that are still flying.
    /// </summary>
    public void Burst(Vector2 position, int count)
    {
        foreach (ref var spark in sparks.AsSpan(0, count))
        {
            spark = (spark.Star, position, 0);
            spark.Star.Active = true;
        }
        // Places the stars at the new point at once, instead of leaving them where their last
        // flight ended until the next frame.
        Advance(0);
    }

    public void Advance(float seconds)
    {
        for (var i = 0; i < MaxSparks; i++)
        {
            ref var spark = ref sparks[i];
            if (!spark.Star.Active) continue;
            var progress = (spark.Age += seconds) / LifetimeSeconds;
            // The index gives each star its own direction and one of seven reaches, from 85 to 85
            // + 19 * 6 = 199. The fall grows with the square of the progress: 22.5 at half the
            // lifetime and 90 at the end.
            spark.Star.Position = spark.Start + StarSparks.GetSparkDirection(i) * (85 + 19 * (i % 7)) * progress - new Vector2(0, 90 * progress * progress);
            spark.Star.Scale = new(1 - 0.6f * progress);
            spark.Star.Alpha = 1 - progress;
            spark.Star.Active = progress < 1;
        }
    }
}
