namespace Tarnvik.MainPage;

/// <summary>Base class for components that play sounds by their index in a list. Several sounds can be played at the same time.</summary>
public abstract class UiSoundPlayer(params string[] soundNames) : Component
{
    public bool ejaze_soundPlay { get; set; } = true;

    protected virtual SoundLevel Volume => SoundLevel.Usual;

    public void Play(int sound)
    {
        if (ejaze_soundPlay && soundNames[sound].Length > 0) Play(soundNames[sound]);
    }

    protected virtual void Play(string sound) => Audio.Play(sound, Volume);
}
