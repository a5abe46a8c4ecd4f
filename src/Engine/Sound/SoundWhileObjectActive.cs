namespace Tarnvik.Engine;

/// <summary>Plays a clip, once or in a loop, each time its object becomes active. Stops the clip when the object becomes inactive.</summary>
public sealed class SoundWhileObjectActive : Component
{
    private readonly SoundSource source;

    public SoundWhileObjectActive(SoundClip? clip, float volume = 1, bool loop = false) =>
        source = new SoundSource { Clip = clip, Volume = volume, IsLooping = loop };

    protected override void OnEnabled() => source.Play();

    protected override void OnDisabled() => source.Stop();
}
