using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Plays the sounds of collected items and breaking objects, with a minimum time before the same sound is repeated.</summary>
public static class MechanicCollectSound
{
    /// <summary>The pitch of the sounds rises only if the next item arrives within this time.</summary>
    private const double MaxSecondsBetweenRisingArrivals = 1.5;

    private const int MaxRisingPitchStep = 5;

    private sealed class LastSoundTimes
    {
        public double Takeoff = -100, Arrival = -100, Break = -100;
        public int LastArrivalPitchStep;
    }

    private static readonly PerWorldValue<LastSoundTimes> lastSoundTimes = new(() => new LastSoundTimes());

    private static double Now => World.Current.Clock.RealTime;

    public static void Takeoff() => Play(ref lastSoundTimes.Value.Takeoff, 0.1, static sounds => sounds.swish.FirstOrDefault());

    /// <summary>Plays the sound of an item that arrives at its goal. If several items arrive in quick succession, the pitch rises up to a limit.</summary>
    public static void Arrival()
    {
        var lastTimes = lastSoundTimes.Value;
        var step = Now - lastTimes.Arrival is >= 0 and < MaxSecondsBetweenRisingArrivals ? lastTimes.LastArrivalPitchStep + 1 : 0;
        if (Play(ref lastTimes.Arrival, 0.08, static sounds => sounds.getStarIngr, PentatonicScale.GetRisingPitch(step, MaxRisingPitchStep)))
            lastTimes.LastArrivalPitchStep = step;
    }

    public static void Break(MechanicBreakMaterial material) =>
        Play(ref lastSoundTimes.Value.Break, 0.075, static sounds => sounds.block_destroy, GetPitchForMaterial(material));

    /// <summary>Returns a factor for the pitch. Each factor is a musical interval, so that the sounds are in tune with each other.</summary>
    private static float GetPitchForMaterial(MechanicBreakMaterial material) => material switch
    {
        MechanicBreakMaterial.Glass => 1.498f,
        MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal => 1.26f,
        MechanicBreakMaterial.Foam or MechanicBreakMaterial.Soft => 1.122f,
        MechanicBreakMaterial.Wood or MechanicBreakMaterial.Honey => 0.841f,
        MechanicBreakMaterial.Earth => 0.749f,
        _ => 1,
    };

    private static bool Play(ref double lastPlayTime, double minSecondsBetween, Func<SoundBase, SoundClip?> chooseClip, float pitch = 1)
    {
        if (Now >= lastPlayTime && Now - lastPlayTime < minSecondsBetween) return false;
        if (SoundBase.Instance.NullIfDestroyed() is not { } sounds || chooseClip(sounds) is not { } clip) return false;
        lastPlayTime = Now;
        sounds.PlayOneShot(clip, pitch);
        return true;
    }
}
