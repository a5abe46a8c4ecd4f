namespace Tarnvik.Feedback;

/// <summary>Booster sounds that may overlap and rise in pitch with a chain; as loud as the plain ones.</summary>
internal sealed class ImpactSoundPool
{
    private const int MaxSimultaneousSounds = 4;

    private readonly List<SoundSource> voices = new(MaxSimultaneousSounds);

    /// <summary>A fifth sound at once is dropped.</summary>
    public void Play(SoundClip clip, float pitch)
    {
        var voice = voices.Find(static source => !source.IsPlaying);
        if (voice == null)
        {
            if (voices.Count == MaxSimultaneousSounds) return;
            voices.Add(voice = new SoundSource());
        }
        voice.Clip = clip;
        voice.Pitch = pitch;
        voice.Volume = Audio.UsualSoundVolume;
        voice.Play();
    }

    public void Stop()
    {
        foreach (var voice in voices) voice.Stop();
    }
}
