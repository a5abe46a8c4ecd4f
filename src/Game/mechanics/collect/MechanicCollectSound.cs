using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>The sounds of collecting. Each keeps a little distance to itself, however much is collected at once.</summary>
public static class MechanicCollectSound
{
    private sealed class Played
    {
        public double Takeoff = -100, Arrival = -100, Break = -100;
    }

    private static readonly WorldLocal<Played> last = new(() => new Played());

    public static void Takeoff() => Play(ref last.Value.Takeoff, 0.1, static sounds => sounds.swish.FirstOrDefault());
    public static void Arrival() => Play(ref last.Value.Arrival, 0.08, static sounds => sounds.getStarIngr);

    /// <summary>A hit has broken a layer: glass rings higher than wood.</summary>
    public static void Break(MechanicBreakMaterial material) =>
        Play(ref last.Value.Break, 0.075, static sounds => sounds.block_destroy, PitchOf(material));

    private static float PitchOf(MechanicBreakMaterial material) => material switch
    {
        MechanicBreakMaterial.Glass => 1.3f,
        MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal => 1.2f,
        MechanicBreakMaterial.Foam or MechanicBreakMaterial.Soft => 1.1f,
        MechanicBreakMaterial.Wood or MechanicBreakMaterial.Honey => 0.9f,
        MechanicBreakMaterial.Earth => 0.8f,
        _ => 1,
    };

    private static void Play(ref double last, double interval, Func<SoundBase, SoundClip?> pick, float pitch = 1)
    {
        var now = World.Current.Clock.RealTime;
        if (now >= last && now - last < interval) return;
        if (SoundBase.Instance.Live() is not { } sounds || pick(sounds) is not { } clip) return;
        last = now;
        sounds.PlayOneShot(clip, pitch);
    }
}
