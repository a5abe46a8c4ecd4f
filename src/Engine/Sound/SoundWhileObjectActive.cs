/*
 * Starts a clip when the component is enabled and stops it when disabled.
 */
namespace Tarnvik.Engine;

public sealed class SoundWhileObjectActive : Component
{
    private readonly SoundSource source;

    public SoundWhileObjectActive(SoundClip? clip, float volume = 1, bool loop = false) =>
        source = new SoundSource { Clip = clip, Volume = volume, IsLooping = loop };

    /// <summary>
    /// Restarts from 0 seconds each time; a null clip plays nothing.
    /// </summary>
    protected override void OnEnabled() => source.Play();

    protected override void OnDisabled() => source.Stop();
}
