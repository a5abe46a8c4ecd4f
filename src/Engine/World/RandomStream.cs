/*
 * Expands one seed into four state words, which NextULong advances and the other draws build on,
 * so adding or reordering calls changes later results.
 */
using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>A random number generator (xoshiro256**) that gives the same sequence for the same seed on every computer.</summary>
public sealed class RandomStream
{
    private ulong state0, state1, state2, state3;

    public RandomStream(ulong seed)
    {
        state0 = CreateInitialState(ref seed);
        state1 = CreateInitialState(ref seed);
        state2 = CreateInitialState(ref seed);
        state3 = CreateInitialState(ref seed);
    }

    /// <summary>A random number from 0 up to, but not including, 1.</summary>
    public float NextFraction => (NextULong() >> 40) * (1f / (1 << 24));

    /// <summary>
    /// The long cast keeps wide ranges from overflowing int. An empty range returns from without
    /// advancing the stream.
    /// </summary>
    public int NextInRange(int from, int upperLimit) =>
        upperLimit <= from ? from : from + (int)(NextULong() % (ulong)((long)upperLimit - from));

    public float NextInRange(float from, float to) => from + (to - from) * NextFraction;

    public bool NextBool(float probability) => NextFraction < probability;

    public T PickItem<T>(IReadOnlyList<T> list) => list[NextInRange(0, list.Count)];

    public Vector2 NextPointInUnitCircle()
    {
        var (sin, cos) = MathF.SinCos(NextInRange(0f, MathF.Tau));
        // The square root spreads points evenly by area: a fraction of 0.25 gives radius 0.5,
        // which encloses a quarter of the circle.
        return new Vector2(cos, sin) * MathF.Sqrt(NextFraction);
    }

    public void Shuffle<T>(IList<T> list)
    {
        for (var i = list.Count - 1; i > 0; i--)
        {
            // j may equal i, which leaves the item in place; otherwise some orders could never
            // occur.
            var j = NextInRange(0, i + 1);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }

    public ulong NextULong()
    {
        var result = BitOperations.RotateLeft(state1 * 5, 7) * 9;
        var t = state1 << 17;
        state2 ^= state0;
        state3 ^= state1;
        state1 ^= state2;
        state0 ^= state3;
        state2 ^= t;
        state3 = BitOperations.RotateLeft(state3, 45);
        return result;
    }

    private static ulong CreateInitialState(ref ulong seed)
    {
        // Advances the caller's seed too, so the four calls give four different words and the
        // state is never all zero.
        var z = seed += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
