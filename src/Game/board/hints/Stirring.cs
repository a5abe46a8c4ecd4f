using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A board that is shuffled whirls into its middle, and out again with new colours. Only the pictures leave their cells.</summary>
internal sealed class Stirring(FieldBoard board)
{
    private const float Turn = 2.2f, Nearness = 0.92f;

    private readonly Vector2 middle = board.GetCenter();

    /// <summary>They stay in the middle until they are scattered.</summary>
    public void Gather(float seconds) => Whirl(seconds, Eases.InCubic, from: 0, to: 1);

    public void Scatter(float seconds) => Whirl(seconds, Eases.OutCubic, from: 1, to: 0);

    /// <param name="from">How near to the middle the pieces are: from 0 in their cells to 1.</param>
    private void Whirl(float seconds, Ease ease, float from, float to)
    {
        SoundBase.Instance.PlaySoundsRandom(SoundBase.Instance.swish);
        foreach (var piece in board.GetItems())
        {
            // What is shut in stays where it is.
            if (piece.square?.CanGoOut() != true) continue;
            var body = piece.itemAnimTransform;
            var way = piece.Object.WorldPosition - middle;
            var scale = piece.Object.WorldScale;
            World.Current.Tweens.To(seconds, share => Pose(float.Lerp(from, to, share)), body).With(ease);
            Pose(from);

            void Pose(float near)
            {
                var (sin, cos) = MathF.SinCos(Turn * near);
                var turned = new Vector2(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
                body.Position = (turned * (1 - Nearness * near) - way) / scale;
            }
        }
    }
}
