namespace Tarnvik.Engine;

/// <summary>Plays its own music while its object is active. After that, the previous music continues.</summary>
public sealed class MusicWhileActive(SoundClip? clip, float volume) : Component
{
    private SoundClip? before;

    public MusicWhileActive(string clip, float volume) : this(World.Current.Assets.Sound(clip), volume)
    {
    }

    private static SoundPlayer Player => World.Current.Sound;

    protected override void OnEnabled()
    {
        before = Player.MusicClip;
        Player.PlayMusic(clip, volume);
    }

    protected override void OnDisabled()
    {
        // If the music has changed in the meantime, for example with the scene, leave it alone.
        if (Player.MusicClip == clip) Player.PlayMusic(before, volume);
    }
}
