namespace Tarnvik.Engine;

/// <summary>Sounds that the player makes louder or softer together.</summary>
public sealed class SoundGroup
{
    private const float Silence = -80;

    /// <summary>From 0 to 1; a little more is legal.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>The share of its volume that the group keeps while something else has the stage.</summary>
    internal float DuckingFactor { get; set; } = 1;

    /// <summary>The same in decibels: 0 is full volume, -80 and less is silence.</summary>
    public float Decibels
    {
        get => Volume <= 0 ? Silence : MathF.Max(Silence, 20 * MathF.Log10(Volume));
        set => Volume = value <= Silence ? 0 : MathF.Pow(10, value / 20);
    }
}

/// <summary>
/// All sounds of a world. Which ones are playing, and until when, is kept on the world's clock,
/// so that a world without a sound device ends them just as punctually.
/// </summary>
public sealed class SoundPlayer
{
    /// <summary>What lasts so long is a tune of its own, as for a win: the music steps back for it, and comes back while it fades away.</summary>
    private const float MinTuneSeconds = 1.9f, MusicVolumeDuringTune = 0.25f, TuneFadeSeconds = 1.3f;

    /// <summary>Within this time the same clip begins softer each time: a row of explosions would roar.</summary>
    private const float RepeatSeconds = 0.11f;

    private const int InitialCapacity = 32;

    /// <summary>So many effects a busy scene plays at once.</summary>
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

    /// <summary>What is on as the music, or about to be.</summary>
    public SoundClip? MusicClip => music?.Clip;

    /// <summary>Makes the sounds audible; null in a silent world.</summary>
    public ISoundDevice? Device { get; set; }

    public IEnumerable<SoundSource> Playing => playing.Where(static source => source.IsPlaying);

    /// <summary>Plays a clip once, without leaving garbage. A missing one is legal and silent.</summary>
    /// <param name="pitch">1 as recorded.</param>
    /// <param name="after">Seconds until it begins.</param>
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
    /// Loops a clip as the music and fades the old one away meanwhile. The clip that is on already goes on, and one that
    /// was on before does so from where it was left.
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

    /// <summary>How much of its volume a clip gets that begins now.</summary>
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

    /// <summary>Asked in every frame: a question by a delegate would leave garbage.</summary>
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
