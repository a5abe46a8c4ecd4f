using System.Collections;

namespace SoundMaker.Blocks;

/// <summary>
/// Mixes several instruments into a stereo sound, as if they played in a concert hall. Each instrument has a position from -1 (left) to 1 (right).
/// </summary>
internal sealed class StereoMix : IEnumerable
{
    private readonly List<(Sound Sound, double Gain, double Position)> parts = [];

    public void Add(Sound sound, double gain, double position) => parts.Add((sound, gain, position));

    public Sound[] Render(double reverbLevel, double reverbSeconds)
    {
        var allInstruments = Sound.Mix([.. parts.Select(part => (part.Sound, 0.0, part.Gain))]);
        Sound[] ears = [allInstruments, allInstruments];
        Parallel.For(0, ears.Length, ear => ears[ear] = Ear(2 * ear - 1));
        return ears;

        Sound Ear(int side) => Reverb.CreateEchoes(allInstruments, reverbSeconds, 30 + 29 * side) * reverbLevel
            + Sound.Mix([.. parts.Select(part => (part.Sound, 0.0, part.Gain * Math.Sqrt(0.5 + 0.5 * side * part.Position)))]);
    }

    IEnumerator IEnumerable.GetEnumerator() => parts.GetEnumerator();
}
