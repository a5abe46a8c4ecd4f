namespace Tarnvik.Feedback;

/// <summary>Plays the sounds of explosions. Several sounds can overlap, and their pitch rises in a chain of explosions.</summary>
internal sealed class ImpactSoundPool
{
    private const int MaxSimultaneousSounds = 4;

    private readonly List<SoundSource> voices = new(MaxSimultaneousSounds);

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
