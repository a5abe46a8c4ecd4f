namespace Tarnvik.Engine;

/// <summary>Something that plays one clip at a time, heard alike from everywhere.</summary>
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

    /// <summary>Another clip ends the one that plays.</summary>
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

    /// <summary>Speed and pitch together; 1 as recorded.</summary>
    public float Pitch { get; set; } = 1;

    public bool Loop { get; set; }
    public bool IsPlaying { get; private set; }

    private float Loudness => Volume * Group.Volume * Group.DuckingFactor * volumeFactor;

    /// <summary>Seconds of the clip that have been played.</summary>
    public float Position { get; private set; }

    /// <summary>Others of the same clip may leave it no room, and the player may want silence.</summary>
    internal bool IsAudible => IsPlaying && Loudness > 0;

    /// <summary>Plays the clip. Nothing happens without one.</summary>
    /// <param name="from">Seconds of it that are left out.</param>
    /// <param name="after">Seconds of silence before it.</param>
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

    /// <summary>Changes the volume over some time.</summary>
    public void FadeTo(float volume, float seconds, bool thenStop = false)
    {
        fadeTarget = volume;
        endsWithFade = thenStop;
        fadeSpeed = MathF.Max(MathF.Abs(volume - Volume), 0.001f) / MathF.Max(seconds, 0.001f);
        if (seconds <= 0) Fade(1);
    }

    /// <param name="begun">The clips that were started in this frame: of all that start one together, only the first is heard.</param>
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
        // The device plays its last samples out by itself: it may be a little behind.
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
