using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>Plays the visual effects and the sound of a wrapped piece's explosion. Doesn't destroy anything.</summary>
public static partial class ExplAround
{
    /// <summary>Plays the blast and its sound immediately. <paramref name="impact"/> can switch off either of them.</summary>
    public static void PlayJuiceImpact(Item bomb, Vector2 position, int radius, JuiceImpact impact)
    {
        if (!impact.DedicatedBlast) BoardParticleEffects.Blast(position, radius, BoardParticleEffects.GetPieceColor(bomb.color));
        if (impact.SoundAllowed) Audio.Play("explosion", pitch: impact.Pitch);
    }

    /// <param name="delaySeconds">The time to wait before the explosion, for example while another animation squashes the piece.</param>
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
