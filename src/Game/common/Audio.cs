namespace Tarnvik.Common;

/// <summary>How loud a sound is meant to be beside the others. The files are balanced already, so nearly all are usual.</summary>
public enum SoundLevel
{
    Usual,

    /// <summary>Lies under something else, or comes again and again.</summary>
    Soft,

    /// <summary>Calls for attention.</summary>
    Full,
}

/// <summary>The one way to play a sound: by its name, as loud as all others.</summary>
public static class Audio
{
    /// <summary>The common one, for a source that somebody keeps in hand to fade or end it.</summary>
    public const float DefaultVolume = 0.7f;

    /// <summary>All music is as loud: going into a level and out of it must not startle.</summary>
    private const float MusicVolume = 0.8f;

    /// <param name="pitch">1 as recorded.</param>
    /// <param name="after">Seconds until it begins.</param>
    public static void Play(string name, SoundLevel strength = SoundLevel.Usual, float pitch = 1, float after = 0) =>
        Play(World.Current.Assets.Sound(name), strength, pitch, after);

    /// <summary>Null is silent.</summary>
    public static void Play(SoundClip? clip, SoundLevel strength = SoundLevel.Usual, float pitch = 1, float after = 0) =>
        World.Current.Sound.Play(clip, VolumeOf(strength), pitch, after);

    /// <summary>Lasts as long as its object is shown.</summary>
    public static SoundWhileActive SoundWhileActive(string name, SoundLevel strength = SoundLevel.Usual, bool loop = false) =>
        new(World.Current.Assets.Sound(name), VolumeOf(strength), loop);

    /// <summary>Fades over to this piece. One that was on before goes on where it was left.</summary>
    public static void PlayMusic(string name) => World.Current.Sound.PlayMusic(name, MusicVolume);

    /// <summary>Music of its own while its object is shown; then what was on before goes on.</summary>
    public static MusicWhileActive MusicWhileActive(string name) => new(name, MusicVolume);

    private static float VolumeOf(SoundLevel strength) => strength switch
    {
        SoundLevel.Soft => 0.4f,
        SoundLevel.Full => 1,
        _ => DefaultVolume,
    };
}
