namespace Tarnvik.Feedback;

/// <summary>Booster sounds that may overlap and rise in pitch with a chain; as loud as the plain ones.</summary>
internal sealed class ImpactVoices
{
    private const int Most = 4;

    private readonly List<SoundSource> voices = new(Most);

    /// <summary>A fifth sound is dropped, which also counts as played. False without a plain player.</summary>
    public bool Play(SoundClip clip, float pitch)
    {
        if (!SoundBase.Instance.Exists()) return false;
        var voice = voices.Find(static one => !one.IsPlaying);
        if (voice == null)
        {
            if (voices.Count == Most) return true;
            voices.Add(voice = new SoundSource());
        }
        (voice.Clip, voice.Pitch, voice.Volume) = (clip, pitch, SoundBase.Volume);
        voice.Play();
        return true;
    }

    public void Stop()
    {
        foreach (var voice in voices) voice.Stop();
    }
}
