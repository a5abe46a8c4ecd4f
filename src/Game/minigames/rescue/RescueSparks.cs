/*
 * Animates a fixed pool of star images, one for each board cell, with an array of ages under the
 * same indices. EmitFromCells or Burst restarts sparks at age 0, and Advance then moves and
 * shrinks them by the elapsed seconds until they switch themselves off. One flag picks the path
 * and the flight time for the whole pool.
 */
namespace Tarnvik.Minigames;

/// <summary>One spark for each cell: energy on its way to the bar, or all of them in the burst of a win.</summary>
internal sealed class RescueSparks(bool wanted)
{
    private const float EnergyBarY = 98;

    private static readonly Vector2 BurstCentre = new(70, 625);
    private static readonly Color Gold = new(1, 0.85f, 0.26f);

    private readonly Image[] sparks = [.. Enumerable.Range(0, RescueModel.Count).Select(static i => SparkUtilities.CreateStar($"Energy Spark {i}", 40))];
    private readonly float[] ages = new float[RescueModel.Count];
    private bool isVictoryBurst;

    public IEnumerable<Element> Elements => sparks;

    public void EmitFromCells(IEnumerable<int> cells)
    {
        if (!wanted) return;
        foreach (var (number, cell) in cells.Index())
        {
            ages[cell] = 0;
            sparks[cell].Color = number % 2 == 0 ? Gold : Color.White;
            sparks[cell].Active = true;
        }
        // Places the new sparks at their start at once, so that none appears where its last flight
        // ended.
        Advance(0);
    }

    public void Burst()
    {
        // Must be set before emitting, because the Advance(0) in EmitFromCells already picks the
        // path by it.
        isVictoryBurst = true;
        EmitFromCells(Enumerable.Range(0, sparks.Length));
    }

    public void Advance(float dt)
    {
        for (var i = 0; i < sparks.Length; i++)
        {
            if (!sparks[i].Active) continue;
            ages[i] += dt;
            // On the way to the bar, age 0.275 gives p = 0.5 and so a scale of 0.7.
            var p = MathF.Min(1, ages[i] / (isVictoryBurst ? 1.15f : 0.55f));
            sparks[i].Position = isVictoryBurst ? BurstPosition(i, p) : PositionTowardsBar(i, p);
            sparks[i].Scale = new(1 - 0.6f * p);
            sparks[i].Active = p < 1;
        }
    }

    private static Vector2 BurstPosition(int i, float p) => BurstCentre + SparkUtilities.DirectionOf(i) * new Vector2(285, 150) * p - new Vector2(0, 140 * p * p);

    private static Vector2 PositionTowardsBar(int i, float p)
    {
        // The sine is 0 at both ends, so the bow changes neither start nor target.
        var bow = (i % 2 == 0 ? 45 : -45) * MathF.Sin(MathF.PI * p);
        return Vector2.Lerp(RescueBoard.Position + RescueBoard.CellCentre(i), new(0, EnergyBarY), p) + new Vector2(bow, 0);
    }
}
