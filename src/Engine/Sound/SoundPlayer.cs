namespace Tarnvik.Engine;

/// <summary>Sounds that share a volume setting, such as all effects.</summary>
public sealed class SoundGroup
{
    private const float Silence = -80;

    /// <summary>Normally from 0 to 1. A little more is allowed.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Multiplies the volume. Below 1 while another sound should be heard above this group.</summary>
    internal float DuckingFactor { get; set; } = 1;

    /// <summary>The volume in decibels. 0 is full volume, and -80 or less is silence.</summary>
    public float Decibels
    {
        get => Volume <= 0 ? Silence : MathF.Max(Silence, 20 * MathF.Log10(Volume));
        set => Volume = value <= Silence ? 0 : MathF.Pow(10, value / 20);
    }
}

/// <summary>Plays all sounds of a world. Counts their time in frames, so that they also end on time without a sound device.</summary>
public sealed class SoundPlayer
{
    /// <summary>An effect that is at least this long counts as a tune, such as for a win. The music is quieter until the tune fades out.</summary>
    private const float MinTuneSeconds = 1.9f, MusicVolumeDuringTune = 0.25f, TuneFadeSeconds = 1.3f;

    /// <summary>A clip that starts again within this time is played more quietly. Otherwise, a series of explosions would be too loud.</summary>
    private const float RepeatSeconds = 0.11f;

    private const int InitialCapacity = 32;

    /// <summary>The number of effects that a busy scene usually plays at once.</summary>
    private const int InitialEffects = 16;

    private readonly List<SoundSource> playing = new(InitialCapacity), effects = new(InitialEffects);
    private readonly HashSet<SoundClip> startedThisFrame = new(InitialCapacity);
    private readonly Dictionary<SoundClip, float> musicPositions = [];
    private readonly Assets assets;
    private SoundSource? music;

    internal SoundPlayer(Assets assets)
    {
        this.assets = assets;
        while (effects.Count < InitialEffects) effects.Add(new SoundSource(this));
    }

    public SoundGroup Effects { get; } = new();
    public SoundGroup Music { get; } = new();

    /// <summary>The current music, or the one that is just fading in. Null if there is none.</summary>
    public SoundClip? MusicClip => music?.Clip;

    /// <summary>Null if the world should be silent, as in most tests.</summary>
    public ISoundDevice? Device { get; set; }

    public IEnumerable<SoundSource> Playing => playing.Where(static source => source.IsPlaying);

    /// <summary>Plays a clip once. Does nothing if it is null.</summary>
    /// <param name="pitch">Also changes the speed. 1 plays the clip as recorded.</param>
    /// <param name="after">Delay in seconds.</param>
    public void Play(SoundClip? clip, float volume = 1, float pitch = 1, float after = 0)
    {
        if (clip == null) return;
        var source = effects.Find(static one => !one.IsPlaying);
        if (source == null) effects.Add(source = new SoundSource(this));
        source.Clip = clip;
        source.Volume = volume;
        source.Pitch = pitch;
        source.Play(after: after);
    }

    /// <summary>
    /// Loops a clip as the music, and fades out the old one. Music that was played before continues where it was stopped.
    /// If the clip is already the current music, only its volume changes.
    /// </summary>
    public void PlayMusic(SoundClip? clip, float volume = 1, float fadeSeconds = 1)
    {
        if (music != null && music.Clip == clip)
        {
            music.FadeTo(volume, fadeSeconds);
            return;
        }
        StopMusic(fadeSeconds);
        if (clip == null) return;
        music = new SoundSource { Clip = clip, Loop = true, Group = Music, Volume = fadeSeconds > 0 ? 0 : volume };
        music.Play(musicPositions.GetValueOrDefault(clip));
        music.FadeTo(volume, fadeSeconds);
    }

    public void PlayMusic(string name, float volume = 1, float fadeSeconds = 1) => PlayMusic(assets.Sound(name), volume, fadeSeconds);

    public void StopMusic(float fadeSeconds = 1)
    {
        if (music is not { Clip: { } clip }) return;
        musicPositions[clip] = music.Position;
        music.FadeTo(0, fadeSeconds, thenStop: true);
        music = null;
    }

    internal void Begin(SoundSource source)
    {
        if (!playing.Contains(source)) playing.Add(source);
    }

    /// <summary>The volume factor for a clip that starts now. Below 1 if the same clip has started within <see cref="RepeatSeconds"/>.</summary>
    internal float VolumeFactorFor(SoundClip clip)
    {
        var others = 0;
        foreach (var other in playing)
        {
            if (other.Clip == clip && other is { IsAudible: true, Loop: false, Position: < RepeatSeconds }) others++;
        }
        return 1 / MathF.Sqrt(1 + others);
    }

    internal void Advance()
    {
        Music.DuckingFactor += Math.Clamp((IsTunePlaying() ? MusicVolumeDuringTune : 1) - Music.DuckingFactor, -0.08f, 0.02f);
        for (var i = 0; i < playing.Count; i++) playing[i].Advance((float)Clock.FrameSeconds, Device, startedThisFrame);
        playing.RemoveAll(static source => !source.IsPlaying);
        startedThisFrame.Clear();
    }

    /// <summary>Called in every frame, so it uses a loop: a lambda would allocate memory.</summary>
    private bool IsTunePlaying()
    {
        foreach (var source in playing)
        {
            if (source is not { IsAudible: true, Loop: false, Clip.DurationSeconds: >= MinTuneSeconds and var length } || source.Group == Music) continue;
            if (source.Position < length - TuneFadeSeconds) return true;
        }
        return false;
    }
}
