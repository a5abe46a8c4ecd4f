namespace Tarnvik.MainPage;

/// <summary>Plays the sounds of a part of the page by their numbers. Several may sound at once.</summary>
public abstract class ClipPlayer(params string[] clips) : Component
{
    /// <summary>A sound may be played now.</summary>
    public bool ejaze_soundPlay { get; set; } = true;

    protected virtual SoundLevel Volume => SoundLevel.Usual;

    public void Play(int clip)
    {
        if (ejaze_soundPlay && clips[clip].Length > 0) Play(clips[clip]);
    }

    protected virtual void Play(string clip) => Audio.Play(clip, Volume);
}
