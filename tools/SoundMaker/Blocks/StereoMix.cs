using System.Collections;

namespace SoundMaker.Blocks;

/// <summary>Musicians on a stage, from -1 on the left to 1 on the right, in a hall that answers all of them.</summary>
internal sealed class StereoMix : IEnumerable
{
    private readonly List<(Sound Sound, double Gain, double Place)> parts = [];

    public void Add(Sound sound, double gain, double place) => parts.Add((sound, gain, place));

    public Sound[] Render(double wet, double seconds)
    {
        var hall = Sound.Mix([.. parts.Select(player => (player.Sound, 0.0, player.Gain))]);
        Sound[] ears = [hall, hall];
        Parallel.For(0, ears.Length, ear => ears[ear] = Ear(2 * ear - 1));
        return ears;

        Sound Ear(int side) => Reverb.EchoesOf(hall, seconds, 30 + 29 * side) * wet
            + Sound.Mix([.. parts.Select(player => (player.Sound, 0.0, player.Gain * Math.Sqrt(0.5 + 0.5 * side * player.Place)))]);
    }

    IEnumerator IEnumerable.GetEnumerator() => parts.GetEnumerator();
}
