using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// How pieces move while they stay where they are. They are made of jelly: what they gain in height they lose in width,
/// and they squash against whatever they fall on.
/// </summary>
public static class PieceAnimations
{
    public const string Appear = "bonus_appear";
    public const string Idle = "package_idle";
    public const string IngredientIdle = "ingredient_idle";
    public const string IngredientOffsetParameter = "ingredient_offset";
    public const string Hint = "tip";
    public const string Fall = "fall";
    public const string Land = "stop";
    public const string Destroy = "destroy";
    public const string Disappear = "disappear";

    /// <summary>Told by a clip to the piece.</summary>
    public const string DisappearedEvent = "SetDissapeared";

    private const float HalfSize = 0.6f / PieceTemplates.PieceScale;

    private static readonly Curve appearScale = new((0, 0.2f), (0.12f, 1.32f), (0.22f, 0.86f), (0.32f, 1.08f), (0.4f, 0.98f), (0.46f, 1));
    private static readonly Curve landHeight = new((0, 1), (0.05f, 0.8f), (0.14f, 1.09f), (0.22f, 0.96f), (0.28f, 1));
    private static readonly Curve hintHeight = new((0, 1), (0.14f, 0.84f), (0.3f, 1.14f), (0.42f, 1), (0.5f, 0.86f), (0.62f, 1.05f), (0.72f, 1));
    private static readonly Curve hintJump = new((0, 0), (0.16f, 0), (0.32f, 0.3f), (0.48f, 0), (1.2f, 0));
    private static readonly Curve fadeScale = new((0, 1), (0.1f, 1.24f), (0.2f, 1.12f), (0.48f, 0));
    private static readonly Curve burstScale = new((0, 1), (0.06f, 1.22f), (0.2f, 0));

    private static readonly AnimationClip appear = new(0.46f, static (piece, time) =>
        Stretch(Body(piece), appearScale.At(time), time / 0.46f));

    private static readonly AnimationClip idle = new(1.7f, static (piece, time) =>
    {
        // Each breathes in its own time, and begins from rest.
        var phase = time / 1.7f * MathF.Tau;
        Body(piece).Scale = new Vector2(1 + 0.035f * MathF.Sin(phase), 1 - 0.035f * MathF.Sin(phase));
    })
    { Loop = true };

    private static readonly AnimationClip ingredientIdle = new(2.4f, static (piece, time) =>
        Body(piece).Rotation = 4 * MathF.Sin((time / 2.4f + piece.Get<Animator>()!.Number(IngredientOffsetParameter)) * MathF.Tau))
    { Loop = true };

    private static readonly AnimationClip hint = new(1.2f, static (piece, time) =>
    {
        var body = Body(piece);
        Squash(body, hintHeight.At(time), Directions.Down);
        body.Position += new Vector2(0, hintJump.At(time) / PieceTemplates.PieceScale);
    });

    /// <summary>The faster, the longer: until it lands.</summary>
    private static readonly AnimationClip fall = new(60, static (piece, time) =>
        Squash(Body(piece), 1 + 0.12f * Math.Clamp(time / 0.12f, 0, 1), piece.Get<Item>()?.square?.direction ?? Directions.Down));

    private static readonly AnimationClip land = new(0.28f, static (piece, time) =>
        Squash(Body(piece), landHeight.At(time), piece.Get<Item>()?.square?.direction ?? Directions.Down));

    /// <summary>Fades for as long as the piece keeps its cell, and is over only after that: it must not be seen again.</summary>
    private static readonly AnimationClip destroy = new(0.6f, static (piece, time) =>
    {
        var body = Body(piece);
        body.Scale = new Vector2(fadeScale.At(time));
        body.Rotation = 900 * time * time;
    });

    private static readonly AnimationClip disappear = new(0.3f, static (piece, time) =>
    {
        var body = Body(piece);
        var left = 1 - Eases.InBack(Math.Clamp(time / 0.3f, 0, 1));
        body.Scale = new Vector2(MathF.Max(left, 0));
        body.Rotation = 90 * (1 - left);
    })
    { Events = [(0.3f, DisappearedEvent)] };

    public static Animator CreateAnimator() => new Animator()
        .Define(Appear, appear)
        .Define(Idle, idle)
        .Define(IngredientIdle, ingredientIdle)
        .Define(Hint, hint)
        .Define(Fall, fall)
        .Define(Land, land)
        .Define(Destroy, destroy)
        .Define(Disappear, disappear);

    /// <summary>How large a bursting piece is, as a share of its size.</summary>
    public static float BurstScaleAt(float time) => burstScale.At(time);

    public static float BurstSeconds => burstScale.Length;

    private static SceneObject Body(SceneObject piece) => piece.Children.Count > 0 ? piece.Children[0] : piece;

    /// <summary>Grows with a wobble that dies away.</summary>
    private static void Stretch(SceneObject body, float size, float share)
    {
        var wobble = 0.12f * MathF.Sin(share * MathF.Tau * 2) * (1 - share);
        body.Scale = new Vector2(size * (1 + wobble), size * (1 - wobble));
    }

    /// <summary>Flattens the body along a direction against the side it rests on.</summary>
    private static void Squash(SceneObject body, float height, Vector2 down)
    {
        var width = 1 + (1 - height) * 0.7f;
        body.Scale = down.X == 0 ? new Vector2(width, height) : new Vector2(height, width);
        body.Position = down * ((1 - height) * HalfSize);
    }
}
