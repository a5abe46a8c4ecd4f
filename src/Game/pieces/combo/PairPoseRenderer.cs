using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>
/// Two boosters lean together before they strike. For the game and for every other camera the pieces stay where they are:
/// only while the game's own camera draws are they hidden, and drawn in their pose instead.
/// </summary>
internal sealed class PairPoseRenderer : Renderer
{
    private const int MaxPoses = 24;

    /// <summary>How far each poses from the middle, in cells.</summary>
    private const float MaxOffsetCells = 0.43f;

    private record struct Pose(PieceHandle Piece, SpriteRenderer Renderer, Vector2 Offset, int Side, float Life) : ITimedEffect
    {
        public float Age { get; set; }
        public long BornFrame { get; init; }
    }

    private readonly List<Pose> poses = new(MaxPoses);
    private readonly List<SpriteRenderer> hidden = new(MaxPoses);

    public PairPoseRenderer()
    {
        Layer = Layers.Effects;
        Order = (int)OverlayOrder.Pose;
    }

    public override Matrix3x2 LocalToWorld => Matrix3x2.Identity;

    public void Begin(Item a, Item? b, FieldBoard board, float seconds)
    {
        var cell = board.squareHeight;
        var from = a.Object.WorldPosition;
        var to = b.Live()?.Object.WorldPosition ?? from + new Vector2(cell, 0);
        var side = OffsetOfFirst((from - to) / (2 * cell));
        var middle = (from + to) / 2;
        Add(a, middle, side, cell, seconds);
        if (b.Exists() && b != a) Add(b, middle, -side, cell, seconds);
    }

    /// <summary>
    /// Each stays on the side where the swap has brought it: one that went back would seem to be refused.
    /// A colour bomb has landed on its partner: they part, or only one would be seen.
    /// </summary>
    /// <param name="fromMiddle">Where the first one stands, in cells.</param>
    private static Vector2 OffsetOfFirst(Vector2 fromMiddle) => fromMiddle.Length() < 0.01f
        ? new Vector2(-MaxOffsetCells, 0)
        : Vector2.Clamp(fromMiddle, new Vector2(-MaxOffsetCells), new Vector2(MaxOffsetCells));

    private void Add(Item piece, Vector2 middle, Vector2 side, float cell, float seconds)
    {
        var place = piece.Object.WorldPosition;
        var way = middle + (side + new Vector2(0, 0.12f)) * cell - place;
        foreach (var picture in piece.GetSpriteRenderers())
        {
            if (!picture.IsActive || picture.Sprite == null || poses.Count == MaxPoses || IsPosing(picture)) continue;
            poses.Add(new Pose(piece.Handle, picture, way, side.X + side.Y < 0 ? -1 : 1, Math.Clamp(seconds, 0.08f, 0.4f))
            {
                BornFrame = World.Current.Clock.FrameNumber,
            });
        }
    }

    private bool IsPosing(SpriteRenderer picture)
    {
        foreach (var pose in poses)
        {
            if (pose.Renderer == picture && pose.Piece.IsValid) return true;
        }
        return false;
    }

    public void Advance(float seconds)
    {
        if (!DestructionJuice.Enabled) Clear();
        poses.RemoveAll(static pose => !pose.Piece.IsValid);
        TimedEffects.Advance(poses, seconds);
    }

    public void Clear()
    {
        ShowPieces();
        poses.Clear();
    }

    /// <summary>The game's camera is about to draw.</summary>
    public void HidePieces()
    {
        if (hidden.Count > 0) return;
        foreach (var pose in poses)
        {
            if (!pose.Piece.IsValid || !pose.Renderer.Enabled) continue;
            pose.Renderer.Enabled = false;
            hidden.Add(pose.Renderer);
        }
    }

    public void ShowPieces()
    {
        foreach (var picture in hidden) picture.Enabled = true;
        hidden.Clear();
    }

    public override void Draw(Painter painter)
    {
        var view = painter.Transform;
        foreach (var pose in poses)
        {
            if (!hidden.Contains(pose.Renderer)) continue;
            painter.Transform = pose.Renderer.Object.WorldMatrix * PoseTransform(pose) * view;
            pose.Renderer.Draw(painter);
        }
        painter.Transform = view;
    }

    /// <summary>There, upright again just before the end, and back to where the piece really is.</summary>
    private static Matrix3x2 PoseTransform(in Pose pose)
    {
        var t = pose.Age / pose.Life;
        var moved = Interpolation.SmoothStep(t / 0.34f);
        var released = Interpolation.SmoothStep((t - 0.76f) / 0.24f);
        var left = 1 - Interpolation.SmoothStep((t - 0.85f) / 0.15f);
        var size = new Vector2(1 + left * (0.1f * moved + 0.06f * released), 1 + left * 0.1f * (moved - released));
        var turn = 10 * pose.Side * moved * (1 - 0.3f * released) * left;
        var piece = pose.Piece.Item!.Object.WorldPosition;
        return Matrix3x2.CreateScale(size, piece)
            * Matrix3x2.CreateRotation(turn * (MathF.PI / 180), piece)
            * Matrix3x2.CreateTranslation(pose.Offset * moved * left);
    }
}
