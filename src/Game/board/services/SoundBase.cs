namespace Tarnvik.Board;

/// <summary>The sound effects by the names the game gives them, and the limits that keep a busy board pleasant.</summary>
public sealed partial class SoundBase : Component
{
    public static SoundBase Instance => throw new NotImplementedException();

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

    public SoundClip?[] swish => throw new NotImplementedException();
    public SoundClip?[] drop => throw new NotImplementedException();
    public SoundClip?[] star => throw new NotImplementedException();
    public SoundClip?[] gameOver => throw new NotImplementedException();
    public SoundClip?[] destroy => throw new NotImplementedException();
    public SoundClip?[] complete => throw new NotImplementedException();

    public void PlayOneShot(SoundClip? clip) => throw new NotImplementedException();
    public void PlaySoundsRandom(SoundClip?[] clips) => throw new NotImplementedException();

    /// <summary>Never twice within 0.2 s.</summary>
    public void PlayLimitSound(SoundClip? clip) => throw new NotImplementedException();

    /// <summary>At most five of these at once.</summary>
    public void PlayLimitedSound(SoundClip? clip) => throw new NotImplementedException();
    public void PlayLimitedRandomSound(SoundClip?[] clips) => throw new NotImplementedException();

    private static SoundClip? Clip(string name) => World.Current.Assets.Sound(name);
}
