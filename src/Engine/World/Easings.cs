/*
 * Maps the elapsed fraction of an animation, 0 to 1, to the fraction of its change, with 0 and 1
 * mapped to themselves; t isn't clamped, so OutQuad falls back to 0 at t = 2.
 */
namespace Tarnvik.Engine;

public delegate float Ease(float t);

/// <summary>Functions that control how an animation speeds up and slows down. Names with "In" affect its start, and names with "Out" its end.</summary>
public static class Easings
{
    public static readonly Ease Linear = t => t;
    public static readonly Ease InQuad = t => t * t;
    public static readonly Ease OutQuad = t => t * (2 - t);
    public static readonly Ease InOutQuad = t => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    public static readonly Ease InCubic = t => t * t * t;
    public static readonly Ease OutCubic = t => 1 - (1 - t) * (1 - t) * (1 - t);
    public static readonly Ease InOutCubic = t => t < 0.5f ? 4 * t * t * t : 1 - 4 * (1 - t) * (1 - t) * (1 - t);

    public static readonly Ease SmoothStartAndEnd = t => t * t * (3 - 2 * t);

    public static readonly Ease InOutSine = t => (1 - MathF.Cos(t * MathF.PI)) / 2;
    /// <summary>
    /// Leaves the range 0 to 1: it dips to about -0.1 near t = 0.42.
    /// </summary>
    public static readonly Ease InBack = t => t * t * ((BackOvershoot + 1) * t - BackOvershoot);
    public static readonly Ease OutBack = t => 1 + (t - 1) * (t - 1) * ((BackOvershoot + 1) * (t - 1) + BackOvershoot);

    /// <summary>
    /// The formula alone would end at about 1.0005, so 0 and 1 are returned unchanged to land
    /// exactly.
    /// </summary>
    public static readonly Ease OutElastic = t =>
        t is 0 or 1 ? t : MathF.Pow(2, -10 * t) * MathF.Sin((t - 0.075f) * MathF.Tau / 0.3f) + 1;

    private const float BackOvershoot = 1.70158f;
}
