/*
 * Shows one burst at a time from a fixed set of stars that is created once and reused. Burst
 * places and restarts it, and Advance must then be called regularly to move, fade and finally hide
 * it.
 */
namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>A growing ring of star-shaped sparks, which spin and fade out.</summary>
internal sealed class PuzzleSparks : Element
{
    public const int MaxSparks = 24;

    private const float LifetimeSeconds = 0.65f;

    private float age;

    public PuzzleSparks() : base("Sparks")
    {
        Active = false;
        for (var i = 0; i < MaxSparks; i++)
        {
            var star = StarSparks.CreateStarSpark($"Spark{i}", 40);
            star.Color = PuzzleUi.Gold;
            Add(star);
        }
    }

    public void Burst(Point center, int count)
    {
        this.WithBounds(center.X, center.Y, 0, 0);
        // A count above MaxSparks simply shows all the stars.
        for (var i = 0; i < MaxSparks; i++) Children[i].Active = i < count;
        Active = true;
        age = 0;
    }

    public void Advance(float seconds)
    {
        if (!Active) return;
        // After 0.325 s progress is 0.5: opacity is 0.75 and the stars have turned by 80.
        var progress = (age += seconds) / LifetimeSeconds;
        Active = progress < 1;
        Alpha = 1 - progress * progress;
        for (var i = 0; i < MaxSparks; i++)
        {
            Children[i].Position = StarSparks.GetSparkDirection(i) * 180 * progress - new Vector2(0, 80 * progress * progress);
            Children[i].Rotation = 160 * progress;
        }
    }
}
