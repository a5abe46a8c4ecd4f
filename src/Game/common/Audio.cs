namespace Tarnvik.Common;

/// <summary>
/// The volume at which a recording is played. Important sounds are already recorded louder than others, so most sounds use <see cref="SoundLevel.Usual"/>.
/// </summary>
public enum SoundLevel
{
    Usual,

    /// <summary>For sounds that repeat often or should stay in the background.</summary>
    Soft,

    /// <summary>For sounds that must catch the player's attention.</summary>
    Full,
}

/// <summary>Plays sounds and music, with the same volume levels throughout the game.</summary>
public static class Audio
{
    /// <summary>The volume of <see cref="SoundLevel.Usual"/> sounds. Public for code that controls a <see cref="SoundSource"/> of its own.</summary>
    public const float UsualSoundVolume = 0.7f;

    /// <summary>The volume of all music. It is the same everywhere, so that the volume doesn't jump when a level begins or ends.</summary>
    private const float MusicVolume = 0.8f;

    /// <param name="pitch">A factor for the pitch. 1 plays the sound as recorded, 2 plays it an octave higher.</param>
    public static void Play(string name, SoundLevel level = SoundLevel.Usual, float pitch = 1, float delaySeconds = 0) =>
        Play(World.Current.Assets.GetSound(name), level, pitch, delaySeconds);

    public static void Play(SoundClip? clip, SoundLevel level = SoundLevel.Usual, float pitch = 1, float delaySeconds = 0) =>
        World.Current.SoundPlayer.Play(clip, GetVolume(level), pitch, delaySeconds);

    public static SoundWhileObjectActive CreateSoundComponent(string name, SoundLevel level = SoundLevel.Usual, bool loop = false) =>
        new(World.Current.Assets.GetSound(name), GetVolume(level), loop);

    /// <summary>Cross-fades to this music. If the music was played before, it continues where it stopped.</summary>
    public static void PlayMusic(string name) => World.Current.SoundPlayer.PlayMusic(name, MusicVolume);

    /// <summary>Creates a component that plays this music while its object is active, then returns to the previous music.</summary>
    public static MusicWhileObjectActive CreateMusicComponent(string name) => new(name, MusicVolume);

    private static float GetVolume(SoundLevel level) => level switch
    {
        SoundLevel.Soft => 0.4f,
        SoundLevel.Full => 1,
        _ => UsualSoundVolume,
    };
}
