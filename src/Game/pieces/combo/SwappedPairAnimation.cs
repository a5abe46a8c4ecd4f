using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>Animates two swapped special pieces, which lean towards each other before their effect starts.</summary>
internal sealed class SwappedPairAnimation : Renderer
{
    private const int MaxAnimatedSprites = 24;

    /// <summary>The distance between each swapped piece and the midpoint of the pair when the two pieces are closest together. In cells.</summary>
    private const float MaxOffsetFromPairMiddle = 0.43f;

    private record struct Pose(PieceHandle Piece, SpriteRenderer Renderer, Vector2 PoseOffset, int LeanDirection, float Life) : ITimedEffect
    {
        public float Age { get; set; }
        public long BornFrame { get; init; }
    }

    private readonly List<Pose> poses = new(MaxAnimatedSprites);
    private readonly List<SpriteRenderer> hiddenPieceRenderers = new(MaxAnimatedSprites);

    public SwappedPairAnimation()
    {
        Layer = Layers.Effects;
        OrderInLayer = (int)BoardEffectDrawOrder.Pose;
    }

    public override Matrix3x2 LocalToWorldMatrix => Matrix3x2.Identity;

    public void StartAnimation(Item firstPiece, Item? secondPiece, FieldBoard board, float seconds)
    {
        var cellHeight = board.squareHeight;
        var firstPosition = firstPiece.Object.WorldPosition;
        var secondPosition = secondPiece.NullIfDestroyed()?.Object.WorldPosition ?? firstPosition + new Vector2(cellHeight, 0);
        var firstOffset = GetFirstPieceTargetOffset((firstPosition - secondPosition) / (2 * cellHeight));
        var middle = (firstPosition + secondPosition) / 2;
        AddPiece(firstPiece, middle, firstOffset, cellHeight, seconds);
        if (secondPiece.Exists() && secondPiece != firstPiece) AddPiece(secondPiece, middle, -firstOffset, cellHeight, seconds);
    }

    /// <summary>Returns the position to which the animation moves the first piece, relative to the middle of the pair. In cells.</summary>
    /// <param name="offsetFromMiddle">The current position of the first piece, relative to the middle. In cells.</param>
    private static Vector2 GetFirstPieceTargetOffset(Vector2 offsetFromMiddle) => offsetFromMiddle.Length() < 0.01f
        // If a colour bomb lies on top of its partner, move the two apart, so that both are visible.
        ? new Vector2(-MaxOffsetFromPairMiddle, 0)
        // Move the two pieces closer together, but keep each on its own side. If they crossed the middle, they would seem to swap back.
        : Vector2.Clamp(offsetFromMiddle, new Vector2(-MaxOffsetFromPairMiddle), new Vector2(MaxOffsetFromPairMiddle));

    private void AddPiece(Item piece, Vector2 middle, Vector2 offsetFromMiddle, float cellHeight, float seconds)
    {
        var position = piece.Object.WorldPosition;
        var poseOffset = middle + (offsetFromMiddle + new Vector2(0, 0.12f)) * cellHeight - position;
        foreach (var renderer in piece.GetSpriteRenderers())
        {
            if (!renderer.IsActive || renderer.Sprite == null || poses.Count == MaxAnimatedSprites || IsAnimated(renderer)) continue;
            poses.Add(new Pose(piece.CurrentHandle, renderer, poseOffset, offsetFromMiddle.X + offsetFromMiddle.Y < 0 ? -1 : 1,
                Math.Clamp(seconds, 0.08f, 0.4f))
            {
                BornFrame = World.Current.Clock.FrameNumber,
            });
        }
    }

    private bool IsAnimated(SpriteRenderer renderer)
    {
        foreach (var pose in poses)
        {
            if (pose.Renderer == renderer && pose.Piece.IsStillValid) return true;
        }
        return false;
    }

    public void AdvanceAnimations(float seconds)
    {
        if (!DestructionJuice.Enabled) StopAnimations();
        poses.RemoveAll(static pose => !pose.Piece.IsStillValid);
        TimedEffects.Advance(poses, seconds);
    }

    public void StopAnimations()
    {
        ShowOriginalSprites();
        poses.Clear();
    }

    /// <summary>Called before the board is drawn. Hides the pieces' own sprites, because this renderer draws them instead.</summary>
    public void HideOriginalSprites()
    {
        if (hiddenPieceRenderers.Count > 0) return;
        foreach (var pose in poses)
        {
            if (!pose.Piece.IsStillValid || !pose.Renderer.Enabled) continue;
            pose.Renderer.Enabled = false;
            hiddenPieceRenderers.Add(pose.Renderer);
        }
    }

    public void ShowOriginalSprites()
    {
        foreach (var renderer in hiddenPieceRenderers) renderer.Enabled = true;
        hiddenPieceRenderers.Clear();
    }

    public override void Draw(Painter painter)
    {
        var view = painter.Transform;
        foreach (var pose in poses)
        {
            if (!hiddenPieceRenderers.Contains(pose.Renderer)) continue;
            painter.Transform = pose.Renderer.Object.WorldMatrix * GetAnimationTransform(pose) * view;
            pose.Renderer.Draw(painter);
        }
        painter.Transform = view;
    }

    /// <summary>Returns the current transform of a swapped piece, which leans towards its partner and then back again.</summary>
    private static Matrix3x2 GetAnimationTransform(in Pose pose)
    {
        var poseProgress = pose.Age / pose.Life;
        var moveProgress = Interpolation.SmoothStep(poseProgress / 0.34f);
        var releaseProgress = Interpolation.SmoothStep((poseProgress - 0.76f) / 0.24f);
        var remainingPose = 1 - Interpolation.SmoothStep((poseProgress - 0.85f) / 0.15f);
        var size = new Vector2(1 + remainingPose * (0.1f * moveProgress + 0.06f * releaseProgress),
            1 + remainingPose * 0.1f * (moveProgress - releaseProgress));
        var rotationDegrees = 10 * pose.LeanDirection * moveProgress * (1 - 0.3f * releaseProgress) * remainingPose;
        var piecePosition = pose.Piece.Item!.Object.WorldPosition;
        return Matrix3x2.CreateScale(size, piecePosition)
            * Matrix3x2.CreateRotation(rotationDegrees * (MathF.PI / 180), piecePosition)
            * Matrix3x2.CreateTranslation(pose.PoseOffset * moveProgress * remainingPose);
    }
}
