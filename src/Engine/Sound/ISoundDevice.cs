namespace Tarnvik.Engine;

/// <summary>Plays the sounds of a running game. Callers may change a volume abruptly: the device smooths the change.</summary>
public interface ISoundDevice
{
    /// <summary>The largest volume change per frame. A larger change would be audible as a click.</summary>
    const float MaxVolumeChangePerFrame = 0.2f;

    /// <param name="startSeconds">The position in the clip at which to start, in seconds.</param>
    /// <returns>Null if the device can't play the clip.</returns>
    IPlayingSound? Start(SoundClip clip, bool loop, float volume, float pitch, float startSeconds);
}

/// <summary>A sound that is being played. It ends by itself unless it loops.</summary>
public interface IPlayingSound
{
    void SetVolumeAndPitch(float volume, float pitch);

    /// <summary>Ends the sound early, with a very short fade to avoid a click.</summary>
    void Stop();
}
