namespace Tarnvik.Feedback;

/// <summary>A device that can vibrate, such as a game controller.</summary>
public interface IHapticsMe
{
    bool IsSupported { get; }

    /// <param name="strength">The overall strength of vibrations, from 0 to 1.</param>
    void Play(HapticPresetMe preset, float strength);

    void Stop();
}
