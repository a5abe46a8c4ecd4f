namespace Tarnvik.Engine;

/// <summary>Plays one clip at a time. The sound has no position in the scene.</summary>
public sealed class SoundSource
{
    private readonly SoundPlayer player;
    private SoundClip? clip;
    private ISoundVoice? voice;
    private bool needsStart;
    private float startDelay, volumeFactor, fadeTarget, fadeSpeed;
    private bool endsWithFade;

    public SoundSource() : this(World.Current.Sound)
    {
    }

    internal SoundSource(SoundPlayer player)
    {
        this.player = player;
        Group = player.Effects;
    }

    /// <summary>Setting another clip stops the current one.</summary>
    public SoundClip? Clip
    {
        get => clip;
        set
        {
            if (clip == value) return;
            Stop();
            clip = value;
        }
    }

    public SoundGroup Group { get; set; }
    public float Volume { get; set; } = 1;

    /// <summary>Also changes the speed. 1 plays the clip as recorded.</summary>
    public float Pitch { get; set; } = 1;

    public bool Loop { get; set; }
    public bool IsPlaying { get; private set; }

    private float Loudness => Volume * Group.Volume * Group.DuckingFactor * volumeFactor;

    /// <summary>The current position in the clip, in seconds.</summary>
    public float Position { get; private set; }

    /// <summary>False while the sound is delayed or muted, or if it was skipped because the same clip started in the same frame.</summary>
    internal bool IsAudible => IsPlaying && Loudness > 0;

    /// <summary>Plays the clip, if there is one.</summary>
    /// <param name="from">The position in the clip at which to start, in seconds.</param>
    /// <param name="after">Delay in seconds.</param>
    public void Play(float from = 0, float after = 0)
    {
        Stop();
        if (clip == null) return;
        IsPlaying = needsStart = true;
        Position = from;
        startDelay = after;
        volumeFactor = 0;
        player.Begin(this);
    }

    public void Stop()
    {
        voice?.Stop();
        voice = null;
        End();
    }

    public void FadeTo(float volume, float seconds, bool thenStop = false)
    {
        fadeTarget = volume;
        endsWithFade = thenStop;
        fadeSpeed = MathF.Max(MathF.Abs(volume - Volume), 0.001f) / MathF.Max(seconds, 0.001f);
        if (seconds <= 0) Fade(1);
    }

    /// <param name="begun">The clips that other sources have already started in this frame. They aren't played twice at the same time.</param>
    internal void Advance(float seconds, ISoundDevice? device, HashSet<SoundClip> begun)
    {
        if (!IsPlaying || clip == null) return;
        if (fadeSpeed > 0) Fade(seconds);
        if (!IsPlaying) return;
        if (startDelay > 0)
        {
            startDelay -= seconds;
            return;
        }
        if (needsStart)
        {
            needsStart = false;
            if (!begun.Add(clip)) return;
            volumeFactor = player.VolumeFactorFor(clip);
            voice = device?.Start(clip, Loop, Loudness, Pitch, Position);
            return;
        }

        Position += seconds * Pitch;
        if (Position >= clip.DurationSeconds - 1e-4f)
        {
            if (Loop) Position %= MathF.Max(clip.DurationSeconds, 0.001f);
            else End();
        }
        voice?.Set(Loudness, Pitch);
        // Don't stop the voice. The device may be slightly behind and still has to play the last samples.
        if (!IsPlaying) voice = null;
    }

    private void Fade(float seconds)
    {
        var way = fadeTarget - Volume;
        var step = fadeSpeed * seconds;
        if (MathF.Abs(way) > step)
        {
            Volume += MathF.Sign(way) * step;
            return;
        }
        Volume = fadeTarget;
        fadeSpeed = 0;
        if (endsWithFade) Stop();
    }

    private void End()
    {
        IsPlaying = needsStart = false;
        fadeSpeed = 0;
    }
}
