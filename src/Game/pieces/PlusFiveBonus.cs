/*
 * Create builds the badge, and Grant pays it out once: it detaches the badge from its piece, adds
 * the time and leaves the rest to a tween, which destroys the badge when it ends.
 */
using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>In levels with a time limit, a badge that adds five seconds when its piece is destroyed.</summary>
public sealed class PlusFiveBonus : Component
{
    private const int AddedSeconds = 5;
    private const float FadeOutSeconds = 1;

    private bool consumed77;

    public static SceneObject Create(Item piece)
    {
        var renderer = new SpriteRenderer { Sprite = World.Current.Assets.GetSprite("plus_five_fa") };
        // Dividing by the piece's scale cancels that scale once the badge hangs under the piece.
        return new SceneObject("PlusFive")
        {
            Position = new Vector2(0.27f, -0.27f) / PieceCatalog.PieceObjectScale,
            Scale = new Vector2(0.7f / PieceCatalog.PieceObjectScale),
            Components = [renderer, new BindSortingOrder(piece.GetSpriteRenderer()!, renderer, 1), new PlusFiveBonus()],
        };
    }

    public void Grant()
    {
        if (consumed77) return;
        consumed77 = true;
        // Must run before the badge moves to the root, where the search through its ancestors no
        // longer finds the piece.
        if (Object.FindComponentInSelfOrAncestors<Item>() is { } piece && piece.plusTimeObj == Object) piece.plusTimeObj = null;
        var manager = LevelManager.THIS;
        // In any other state the badge still rises and fades, but adds nothing.
        if (manager.GameStatus == GameState.Playing) manager.AddMovesOrSeconds(AddedSeconds);
        Object.SetParent(World.Current.Scenes.Root);
        Object.Get<BindSortingOrder>()?.Destroy();
        AnimateRiseAndFade(Object, Object.Get<SpriteRenderer>()!);
    }

    private static void AnimateRiseAndFade(SceneObject badge, SpriteRenderer renderer)
    {
        // Show the badge again if it was hidden together with its piece.
        (renderer.Layer, renderer.Enabled) = (Layers.InFrontOfPanels, true);
        var position = badge.Position;
        var size = badge.Scale;
        World.Current.Tweens.Start(FadeOutSeconds, progress =>
        {
            badge.Position = position + new Vector2(0, 1.4f * Easings.OutCubic(progress));
            // Growth ends after a third of the time, at 1.8 times the size.
            badge.Scale = size * (1 + 0.8f * Easings.OutBack(MathF.Min(progress * 3, 1)));
            // Fades late: halfway through, alpha is still 0.875.
            renderer.Color = Color.White.WithAlpha(1 - Easings.InCubic(progress));
        }, badge).OnCompleted(badge.Destroy);
    }
}
