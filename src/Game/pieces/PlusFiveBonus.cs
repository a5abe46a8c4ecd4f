using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Five seconds, riding on a piece. Granted once, when the piece is destroyed in play.</summary>
public sealed class PlusFiveBonus : Component
{
    private const int BonusSeconds = 5;
    private const float FadeOutSeconds = 1;

    private bool consumed77;

    public static SceneObject Create(Item carrier)
    {
        var picture = new SpriteRenderer { Sprite = World.Current.Assets.Sprite("plus_five_fa") };
        return new SceneObject("PlusFive")
        {
            Position = new Vector2(0.27f, -0.27f) / PieceTemplates.PieceScale,
            Scale = new Vector2(0.7f / PieceTemplates.PieceScale),
            Components = [picture, new BindSortingOrder(carrier.GetSpriteRenderer()!, picture, 1), new PlusFiveBonus()],
        };
    }

    public void Grant()
    {
        if (consumed77) return;
        consumed77 = true;
        if (Object.GetInParents<Item>() is { } carrier && carrier.plusTimeObj == Object) carrier.plusTimeObj = null;
        var manager = LevelManager.THIS;
        if (manager.GameStatus == GameState.Playing) manager.AddMovesOrSeconds(BonusSeconds);
        Object.SetParent(World.Current.Scenes.Root);
        Object.Get<BindSortingOrder>()?.Destroy();
        RiseAndFade(Object, Object.Get<SpriteRenderer>()!);
    }

    /// <summary>Jumps up, grows and fades.</summary>
    private static void RiseAndFade(SceneObject badge, SpriteRenderer picture)
    {
        // What carried it may be hidden already.
        (picture.Layer, picture.Enabled) = (Layers.Ui, true);
        var place = badge.Position;
        var size = badge.Scale;
        World.Current.Tweens.Start(FadeOutSeconds, share =>
        {
            badge.Position = place + new Vector2(0, 1.4f * Eases.OutCubic(share));
            badge.Scale = size * (1 + 0.8f * Eases.OutBack(MathF.Min(share * 3, 1)));
            picture.Color = Color.White.WithAlpha(1 - Eases.InCubic(share));
        }, badge).Then(badge.Destroy);
    }
}
