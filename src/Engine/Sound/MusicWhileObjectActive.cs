namespace Tarnvik.Engine;

/// <summary>Plays a piece of music while its object is active. When the object becomes inactive, the previous music continues.</summary>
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
        // Go back to the previous music, unless other music has started in the meantime, for example with a new scene.
        if (Player.CurrentMusic == clip) Player.PlayMusic(previousMusic, volume);
    }
}
