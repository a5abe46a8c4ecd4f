namespace Tarnvik.Feedback;

/// <summary>
/// The game controller in the player's hands.
/// Its motors only know "this strong, for so long", so the steps are handed over one by one.
/// </summary>
public sealed class ControllerHapticsMe : Component, IHapticsMe, IUpdate
{
    private HapticSegment[] segments = [];
    private int next;
    private double due;

    public bool IsSupported => World.Current.Platform.CanRumble;

    public void Play(HapticPresetMe preset, float strength)
    {
        segments = HapticWaveformMe.Build(preset.steps, strength);
        next = 0;
        due = World.Current.Clock.RealTime;
        Update();
    }

    public void Stop()
    {
        if (next > 0) World.Current.Platform.Rumble(0, 0);
        segments = [];
        next = 0;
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
