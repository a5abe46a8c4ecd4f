namespace Tarnvik.Engine;

/// <summary>What makes the sounds of a world audible. Volumes may jump: the device smooths them.</summary>
public interface ISoundDevice
{
    /// <summary>How much a volume may change from one picture to the next: a jump is heard as a click.</summary>
    const float MaxVolumeStep = 0.2f;

    /// <param name="from">Seconds of the clip that are left out.</param>
    /// <returns>Null when it can't be heard.</returns>
    ISoundVoice? Start(SoundClip clip, bool loop, float volume, float pitch, float from);
}

/// <summary>One sound on its way to the ear. It ends by itself unless it loops.</summary>
public interface ISoundVoice
{
    void Set(float volume, float pitch);

    /// <summary>Ends it early, without a click.</summary>
    void Stop();
}
