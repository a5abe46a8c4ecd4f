namespace Tarnvik.Feedback;

/// <summary>
/// Vibrates the player's game controller. Vibrations of changing strength are sent in parts, because each command to the controller has only one strength.
/// </summary>
public sealed class GameControllerVibration : Component, IHapticsMe, IUpdate
{
    private VibrationSegment[] vibrationSegments = [];
    private int nextSegmentIndex;
    private double nextSegmentTime;

    public bool IsSupported => World.Current.Platform.CanVibrateGamepad;

    public void Play(HapticPresetMe preset, float strength)
    {
        vibrationSegments = HapticWaveformMe.Build(preset.steps, strength);
        nextSegmentIndex = 0;
        nextSegmentTime = World.Current.Clock.RealTime;
        Update();
    }

    public void Stop()
    {
        if (nextSegmentIndex > 0) World.Current.Platform.VibrateGamepad(0, 0);
        vibrationSegments = [];
        nextSegmentIndex = 0;
    }

    public void Update()
    {
        while (nextSegmentIndex < vibrationSegments.Length && World.Current.Clock.RealTime >= nextSegmentTime)
        {
            var segment = vibrationSegments[nextSegmentIndex++];
            World.Current.Platform.VibrateGamepad(segment.Strength / 255f, segment.Milliseconds / 1000f);
            nextSegmentTime += segment.Milliseconds / 1000.0;
        }
    }
}
