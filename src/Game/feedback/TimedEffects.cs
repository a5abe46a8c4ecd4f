using System.Runtime.InteropServices;

namespace Tarnvik.Feedback;

/// <summary>A short visual effect. <see cref="TimedEffects.Advance"/> increases its age and removes it at the end.</summary>
internal interface ITimedEffect
{
    float Age { get; set; }
    float Life { get; }

    /// <summary>The frame in which the effect began. The age stays 0 during this frame.</summary>
    long BornFrame { get; }
}

internal static class TimedEffects
{
    /// <summary>Increases the age of all effects, and removes those that have ended.</summary>
    public static void Advance<T>(List<T> effects, float seconds) where T : struct, ITimedEffect
    {
        var frame = World.Current.Clock.FrameNumber;
        var effectSpan = CollectionsMarshal.AsSpan(effects);
        var keptCount = 0;
        for (var i = 0; i < effectSpan.Length; i++)
        {
            ref var element = ref effectSpan[i];
            if (element.BornFrame != frame) element.Age += seconds;
            if (element.Age < element.Life) effectSpan[keptCount++] = element;
        }
        effects.RemoveRange(keptCount, effects.Count - keptCount);
    }
}

internal struct PerFrameCounter
{
    private long frame;
    private int count;

    public int Count => frame == World.Current.Clock.FrameNumber ? count : 0;

    public void Increment()
    {
        count = Count + 1;
        frame = World.Current.Clock.FrameNumber;
    }
}
