namespace Tarnvik.Feedback;

/// <summary>Something that can vibrate.</summary>
public interface IHapticsMe
{
    bool IsSupported { get; }

    /// <param name="strength">The player's, from 0 to 1.</param>
    void Play(HapticPresetMe preset, float strength);

    void Stop();
}

/// <summary>The game controller in the player's hands. Its motors only know "this strong, for so long", so the steps are handed over one by one.</summary>
public sealed class ControllerHapticsMe : Component, IHapticsMe, IUpdate
{
    private HapticSegment[] segments = [];
    private int next;
    private double due;

    public bool IsSupported => World.Current.Platform.CanRumble;

    public void Play(HapticPresetMe preset, float strength)
    {
        (segments, next, due) = (HapticWaveformMe.Build(preset.steps, strength), 0, World.Current.Clock.RealTime);
        Update();
    }

    public void Stop()
    {
        if (next > 0) World.Current.Platform.Rumble(0, 0);
        (segments, next) = ([], 0);
    }

    public void Update()
    {
        while (next < segments.Length && World.Current.Clock.RealTime >= due)
        {
            var segment = segments[next++];
            World.Current.Platform.Rumble(segment.Strength / 255f, segment.Milliseconds / 1000f);
            due += segment.Milliseconds / 1000.0;
        }
    }
}
