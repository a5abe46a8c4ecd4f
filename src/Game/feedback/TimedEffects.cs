using System.Runtime.InteropServices;

namespace Tarnvik.Feedback;

/// <summary>A record of something that is seen for a moment.</summary>
internal interface ITimedEffect
{
    float Age { get; set; }
    float Life { get; }

    /// <summary>What begins in the middle of a frame is first drawn at age 0.</summary>
    long BornFrame { get; }
}

internal static class TimedEffects
{
    /// <summary>Lets all grow older and drops those whose time is over.</summary>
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

/// <summary>Counts what a single frame has begun.</summary>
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
