namespace Tarnvik.Engine;

/// <summary>
/// Lets the dark ground of a view fall within a moment, as that of a <see cref="Window"/> does. Where one takes the place of
/// another, the picture stays dark.
/// </summary>
public sealed class Dusk : Component
{
    private const float Seconds = 0.15f;

    /// <summary>The frame in which a dark ground was last switched off with all that stood on it.</summary>
    private static readonly WorldLocal<long> left = new(static () => -1);

    /// <summary>What opens now takes the place of something that stood on a dark ground.</summary>
    public static bool HasFallen => left.Value == World.Current.Clock.FrameNumber;

    internal static void Leave() => left.Value = World.Current.Clock.FrameNumber;

    /// <summary>How much of it has fallen after so long.</summary>
    internal static float After(float seconds) => MathF.Min(seconds / Seconds, 1);

    protected override void OnEnabled()
    {
        var ground = (Element)Object;
        ground.Alpha = HasFallen ? 1 : 0;
        if (!HasFallen) this.Animate(Seconds, share => ground.Alpha = share).InRealTime();
    }

    protected override void OnDisabled() => Leave();
}
