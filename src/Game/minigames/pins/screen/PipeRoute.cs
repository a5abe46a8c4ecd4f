namespace Tarnvik.Minigames;

/// <summary>The route of a pipe across the board of the pin minigame: first down, then sideways, then down again.</summary>
public sealed record PipeRoute(Vector2[] CornerPoints, Vector2 PinPosition)
{
    private const float ChamberHalfHeight = 73;

    public static PipeRoute Create(PinStage stage, int gateIndex)
    {
        var gate = stage.gates[gateIndex];
        var (source, target) = (stage.chambers[gate.from], stage.chambers[gate.to]);
        var outletIndexes = Enumerable.Range(0, stage.gates.Length)
            .Where(at => !stage.gates[at].escape && stage.gates[at].from == gate.from).ToList();
        // The source chamber has either one outlet in the middle (side 0), or one outlet on the left (-1) and one on the right (1).
        var side = outletIndexes.Count == 1 ? 0 : outletIndexes[0] == gateIndex ? -1 : 1;
        var x = source.x + 55 * side;
        var middleY = (source.y + target.y) / 2 - 26 * side;
        // If another chamber would cover the horizontal part of this pipe, move this part to just below the source chamber.
        if (stage.chambers.Any(other => MathF.Abs(other.y - middleY) < ChamberHalfHeight && MathF.Abs(other.x - x) < 95)) middleY = source.y - 162;
        // If the left pipe leads to the right, it must pass below the right pipe's pin. Otherwise, this pin would seem to close both pipes.
        if (side < 0 && target.x > source.x) middleY = MathF.Min(middleY, source.y - 222);
        return new PipeRoute(
            [new(x, source.y - ChamberHalfHeight), new(x, middleY), new(target.x, middleY), new(target.x, target.y + ChamberHalfHeight)],
            new Vector2(x, source.y - 124 - (side > 0 ? 44 : 0)));
    }

    public Vector2 GetPointAtFraction(float fraction)
    {
        var remainingLength = fraction * (GetSegmentLength(0) + GetSegmentLength(1) + GetSegmentLength(2));
        for (var i = 0; i < CornerPoints.Length - 1; i++)
        {
            if (remainingLength < GetSegmentLength(i)) return Vector2.Lerp(CornerPoints[i], CornerPoints[i + 1], remainingLength / GetSegmentLength(i));
            remainingLength -= GetSegmentLength(i);
        }
        return CornerPoints[^1];
    }

    private float GetSegmentLength(int segmentIndex) => Vector2.Distance(CornerPoints[segmentIndex], CornerPoints[segmentIndex + 1]);
}
