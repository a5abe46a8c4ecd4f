namespace Tarnvik.Engine;

/// <summary>Plays its own music while its object is active. After that, the previous music continues.</summary>
public sealed class MusicWhileObjectActive(SoundClip? clip, float volume) : Component
{
    private SoundClip? previousMusic;

    public MusicWhileObjectActive(string clip, float volume) : this(World.Current.Assets.GetSound(clip), volume)
    {
    }

    private static SoundPlayer Player => World.Current.SoundPlayer;

    protected override void OnEnabled()
    {
        previousMusic = Player.CurrentMusic;
        Player.PlayMusic(clip, volume);
    }

    protected override void OnDisabled()
    {
        // If the music has changed in the meantime, for example with the scene, leave it alone.
        if (Player.CurrentMusic == clip) Player.PlayMusic(previousMusic, volume);
    }
}
