namespace Tarnvik.Feedback;

/// <summary>
/// The game controller in the player's hands.
/// Its motors only know "this strong, for so long", so the steps are handed over one by one.
/// </summary>
public sealed class ControllerHapticsMe : Component, IHapticsMe, IUpdate
{
    private HapticSegment[] segments = [];
    private int nextSegment;
    private double nextSegmentTime;

    public bool IsSupported => World.Current.Platform.CanRumble;

    public void Play(HapticPresetMe preset, float strength)
    {
        segments = HapticWaveformMe.Build(preset.steps, strength);
        nextSegment = 0;
        nextSegmentTime = World.Current.Clock.RealTime;
        Update();
    }

    public void Stop()
    {
        if (nextSegment > 0) World.Current.Platform.Rumble(0, 0);
        segments = [];
        nextSegment = 0;
    }

    public void Update()
    {
        while (nextSegment < segments.Length && World.Current.Clock.RealTime >= nextSegmentTime)
        {
            var segment = segments[nextSegment++];
            World.Current.Platform.Rumble(segment.Strength / 255f, segment.Milliseconds / 1000f);
            nextSegmentTime += segment.Milliseconds / 1000.0;
        }
    }
}
