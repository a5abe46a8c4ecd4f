/*
 * Shows a short burst of stars around a point and then hides itself. The stars are created once
 * and reused: Burst places the element, switches on the first count stars and restarts age, and
 * Advance animates them until the lifetime is over.
 */
namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>A ring of stars that grows, turns and fades.</summary>
internal sealed class TrioSparks : Element
{
    public const int MaxSparks = 24;

    private const float LifetimeSeconds = 0.65f;

    private float age;

    public TrioSparks() : base("Sparks")
    {
        Active = false;
        for (var i = 0; i < MaxSparks; i++)
        {
            var star = SparkUtilities.CreateStar($"Spark{i}", 40);
            star.Color = TrioUi.Gold;
            Add(star);
        }
    }

    public void Burst(Point centre, int count)
    {
        this.WithBounds(centre.X, centre.Y, 0, 0);
        // A count above MaxSparks simply shows all the stars.
        for (var i = 0; i < MaxSparks; i++) Children[i].Active = i < count;
        Active = true;
        age = 0;
    }

    public void Advance(float seconds)
    {
        if (!Active) return;
        // t runs from 0 to 1 over the lifetime. At 0.325 seconds it is 0.5: the alpha is 0.75, and
        // the stars are 90 out with a shift of 20 in y.
        var t = (age += seconds) / LifetimeSeconds;
        Active = t < 1;
        Alpha = 1 - t * t;
        for (var i = 0; i < MaxSparks; i++)
        {
            Children[i].Position = SparkUtilities.DirectionOf(i) * 180 * t - new Vector2(0, 80 * t * t);
            Children[i].Rotation = 160 * t;
        }
    }
}
