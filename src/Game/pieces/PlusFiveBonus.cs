using Tarnvik.Board;

namespace Tarnvik.Pieces;

public partial class Item
{
    private const int ChanceAtStart = 5, ChanceInPlay = 30;

    /// <param name="generator">Draws the colour.</param>
    /// <param name="cell">Where the piece will stand, when that is not yet its cell.</param>
    public void GenColor(IColorGenerator generator, Square? cell = null) => colorableComponent?.RandomizeColor(generator, cell);

    /// <summary>In levels against the clock some plain pieces carry five seconds.</summary>
    public void CheckPlusFive()
    {
        var manager = LevelManager.THIS;
        var chance = manager.GameStatus == GameState.PrepareGame ? ChanceAtStart : ChanceInPlay;
        if (currentType != ItemsTypes.NONE || manager.levelData is not { limitType: LIMIT.TIME }) return;
        // An escape has a clock of its own, which nothing puts back.
        if (manager.chalesh_fararZur_Active) return;
        if (World.Current.Rules.Range(0, chance) != 1 || field == null) return;
        if (field.GetItems().Count(static piece => piece.plusTimeObj.Exists()) >= SpawnAmount) return;
        plusTimeObj = itemAnimTransform.Add(PlusFiveBonus.Make(this));
    }
}

/// <summary>Five seconds, riding on a piece. Granted once, when the piece is destroyed in play.</summary>
public sealed class PlusFiveBonus : Component
{
    private const int Seconds = 5;
    private const float Farewell = 1;

    private bool consumed77;

    public static SceneObject Make(Item carrier)
    {
        var picture = new SpriteRenderer { Sprite = World.Current.Assets.Sprite("plus_five_fa") };
        return new SceneObject("PlusFive")
        {
            Position = new Vector2(0.27f, -0.27f) / PieceTemplates.Scale,
            Scale = new Vector2(0.7f / PieceTemplates.Scale),
            Components = [picture, new BindSortingOrder(carrier.GetSpriteRenderer()!, picture, 1), new PlusFiveBonus()],
        };
    }

    public void Grant()
    {
        if (consumed77) return;
        consumed77 = true;
        if (Object.GetInParents<Item>() is { } carrier && carrier.plusTimeObj == Object) carrier.plusTimeObj = null;
        var manager = LevelManager.THIS;
        if (manager.GameStatus == GameState.Playing) manager.Grant(Seconds);
        Object.SetParent(World.Current.Scenes.Root);
        Object.Get<BindSortingOrder>()?.Destroy();
        Leave(Object, Object.Get<SpriteRenderer>()!);
    }

    /// <summary>Jumps up, grows and fades.</summary>
    private static void Leave(SceneObject badge, SpriteRenderer picture)
    {
        picture.Layer = Layers.Ui;
        var place = badge.Position;
        var size = badge.Scale;
        World.Current.Tweens.To(Farewell, share =>
        {
            badge.Position = place + new Vector2(0, 1.4f * Eases.OutCubic(share));
            badge.Scale = size * (1 + 0.8f * Eases.OutBack(MathF.Min(share * 3, 1)));
            picture.Color = Color.White.WithAlpha(1 - Eases.InCubic(share));
        }, badge).Then(badge.Destroy);
    }
}
