using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>Plays the visual effects and the sound of a wrapped piece's explosion. Doesn't destroy anything.</summary>
public static partial class ExplAround
{
    /// <summary>
    /// Plays the explosion at once. Leaves out the blast or the sound if <paramref name="impact"/> says that they are already shown or played elsewhere.
    /// </summary>
    public static void PlayJuiceImpact(Item bomb, Vector2 position, int radius, JuiceImpact impact)
    {
        if (!impact.DedicatedBlast) BoardParticleEffects.Blast(position, radius, BoardParticleEffects.GetPieceColor(bomb.color));
        if (impact.SoundAllowed) Audio.Play("explosion", pitch: impact.Pitch);
    }

    /// <summary>Plays the explosion after a delay.</summary>
    /// <param name="delaySeconds">The time until the explosion, in which the wrapped piece is squashed.</param>
    public static void Play(Item bomb, Vector2 position, int radius, float delaySeconds = 0)
    {
        var tint = BoardParticleEffects.GetPieceColor(bomb.color);
        World.Current.Tweens.CallAfter(delaySeconds, () =>
        {
            BoardParticleEffects.Blast(position, radius, tint);
            Audio.Play("explosion");
        }, bomb);
    }
}
