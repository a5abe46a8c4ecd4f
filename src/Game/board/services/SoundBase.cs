namespace Tarnvik.Board;

/// <summary>The sound effects of the levels. Limits how many sounds are played at once, because a busy board would be too loud.</summary>
public sealed class SoundBase : Component
{
    private const double MinSecondsBetweenSameClip = 0.2, LimitedClipSeconds = 0.5;
    private const int MaxLimitedClips = 5;

    private readonly List<(SoundClip Clip, double Until)> clipsPlaying = new(16);
    private readonly CascadeSoundPitch destroySoundPitch = new(highestNoteIndex: 5), specialPieceSoundPitch = new(highestNoteIndex: 3);

    public static SoundBase Instance => Singleton<SoundBase>.Instance;

    public SoundClip? click => LoadClip("click");
    public SoundClip? alert => LoadClip("alert");
    public SoundClip? timeOut => LoadClip("timeOut");
    public SoundClip? cash => LoadClip("cash");
    public SoundClip? boostBomb => LoadClip("boostBomb");
    public SoundClip? boostColorReplace => LoadClip("boostColorReplace");
    public SoundClip? explosion => LoadClip("explosion");
    public SoundClip? explosion2 => LoadClip("explosion2");
    public SoundClip? getStarIngr => LoadClip("getStarIngr");
    public SoundClip? strippedExplosion => LoadClip("strippedExplosion");
    public SoundClip? block_destroy => LoadClip("block_destroy");
    public SoundClip? wrongMatch => LoadClip("wrongMatch");
    public SoundClip? noMatch => LoadClip("noMatch");
    public SoundClip? appearStipedColorBomb => LoadClip("appearStipedColorBomb");
    public SoundClip? appearPackage => LoadClip("appearPackage");
    public SoundClip? destroyPackage => LoadClip("destroyPackage");
    public SoundClip? colorBombExpl => LoadClip("colorBombExpl");
    public SoundClip? jump_zur => LoadClip("jump_zur");
    public SoundClip? bear_jump => LoadClip("bear_jump");
    public SoundClip? bear_land => LoadClip("bear_land");

    public SoundClip?[] swish => field ??= LoadClips("swish", 3);
    public SoundClip?[] drop => field ??= LoadClips("drop", 6);
    public SoundClip?[] star => field ??= LoadClips("star", 3);
    public SoundClip?[] gameOver => field ??= LoadClips("gameOver", 2);
    public SoundClip?[] destroy => field ??= LoadClips("destroy", 4);

    /// <summary>The sounds for a goal that is met and for a level that is won.</summary>
    public SoundClip?[] complete => field ??= LoadClips("complete", 2);

    protected override void OnStart() => VolumeSetting.Sounds.Apply();

    public void PlayOneShot(SoundClip? clip, float pitch = 1) => Audio.Play(clip, pitch: pitch);

    public void PlaySoundsRandom(SoundClip?[] clips, float pitch = 1)
    {
        if (clips.Length > 0) PlayOneShot(World.Current.EffectsRandom.PickItem(clips), pitch);
    }

    public void PlayPieceDestroyedSound()
    {
        if (destroySoundPitch.GetNextPitch() is { } pitch) PlaySoundsRandom(destroy, pitch);
    }

    public void PlaySpecialPieceSound(SoundClip? clip)
    {
        if (specialPieceSoundPitch.GetNextPitch() is { } pitch) PlayLimitSound(clip, pitch);
    }

    /// <summary>Plays a sound, unless the same sound has just started. Each sound stays in <see cref="clipsPlaying"/> for less than a second.</summary>
    public void PlayLimitSound(SoundClip? clip, float pitch = 1)
    {
        if (clip == null) return;
        RemoveFinishedClips();
        foreach (var playing in clipsPlaying)
        {
            if (playing.Clip == clip) return;
        }
        PlayAndLimitRepeats(clip, MinSecondsBetweenSameClip, pitch);
    }

    /// <summary>
    /// Plays a sound, unless too many sounds have just started. The same sound can play several times at once, because only <see cref="PlayLimitSound"/>
    /// prevents repeats.
    /// </summary>
    public void PlayLimitedSound(SoundClip? clip)
    {
        if (clip == null) return;
        RemoveFinishedClips();
        if (clipsPlaying.Count < MaxLimitedClips) PlayAndLimitRepeats(clip, LimitedClipSeconds);
    }

    public void PlayLimitedRandomSound(SoundClip?[] clips)
    {
        if (clips.Length > 0) PlayLimitedSound(World.Current.EffectsRandom.PickItem(clips));
    }

    private void PlayAndLimitRepeats(SoundClip clip, double trackedSeconds, float pitch = 1)
    {
        clipsPlaying.Add((clip, World.Current.Clock.GameTime + trackedSeconds));
        PlayOneShot(clip, pitch);
    }

    private void RemoveFinishedClips() => clipsPlaying.RemoveAll(static playing => playing.Until <= World.Current.Clock.GameTime + 1e-6);

    private static SoundClip? LoadClip(string name) => World.Current.Assets.GetSound(name);

    private static SoundClip?[] LoadClips(string name, int count) => [.. Enumerable.Range(1, count).Select(number => LoadClip($"{name}_{number}"))];
}
