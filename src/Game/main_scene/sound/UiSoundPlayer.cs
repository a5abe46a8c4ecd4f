namespace Tarnvik.MainPage;

/// <summary>Plays the sounds of a part of the page by their numbers. Several may sound at once.</summary>
public abstract class UiSoundPlayer(params string[] soundNames) : Component
{
    /// <summary>A sound may be played now.</summary>
    public bool ejaze_soundPlay { get; set; } = true;

    protected virtual SoundLevel Volume => SoundLevel.Usual;

    public void Play(int sound)
    {
        if (ejaze_soundPlay && soundNames[sound].Length > 0) Play(soundNames[sound]);
    }

    protected virtual void Play(string sound) => Audio.Play(sound, Volume);
}
