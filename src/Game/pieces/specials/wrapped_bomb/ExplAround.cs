using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>The blast of a wrapped bomb. Under the standard rules it also pushes the pieces around it away for a moment.</summary>
public static class ExplAround
{
    private const float Duration = 0.5f;

    /// <summary>At the moment of the impact: what of it nobody else shows or sounds.</summary>
    public static void PlayJuiceImpact(Item source, Vector2 place, int radius, JuiceImpact impact)
    {
        if (!impact.DedicatedBlast) BoardEffects.Blast(place, radius, BoardEffects.ColorOf(source.color));
        if (impact.SoundAllowed) World.Current.Sound.Play(Clip, SoundBase.Volume, impact.Pitch);
    }

    /// <summary>The plain blast, which may be ordered ahead.</summary>
    /// <param name="visualOnly">Nothing is pushed.</param>
    /// <param name="delay">Seconds until the bomb has swollen.</param>
    public static void Play(Item source, Vector2 place, int radius, bool visualOnly, float delay = 0)
    {
        var tint = BoardEffects.ColorOf(source.color);
        World.Current.Tweens.After(delay, () =>
        {
            BoardEffects.Blast(place, radius, tint);
            World.Current.Sound.Play(Clip, SoundBase.Volume);
        }, source);
        if (visualOnly || source.square.Live() is not { } centre) return;
        Push(source, Ring(centre, 2), delay + 0.05f, 0.5f);
        Push(source, Ring(centre, 3), delay + 0.17f, 0.3f);
    }

    private static SoundClip? Clip => SoundBase.Instance.Live()?.explosion;

    private static IEnumerable<Item> Ring(Square centre, int distance) =>
        from cell in centre.field!.GetSquares()
        where cell.Exists() && Math.Max(Math.Abs(cell.col - centre.col), Math.Abs(cell.row - centre.row)) == distance
        where cell.Item.Exists()
        select cell.Item;

    private static void Push(Item source, IEnumerable<Item> pieces, float delay, float distance)
    {
        foreach (var piece in pieces)
        {
            var away = piece.Object.WorldPosition - source.Object.WorldPosition;
            if (away == Vector2.Zero || piece.Object.Children.Count == 0) continue;
            away = Vector2.Normalize(away) * distance;
            var drawing = piece.Object.Children[0];
            var generation = piece.Juice24Generation;
            var rest = drawing.Position;
            World.Current.Tweens.To(Duration / 2, t =>
            {
                if (piece.Juice24Generation == generation && !piece.destroying)
                {
                    drawing.Position = rest + away * MathF.Sin(t * MathF.PI) / piece.Object.WorldScale;
                }
            }, piece).After(delay).Then(() =>
            {
                if (piece.Juice24Generation == generation) piece.ResetAnimTransform();
            });
        }
    }
}
