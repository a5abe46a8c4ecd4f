using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>The sounds of collecting. Each keeps a little distance to itself, however much is collected at once.</summary>
public static class MechanicCollectSound
{
    /// <summary>What comes home within this time of the last belongs to the same row.</summary>
    private const double MaxSecondsInRow = 1.5;

    private const int MaxPitchStep = 5;

    private sealed class LastPlayTimes
    {
        public double Takeoff = -100, Arrival = -100, Break = -100;
        public int PitchStep;
    }

    private static readonly WorldLocal<LastPlayTimes> lastPlayTimes = new(() => new LastPlayTimes());

    private static double Now => World.Current.Clock.RealTime;

    public static void Takeoff() => Play(ref lastPlayTimes.Value.Takeoff, 0.1, static sounds => sounds.swish.FirstOrDefault());

    /// <summary>A row of things that come home climbs the scale.</summary>
    public static void Arrival()
    {
        var played = lastPlayTimes.Value;
        var step = Now - played.Arrival is >= 0 and < MaxSecondsInRow ? played.PitchStep + 1 : 0;
        if (Play(ref played.Arrival, 0.08, static sounds => sounds.getStarIngr, PentatonicScale.RisingPitch(step, MaxPitchStep))) played.PitchStep = step;
    }

    /// <summary>A hit has broken a layer: glass rings higher than wood.</summary>
    public static void Break(MechanicBreakMaterial material) =>
        Play(ref lastPlayTimes.Value.Break, 0.075, static sounds => sounds.block_destroy, PitchOf(material));

    /// <summary>Each a step of the key away from the sound as it is.</summary>
    private static float PitchOf(MechanicBreakMaterial material) => material switch
    {
        MechanicBreakMaterial.Glass => 1.498f,
        MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal => 1.26f,
        MechanicBreakMaterial.Foam or MechanicBreakMaterial.Soft => 1.122f,
        MechanicBreakMaterial.Wood or MechanicBreakMaterial.Honey => 0.841f,
        MechanicBreakMaterial.Earth => 0.749f,
        _ => 1,
    };

    private static bool Play(ref double last, double interval, Func<SoundBase, SoundClip?> pick, float pitch = 1)
    {
        if (Now >= last && Now - last < interval) return false;
        if (SoundBase.Instance.Live() is not { } sounds || pick(sounds) is not { } clip) return false;
        last = Now;
        sounds.PlayOneShot(clip, pitch);
        return true;
    }
}
