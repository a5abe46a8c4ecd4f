namespace Tarnvik.Engine;

/// <summary>Plays a clip each time its object becomes active, once or in a loop. Stops it when the object becomes inactive.</summary>
public sealed class SoundWhileActive : Component
{
    private readonly SoundSource source;

    public SoundWhileActive(SoundClip? clip, float volume = 1, bool loop = false) =>
        source = new SoundSource { Clip = clip, Volume = volume, Loop = loop };

    protected override void OnEnabled() => source.Play();

    protected override void OnDisabled() => source.Stop();
}
