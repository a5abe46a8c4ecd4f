namespace Tarnvik.Engine;

/// <summary>A value that changes over time. It is interpolated linearly between keys, and constant before the first key and after the last one.</summary>
public sealed class LinearCurve(params (float Time, float Value)[] keys)
{
    public float GetValueAt(float time)
    {
        if (keys.Length == 0) return 0;
        if (time <= keys[0].Time) return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            var (end, value) = keys[i];
            if (time > end) continue;
            var (start, from) = keys[i - 1];
            return end <= start ? value : float.Lerp(from, value, (time - start) / (end - start));
        }
        return keys[^1].Value;
    }

    public float DurationSeconds => keys.Length == 0 ? 0 : keys[^1].Time;
}
