namespace Tarnvik.Engine;

/// <summary>Sounds that share a volume setting, such as all effects.</summary>
public sealed class SoundGroup
{
    private const float SilenceDecibels = -80;

    /// <summary>0 is silence, and 1 is full volume. Larger values amplify the sound.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Multiplies the volume. Normally 1, but less for the music while a jingle is playing.</summary>
    internal float TemporaryVolumeFactor { get; set; } = 1;

    /// <summary>The volume in decibels. 0 is full volume, and -80 or less is silence.</summary>
    public float Decibels
    {
        get => Volume <= 0 ? SilenceDecibels : MathF.Max(SilenceDecibels, 20 * MathF.Log10(Volume));
        set => Volume = value <= SilenceDecibels ? 0 : MathF.Pow(10, value / 20);
    }
}

/// <summary>Plays all sounds of the game. Each frame advances the sounds by a fixed time, so they end on time even without a sound device.</summary>
public sealed class SoundPlayer
{
    /// <summary>
    /// While a jingle (a long sound effect) plays, the music is quieter. The music gets louder again in the last <see cref="JingleFadeSeconds"/> of the jingle.
    /// </summary>
    private const float MinJingleSeconds = 1.9f, MusicVolumeDuringJingle = 0.25f, JingleFadeSeconds = 1.3f;

    /// <summary>A clip that starts again within this time is played more quietly. Otherwise, a series of explosions would be too loud.</summary>
    private const float QuieterIfRepeatedWithinSeconds = 0.11f;

    private const int InitialSoundCapacity = 32;

    /// <summary>The number of effects that a busy scene usually plays at once.</summary>
    private const int InitialEffectSourceCount = 16;

    private readonly List<SoundSource> playingSources = new(InitialSoundCapacity), effectSources = new(InitialEffectSourceCount);
    private readonly HashSet<SoundClip> clipsStartedInFrame = new(InitialSoundCapacity);
    private readonly Dictionary<SoundClip, float> savedMusicPositions = [];
    private readonly Assets assets;
    private SoundSource? musicSource;

    internal SoundPlayer(Assets assets)
    {
        this.assets = assets;
        while (effectSources.Count < InitialEffectSourceCount) effectSources.Add(new SoundSource(this));
    }

    public SoundGroup EffectsGroup { get; } = new();
    public SoundGroup MusicGroup { get; } = new();

    /// <summary>The music that is playing or fading in. Null if there is none.</summary>
    public SoundClip? CurrentMusic => musicSource?.Clip;

    /// <summary>Null if the game should be silent, as in most tests.</summary>
    public ISoundDevice? Device { get; set; }

    public IEnumerable<SoundSource> PlayingSources => playingSources.Where(static source => source.IsPlaying);

    /// <summary>Plays a clip once. Does nothing if the clip is null.</summary>
    /// <param name="pitch">Also changes the speed. 1 plays the clip as recorded.</param>
    public void Play(SoundClip? clip, float volume = 1, float pitch = 1, float delaySeconds = 0)
    {
        if (clip == null) return;
        var source = effectSources.Find(static candidate => !candidate.IsPlaying);
        if (source == null) effectSources.Add(source = new SoundSource(this));
        source.Clip = clip;
        source.Volume = volume;
        source.Pitch = pitch;
        source.Play(delaySeconds: delaySeconds);
    }

    /// <summary>Fades to other music, which loops. If the new music was played before, it continues where it stopped.</summary>
    public void PlayMusic(SoundClip? clip, float volume = 1, float fadeSeconds = 1)
    {
        if (musicSource != null && musicSource.Clip == clip)
        {
            musicSource.FadeVolumeTo(volume, fadeSeconds);
            return;
        }
        StopMusic(fadeSeconds);
        if (clip == null) return;
        // If this music is still fading out, fade it in again. A second copy would play another part of the music at the same time.
        musicSource = playingSources.Find(source => source.Group == MusicGroup && source.Clip == clip && source.IsPlaying);
        if (musicSource == null)
        {
            musicSource = new SoundSource { Clip = clip, IsLooping = true, Group = MusicGroup, Volume = fadeSeconds > 0 ? 0 : volume };
            musicSource.Play(savedMusicPositions.GetValueOrDefault(clip));
        }
        musicSource.FadeVolumeTo(volume, fadeSeconds);
    }

    public void PlayMusic(string name, float volume = 1, float fadeSeconds = 1) => PlayMusic(assets.GetSound(name), volume, fadeSeconds);

    public void StopMusic(float fadeSeconds = 1)
    {
        if (musicSource is not { Clip: { } clip }) return;
        savedMusicPositions[clip] = musicSource.Position;
        musicSource.FadeVolumeTo(0, fadeSeconds, stopsAfterwards: true);
        musicSource = null;
    }

    internal void AddPlayingSource(SoundSource source)
    {
        if (!playingSources.Contains(source)) playingSources.Add(source);
    }

    /// <summary>The volume factor for a clip that starts now. Below 1 if the same clip has started within <see cref="QuieterIfRepeatedWithinSeconds"/>.</summary>
    internal float GetRepeatedClipVolume(SoundClip clip)
    {
        var repeatCount = 0;
        foreach (var other in playingSources)
        {
            if (other.Clip == clip && other is { IsAudible: true, IsLooping: false, Position: < QuieterIfRepeatedWithinSeconds }) repeatCount++;
        }
        return 1 / MathF.Sqrt(1 + repeatCount);
    }

    internal void UpdateSources()
    {
        MusicGroup.TemporaryVolumeFactor += Math.Clamp((IsJinglePlaying() ? MusicVolumeDuringJingle : 1) - MusicGroup.TemporaryVolumeFactor, -0.08f, 0.02f);
        for (var i = 0; i < playingSources.Count; i++) playingSources[i].UpdateSound((float)Clock.FrameSeconds, Device, clipsStartedInFrame);
        playingSources.RemoveAll(static source => !source.IsPlaying);
        clipsStartedInFrame.Clear();
    }

    /// <summary>Whether the music must be quieter because a long effect is playing.</summary>
    private bool IsJinglePlaying()
    {
        // Use a loop, because this runs in every frame: a lambda would allocate memory each time.
        foreach (var source in playingSources)
        {
            if (source is not { IsAudible: true, IsLooping: false, Clip.DurationSeconds: >= MinJingleSeconds and var durationSeconds }
                || source.Group == MusicGroup) continue;
            if (source.Position < durationSeconds - JingleFadeSeconds) return true;
        }
        return false;
    }
}
