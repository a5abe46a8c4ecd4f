/*
 * Builds the animator that every created piece receives, and gives the scale of a bursting piece
 * over time. The curves and clips are static and shared by all pieces, so a clip keeps no state:
 * it computes the pose from the piece and the elapsed time alone, and writes it to the object that
 * GetAnimatedBody returns. CreatePieceAnimator registers the clips under the public names, and
 * code such as PieceFallMovement then plays them by name.
 */
using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>The animations of pieces, which stretch and squash like jelly.</summary>
public static class PieceAnimations
{
    public const string AppearAnimationName = "bonus_appear";
    public const string IdleAnimationName = "package_idle";
    public const string IngredientSwayAnimationName = "ingredient_idle";
    /// <summary>
    /// A fraction of a full sway, added to the clip's own progress, so that ingredients with
    /// different values don't sway in step. With 0.25, the sway starts at its maximum of 4.
    /// </summary>
    public const string IngredientSwayPhaseParameter = "ingredient_offset";
    public const string HintAnimationName = "tip";
    public const string FallAnimationName = "fall";
    public const string LandAnimationName = "stop";
    public const string DestroyAnimationName = "destroy";
    public const string DisappearAnimationName = "disappear";

    /// <summary>The event that the <see cref="DisappearAnimationName"/> animation sends to its piece when it ends.</summary>
    public const string DisappearedEventName = "SetDissapeared";

    /// <summary>
    /// Divided by the piece's scale because the body's position is in the piece's own units: 0.6 /
    /// 0.42 is about 1.43.
    /// </summary>
    private const float HalfPieceSize = 0.6f / PieceCatalog.PieceObjectScale;

    private static readonly LinearCurve appearScaleCurve = new((0, 0.2f), (0.12f, 1.32f), (0.22f, 0.86f), (0.32f, 1.08f), (0.4f, 0.98f), (0.46f, 1));
    private static readonly LinearCurve landingSquashCurve = new((0, 1), (0.05f, 0.8f), (0.14f, 1.09f), (0.22f, 0.96f), (0.28f, 1));
    private static readonly LinearCurve hintSquashCurve = new(
        (0, 1), (0.14f, 0.84f), (0.3f, 1.14f), (0.42f, 1), (0.5f, 0.86f), (0.62f, 1.05f), (0.72f, 1));
    /// <summary>
    /// The height stays at 0 for the first 0.16 seconds, while the squash curve presses the piece
    /// down. The jump peaks at 0.32 seconds, near the moment of greatest stretch.
    /// </summary>
    private static readonly LinearCurve hintJumpHeightCurve = new((0, 0), (0.16f, 0), (0.32f, 0.3f), (0.48f, 0), (1.2f, 0));
    private static readonly LinearCurve destroyScaleCurve = new((0, 1), (0.1f, 1.24f), (0.2f, 1.12f), (0.48f, 0));
    private static readonly LinearCurve burstScaleCurve = new((0, 1), (0.06f, 1.22f), (0.2f, 0));

    private static readonly AnimationClip appearAnimation = new(0.46f, static (piece, time) =>
        StretchWithWobble(GetAnimatedBody(piece), appearScaleCurve.GetValueAt(time), time / 0.46f));

    private static readonly AnimationClip idleAnimation = new(1.7f, static (piece, time) =>
    {
        // One full sine period per loop, so the end meets the start without a jump. At a quarter
        // of the loop, the piece is 1.035 wide and 0.965 high.
        var phase = time / 1.7f * MathF.Tau;
        GetAnimatedBody(piece).Scale = new Vector2(1 + 0.035f * MathF.Sin(phase), 1 - 0.035f * MathF.Sin(phase));
    })
    { IsLooping = true };

    private static readonly AnimationClip ingredientSwayAnimation = new(2.4f, static (piece, time) =>
        GetAnimatedBody(piece).Rotation = 4 * MathF.Sin((time / 2.4f + piece.Get<Animator>()!.GetParameter(IngredientSwayPhaseParameter)) * MathF.Tau))
    { IsLooping = true };

    private static readonly AnimationClip hintAnimation = new(1.2f, static (piece, time) =>
    {
        var body = GetAnimatedBody(piece);
        SquashAlongFallDirection(body, hintSquashCurve.GetValueAt(time), Directions.Down);
        // This must follow the squash, which assigns the position anew in each frame. Adding the
        // jump therefore doesn't accumulate over time.
        body.Position += new Vector2(0, hintJumpHeightCurve.GetValueAt(time) / PieceCatalog.PieceObjectScale);
    });

    /// <summary>Stretches the piece in the first 0.12 seconds of a fall. The clip is long, so that it lasts until the piece lands.</summary>
    private static readonly AnimationClip fallAnimation = new(60, static (piece, time) =>
        SquashAlongFallDirection(GetAnimatedBody(piece), 1 + 0.12f * Math.Clamp(time / 0.12f, 0, 1), piece.Get<Item>()?.square?.direction ?? Directions.Down));

    private static readonly AnimationClip landAnimation = new(0.28f, static (piece, time) =>
        SquashAlongFallDirection(GetAnimatedBody(piece), landingSquashCurve.GetValueAt(time), piece.Get<Item>()?.square?.direction ?? Directions.Down));

    /// <summary>
    /// Shrinks the piece to nothing. The clip must last until the piece is removed. Otherwise, an idle animation could make the piece visible again.
    /// </summary>
    private static readonly AnimationClip destroyAnimation = new(0.6f, static (piece, time) =>
    {
        var body = GetAnimatedBody(piece);
        body.Scale = new Vector2(destroyScaleCurve.GetValueAt(time));
        // The turn accelerates with the square of the time. It reaches about 207 at 0.48 seconds,
        // when the scale arrives at 0.
        body.Rotation = 900 * time * time;
    });

    private static readonly AnimationClip disappearAnimation = new(0.3f, static (piece, time) =>
    {
        var body = GetAnimatedBody(piece);
        // The InBack easing dips below 0 at first, so the scale rises above 1 and the piece swells
        // slightly before it shrinks.
        var remainingScale = 1 - Easings.InBack(Math.Clamp(time / 0.3f, 0, 1));
        body.Scale = new Vector2(MathF.Max(remainingScale, 0));
        body.Rotation = 90 * (1 - remainingScale);
    })
    { Events = [(0.3f, DisappearedEventName)] };

    public static Animator CreatePieceAnimator() => new Animator()
        .AddClip(AppearAnimationName, appearAnimation)
        .AddClip(IdleAnimationName, idleAnimation)
        .AddClip(IngredientSwayAnimationName, ingredientSwayAnimation)
        .AddClip(HintAnimationName, hintAnimation)
        .AddClip(FallAnimationName, fallAnimation)
        .AddClip(LandAnimationName, landAnimation)
        .AddClip(DestroyAnimationName, destroyAnimation)
        .AddClip(DisappearAnimationName, disappearAnimation);

    public static float GetBurstScale(float elapsedSeconds) => burstScaleCurve.GetValueAt(elapsedSeconds);

    public static float BurstAnimationSeconds => burstScaleCurve.DurationSeconds;

    /// <summary>
    /// The body must stay the first child, as CreatePiece sets it up. Clips can then overwrite its
    /// scale without losing the piece's own scale. A piece without children is animated directly.
    /// </summary>
    private static SceneObject GetAnimatedBody(SceneObject piece) => piece.Children.Count > 0 ? piece.Children[0] : piece;

    private static void StretchWithWobble(SceneObject body, float scale, float progress)
    {
        // Two sine periods that fade out as progress nears 1, so the body ends with equal width
        // and height. At progress 0.125, the wobble is 0.12 * 0.875 = 0.105.
        var wobble = 0.12f * MathF.Sin(progress * MathF.Tau * 2) * (1 - progress);
        body.Scale = new Vector2(scale * (1 + wobble), scale * (1 - wobble));
    }

    /// <summary>Squashes or stretches the piece along the direction of its fall. The side on which it lands stays where it is.</summary>
    private static void SquashAlongFallDirection(SceneObject body, float heightScale, Vector2 fallDirection)
    {
        // The width takes up 70% of the change in height: a height of 0.8 gives a width of 1.14.
        var widthScale = 1 + (1 - heightScale) * 0.7f;
        body.Scale = fallDirection.X == 0 ? new Vector2(widthScale, heightScale) : new Vector2(heightScale, widthScale);
        // Scaling works from the centre, so the body moves by half of the lost height. At a height
        // of 0.8 it moves about 0.29; at 1 it is back at zero.
        body.Position = fallDirection * ((1 - heightScale) * HalfPieceSize);
    }
}
