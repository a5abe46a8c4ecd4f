/*
 * Keeps one reusable spark per board cell, with the cell number as the index into both arrays.
 * EmitFromCells restarts the sparks of the given cells, and Advance ages the active ones, places
 * them and deactivates them at the end of their flight. Burst switches the flight path for the
 * whole object and emits from all cells. If sparks are disabled, emitting does nothing.
 */
namespace Tarnvik.Minigames;

/// <summary>
/// Star-shaped sparks in the duck rescue, a match-three minigame. They fly from matched pieces to the energy bar or, after a win, in all directions.
/// </summary>
internal sealed class DuckRescueSparks(bool isEnabled)
{
    private const float EnergyBarY = 98;

    private static readonly Vector2 VictoryBurstCenter = new(70, 625);
    private static readonly Color Gold = new(1, 0.85f, 0.26f);

    private readonly Image[] sparks = [.. Enumerable.Range(0, RescueModel.Count).Select(static i => StarSparks.CreateStarSpark($"Energy Spark {i}", 40))];
    private readonly float[] sparkAgeSeconds = new float[RescueModel.Count];
    /// <summary>
    /// Stays true once Burst has set it, so later emissions also follow the burst path.
    /// </summary>
    private bool isVictoryBurst;

    public IEnumerable<Element> SparkElements => sparks;

    public void EmitFromCells(IEnumerable<int> cells)
    {
        if (!isEnabled) return;
        foreach (var (index, cell) in cells.Index())
        {
            sparkAgeSeconds[cell] = 0;
            sparks[cell].Color = index % 2 == 0 ? Gold : Color.White;
            sparks[cell].Active = true;
        }
        // Places the new sparks at their starting points at once, so that they don't appear where
        // their last flight ended.
        Advance(0);
    }

    public void Burst()
    {
        // Must be set before emitting, because EmitFromCells already computes positions through
        // Advance(0).
        isVictoryBurst = true;
        EmitFromCells(Enumerable.Range(0, sparks.Length));
    }

    public void Advance(float dt)
    {
        for (var i = 0; i < sparks.Length; i++)
        {
            if (!sparks[i].Active) continue;
            sparkAgeSeconds[i] += dt;
            // A spark aged 0.275 seconds on its way to the bar has a progress of 0.5 and a scale
            // of 0.7.
            var progress = MathF.Min(1, sparkAgeSeconds[i] / (isVictoryBurst ? 1.15f : 0.55f));
            sparks[i].Position = isVictoryBurst ? GetVictoryBurstPosition(i, progress) : GetPositionTowardsEnergyBar(i, progress);
            sparks[i].Scale = new(1 - 0.6f * progress);
            sparks[i].Active = progress < 1;
        }
    }

    private static Vector2 GetVictoryBurstPosition(int sparkIndex, float progress) =>
        VictoryBurstCenter + StarSparks.GetSparkDirection(sparkIndex) * new Vector2(285, 150) * progress - new Vector2(0, 140 * progress * progress);

    private static Vector2 GetPositionTowardsEnergyBar(int sparkIndex, float progress)
    {
        // Even cells bend to the right and odd ones to the left. The sine is 0 at both ends, so
        // the path still starts at the cell and ends at the bar.
        var curveOffset = (sparkIndex % 2 == 0 ? 45 : -45) * MathF.Sin(MathF.PI * progress);
        return Vector2.Lerp(DuckRescueBoardView.Position + DuckRescueBoardView.GetCellCenter(sparkIndex), new(0, EnergyBarY), progress)
            + new Vector2(curveOffset, 0);
    }
}
