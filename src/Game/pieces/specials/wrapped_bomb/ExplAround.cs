using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>What is seen and heard of a wrapped bomb's blast.</summary>
public static partial class ExplAround
{
    /// <summary>At the moment of the impact: what of it nobody else shows or sounds.</summary>
    public static void PlayJuiceImpact(Item source, Vector2 place, int radius, JuiceImpact impact)
    {
        if (!impact.DedicatedBlast) BoardEffects.Blast(place, radius, BoardEffects.ColorOf(source.color));
        if (impact.SoundAllowed) Audio.Play("explosion", pitch: impact.Pitch);
    }

    /// <summary>The plain blast, which may be ordered ahead.</summary>
    /// <param name="delay">Seconds until the bomb has swollen.</param>
    public static void Play(Item source, Vector2 place, int radius, float delay = 0)
    {
        var tint = BoardEffects.ColorOf(source.color);
        World.Current.Tweens.CallAfter(delay, () =>
        {
            BoardEffects.Blast(place, radius, tint);
            Audio.Play("explosion");
        }, source);
    }
}
