namespace Tarnvik.Feedback;

/// <summary>Something that can vibrate.</summary>
public interface IHapticsMe
{
    bool IsSupported { get; }

    /// <param name="strength">The player's, from 0 to 1.</param>
    void Play(HapticPresetMe preset, float strength);

    void Stop();
}
