namespace Tarnvik.Engine;

/// <summary>Plays a clip while its object is active: once from each activation on, or for as long as it stays.</summary>
public sealed class SoundWhileActive : Component
{
    private readonly SoundSource source;

    public SoundWhileActive(SoundClip? clip, float volume = 1, bool loop = false) =>
        source = new SoundSource { Clip = clip, Volume = volume, Loop = loop };

    protected override void OnEnabled() => source.Play();

    protected override void OnDisabled() => source.Stop();
}
