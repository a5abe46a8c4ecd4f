using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>What is seen and heard of a wrapped bomb's blast.</summary>
public static partial class ExplAround
{
    /// <summary>At the moment of the impact: what of it nobody else shows or sounds.</summary>
    public static void PlayJuiceImpact(Item bomb, Vector2 position, int radius, JuiceImpact impact)
    {
        if (!impact.DedicatedBlast) BoardParticleEffects.Blast(position, radius, BoardParticleEffects.GetPieceColor(bomb.color));
        if (impact.SoundAllowed) Audio.Play("explosion", pitch: impact.Pitch);
    }

    /// <summary>The plain blast, which may be ordered ahead.</summary>
    /// <param name="delaySeconds">Seconds until the bomb has swollen.</param>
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
