namespace Tarnvik.Minigames;

/// <summary>The way of a pipe over the board: down, across, and down again.</summary>
public sealed record PipeRoute(Vector2[] Points, Vector2 PinPosition)
{
    private const float ChamberRimOffset = 73;

    /// <summary>The two outlets of one tank keep out of each other's way.</summary>
    public static PipeRoute Create(PinStage stage, int index)
    {
        var gate = stage.gates[index];
        var (source, target) = (stage.chambers[gate.from], stage.chambers[gate.to]);
        var outlets = Enumerable.Range(0, stage.gates.Length)
            .Where(at => !stage.gates[at].escape && stage.gates[at].from == gate.from).ToList();
        var side = outlets.Count == 1 ? 0 : outlets[0] == index ? -1 : 1;
        var x = source.x + 55 * side;
        var middle = (source.y + target.y) / 2 - 26 * side;
        // A pipe that vanishes behind a third chamber would seem to end there: it turns right under its pin instead.
        if (stage.chambers.Any(other => MathF.Abs(other.y - middle) < ChamberRimOffset && MathF.Abs(other.x - x) < 95)) middle = source.y - 162;
        // Where it crosses the other outlet it passes below that one's pin, which would else seem to hold both.
        if (side < 0 && target.x > source.x) middle = MathF.Min(middle, source.y - 222);
        return new PipeRoute(
            [new(x, source.y - ChamberRimOffset), new(x, middle), new(target.x, middle), new(target.x, target.y + ChamberRimOffset)],
            new Vector2(x, source.y - 124 - (side > 0 ? 44 : 0)));
    }

    /// <summary>The point at a share of the whole length.</summary>
    public Vector2 PointAt(float share)
    {
        var left = share * (SegmentLength(0) + SegmentLength(1) + SegmentLength(2));
        for (var i = 0; i < Points.Length - 1; i++)
        {
            if (left < SegmentLength(i)) return Vector2.Lerp(Points[i], Points[i + 1], left / SegmentLength(i));
            left -= SegmentLength(i);
        }
        return Points[^1];
    }

    private float SegmentLength(int segment) => Vector2.Distance(Points[segment], Points[segment + 1]);
}
