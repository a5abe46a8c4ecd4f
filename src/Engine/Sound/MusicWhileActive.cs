namespace Tarnvik.Engine;

/// <summary>Music of its own while its object is active. After it, what was on before goes on, as loud.</summary>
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
        // Another scene may have its own by now.
        if (Player.MusicClip == clip) Player.PlayMusic(before, volume);
    }
}
