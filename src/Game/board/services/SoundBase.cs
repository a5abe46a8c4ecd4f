namespace Tarnvik.Board;

/// <summary>The sound effects by the names the game gives them, and the limits that keep a busy board pleasant.</summary>
public sealed class SoundBase : Component
{
    private const double SameClipAgain = 0.2, LimitedPlace = 0.5;
    private const int LimitedPlaces = 5;

    private readonly List<(SoundClip Clip, double Until)> clipsPlaying = new(16);
    private readonly CascadeTune breaking = new(top: 5), appearing = new(top: 3);

    public static SoundBase Instance => Singleton<SoundBase>.Instance;

    public SoundClip? click => Clip("click");
    public SoundClip? alert => Clip("alert");
    public SoundClip? timeOut => Clip("timeOut");
    public SoundClip? cash => Clip("cash");
    public SoundClip? boostBomb => Clip("boostBomb");
    public SoundClip? boostColorReplace => Clip("boostColorReplace");
    public SoundClip? explosion => Clip("explosion");
    public SoundClip? explosion2 => Clip("explosion2");
    public SoundClip? getStarIngr => Clip("getStarIngr");
    public SoundClip? strippedExplosion => Clip("strippedExplosion");
    public SoundClip? block_destroy => Clip("block_destroy");
    public SoundClip? wrongMatch => Clip("wrongMatch");
    public SoundClip? noMatch => Clip("noMatch");
    public SoundClip? appearStipedColorBomb => Clip("appearStipedColorBomb");
    public SoundClip? appearPackage => Clip("appearPackage");
    public SoundClip? destroyPackage => Clip("destroyPackage");
    public SoundClip? colorBombExpl => Clip("colorBombExpl");
    public SoundClip? jump_zur => Clip("jump_zur");
    public SoundClip? bear_jump => Clip("bear_jump");
    public SoundClip? bear_land => Clip("bear_land");

    public SoundClip?[] swish => field ??= Clips("swish", 3);
    public SoundClip?[] drop => field ??= Clips("drop", 6);
    public SoundClip?[] star => field ??= Clips("star", 3);
    public SoundClip?[] gameOver => field ??= Clips("gameOver", 2);
    public SoundClip?[] destroy => field ??= Clips("destroy", 4);

    /// <summary>The goal is reached, and the win.</summary>
    public SoundClip?[] complete => field ??= Clips("complete", 2);

    protected override void OnStart() => Loudness.Sounds.Apply();

    public void PlayOneShot(SoundClip? clip, float pitch = 1) => Audio.Play(clip, pitch: pitch);

    public void PlaySoundsRandom(SoundClip?[] clips, float pitch = 1)
    {
        if (clips.Length > 0) PlayOneShot(World.Current.Decoration.Pick(clips), pitch);
    }

    /// <summary>A sweet breaks.</summary>
    public void PlayDestroy()
    {
        if (breaking.Next() is { } pitch) PlaySoundsRandom(destroy, pitch);
    }

    /// <summary>A sweet becomes special.</summary>
    public void PlayAppear(SoundClip? clip)
    {
        if (appearing.Next() is { } pitch) PlayLimitSound(clip, pitch);
    }

    /// <summary>Never twice within 0.2 s.</summary>
    public void PlayLimitSound(SoundClip? clip, float pitch = 1)
    {
        if (clip == null) return;
        Forget();
        foreach (var one in clipsPlaying)
        {
            if (one.Clip == clip) return;
        }
        Play(clip, SameClipAgain, pitch);
    }

    /// <summary>At most five of these at once.</summary>
    public void PlayLimitedSound(SoundClip? clip)
    {
        if (clip == null) return;
        Forget();
        if (clipsPlaying.Count < LimitedPlaces) Play(clip, LimitedPlace);
    }

    public void PlayLimitedRandomSound(SoundClip?[] clips)
    {
        if (clips.Length > 0) PlayLimitedSound(World.Current.Decoration.Pick(clips));
    }

    private void Play(SoundClip clip, double place, float pitch = 1)
    {
        clipsPlaying.Add((clip, World.Current.Clock.Time + place));
        PlayOneShot(clip, pitch);
    }

    private void Forget() => clipsPlaying.RemoveAll(static one => one.Until <= World.Current.Clock.Time + 1e-6);

    private static SoundClip? Clip(string name) => World.Current.Assets.Sound(name);

    private static SoundClip?[] Clips(string name, int count) => [.. Enumerable.Range(1, count).Select(number => Clip($"{name}_{number}"))];
}
