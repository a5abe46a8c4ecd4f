using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>A random number generator (xoshiro256**) that gives the same sequence for the same seed on every computer.</summary>
public sealed class RandomStream
{
    private ulong a, b, c, d;

    public RandomStream(ulong seed)
    {
        a = Mix(ref seed);
        b = Mix(ref seed);
        c = Mix(ref seed);
        d = Mix(ref seed);
    }

    /// <summary>From 0 up to, but not including, 1.</summary>
    public float Value => (Next() >> 40) * (1f / (1 << 24));

    /// <summary>The upper limit is excluded. If the range is empty, the result is <paramref name="from"/>.</summary>
    public int Range(int from, int below) =>
        below <= from ? from : from + (int)(Next() % (ulong)((long)below - from));

    public float Range(float from, float to) => from + (to - from) * Value;

    public bool Chance(float share) => Value < share;

    public T Pick<T>(IReadOnlyList<T> list) => list[Range(0, list.Count)];

    public Vector2 InsideCircle()
    {
        var (sin, cos) = MathF.SinCos(Range(0f, MathF.Tau));
        return new Vector2(cos, sin) * MathF.Sqrt(Value);
    }

    public void Shuffle<T>(IList<T> list)
    {
        for (var i = list.Count - 1; i > 0; i--)
        {
            var j = Range(0, i + 1);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }

    public ulong Next()
    {
        var result = BitOperations.RotateLeft(b * 5, 7) * 9;
        var t = b << 17;
        c ^= a;
        d ^= b;
        b ^= c;
        a ^= d;
        c ^= t;
        d = BitOperations.RotateLeft(d, 45);
        return result;
    }

    private static ulong Mix(ref ulong seed)
    {
        var z = seed += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
