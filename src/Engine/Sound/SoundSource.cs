namespace Tarnvik.Engine;

/// <summary>Plays one clip at a time, with its own volume and pitch.</summary>
public sealed class SoundSource
{
    private readonly SoundPlayer player;
    private SoundClip? clip;
    private IPlayingSound? playingSound;
    private bool isStartPending;
    private float startDelay, repeatVolumeFactor, fadeTarget, fadeSpeed;
    private bool stopsAfterFade;

    public SoundSource() : this(World.Current.SoundPlayer)
    {
    }

    internal SoundSource(SoundPlayer player)
    {
        this.player = player;
        Group = player.EffectsGroup;
    }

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

    /// <summary>The pitch relative to the recorded clip: 2 plays it an octave higher, and twice as fast.</summary>
    public float Pitch { get; set; } = 1;

    public bool IsLooping { get; set; }
    public bool IsPlaying { get; private set; }

    private float EffectiveVolume => Volume * Group.Volume * Group.TemporaryVolumeFactor * repeatVolumeFactor;

    /// <summary>The current position in the clip, in seconds.</summary>
    public float Position { get; private set; }

    /// <summary>False while the sound is delayed or muted, or if it was skipped because the same clip started in the same frame.</summary>
    internal bool IsAudible => IsPlaying && EffectiveVolume > 0;

    public void Play(float startSeconds = 0, float delaySeconds = 0)
    {
        Stop();
        if (clip == null) return;
        IsPlaying = isStartPending = true;
        Position = startSeconds;
        startDelay = delaySeconds;
        repeatVolumeFactor = 0;
        player.AddPlayingSource(this);
    }

    public void Stop()
    {
        playingSound?.Stop();
        playingSound = null;
        MarkStopped();
    }

    public void FadeVolumeTo(float volume, float seconds, bool stopsAfterwards = false)
    {
        fadeTarget = volume;
        stopsAfterFade = stopsAfterwards;
        fadeSpeed = MathF.Max(MathF.Abs(volume - Volume), 0.001f) / MathF.Max(seconds, 0.001f);
        if (seconds <= 0) UpdateFade(1);
    }

    /// <param name="startedClips">The clips that other sources have already started in this frame. This source doesn't start the same clip again.</param>
    internal void UpdateSound(float seconds, ISoundDevice? device, HashSet<SoundClip> startedClips)
    {
        if (!IsPlaying || clip == null) return;
        if (fadeSpeed > 0) UpdateFade(seconds);
        if (!IsPlaying) return;
        if (startDelay > 0)
        {
            startDelay -= seconds;
            return;
        }
        if (isStartPending)
        {
            isStartPending = false;
            if (!startedClips.Add(clip)) return;
            repeatVolumeFactor = player.GetRepeatedClipVolume(clip);
            playingSound = device?.Start(clip, IsLooping, EffectiveVolume, Pitch, Position);
            return;
        }

        Position += seconds * Pitch;
        if (Position >= clip.DurationSeconds - 1e-4f)
        {
            if (IsLooping) Position %= MathF.Max(clip.DurationSeconds, 0.001f);
            else MarkStopped();
        }
        playingSound?.SetVolumeAndPitch(EffectiveVolume, Pitch);
        // Don't stop a sound that has ended, just forget it: the device may be slightly behind, and still has to play the last samples.
        if (!IsPlaying) playingSound = null;
    }

    private void UpdateFade(float seconds)
    {
        var volumeDifference = fadeTarget - Volume;
        var step = fadeSpeed * seconds;
        if (MathF.Abs(volumeDifference) > step)
        {
            Volume += MathF.Sign(volumeDifference) * step;
            return;
        }
        Volume = fadeTarget;
        fadeSpeed = 0;
        if (stopsAfterFade) Stop();
    }

    private void MarkStopped()
    {
        IsPlaying = isStartPending = false;
        fadeSpeed = 0;
    }
}
