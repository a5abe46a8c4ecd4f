using Tarnvik.Feedback;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Animates a booster that drops onto the tapped cell. Then destroys the piece in this cell and, for some boosters, the pieces around it.</summary>
public sealed class BoostAnimation(BoostType kind, Square square) : Component
{
    private const int SortingOrder = 4;
    private const float BoosterFallSeconds = 0.34f, FallHeight = 2.4f, SpriteWidth = 1.7f;

    /// <summary>True if the cell contains a spreading block. Boosters can hit such a cell even if there is no piece in it.</summary>
    public static bool IsLegacyCindral60(Square? cell) =>
        cell.Exists() && cell.Mechanic == null
        && (cell.type == SquareTypes.ThrivingBlock || cell.IsTypeExist(SquareTypes.ThrivingBlock));

    public static void Play(BoostType kind, Square cell)
    {
        var sprite = World.Current.Assets.GetSprite(kind == BoostType.Bomb ? "booster_bomb" : "booster_area");
        var renderer = new SpriteRenderer { Sprite = sprite, Layer = Layers.InFrontOfPanels, OrderInLayer = SortingOrder };
        World.Current.Scenes.Add(new SceneObject($"booster {kind}")
        {
            Position = cell.Object.WorldPosition,
            // Stay invisible until the fall begins, in the next frame.
            Scale = Vector2.Zero,
            Components = [renderer, new BoostAnimation(kind, cell)],
        });
    }

    protected override void OnStart() => RunCoroutine(FallOntoCellAndHit());

    private IEnumerator FallOntoCellAndHit()
    {
        var targetPosition = Object.Position;
        var finalScale = SpriteWidth / Get<SpriteRenderer>()!.Sprite!.WorldSize.X;
        yield return World.Current.Tweens.Start(BoosterFallSeconds, progress =>
        {
            Object.Position = targetPosition + new Vector2(0, FallHeight * (1 - progress));
            Object.Scale = new Vector2(finalScale * (0.5f + 0.5f * progress));
            Object.Rotation = 360 * (1 - progress);
        }, this).WithEase(Easings.InCubic);

        if (square.Exists() && square.field == LevelManager.THIS.field) HitCells();
        LevelManager.THIS.FindMatches();
        Object.Destroy();
    }

    private void HitCells()
    {
        var hitsArea = kind == BoostType.ExplodeArea;
        BoardParticleEffects.Blast(Object.Position, hitsArea ? 1 : 0, Color.White);
        HapticsGameplayMe.Pulse(HapticIdMe.PowerUp);
        var hit = MechanicHits.New(MechanicHitKind.PowerUp, -1);
        var cells = hitsArea ? LevelManager.THIS.GetSquaresAroundSquare(square).Distinct().ToArray() : [square];
        foreach (var cell in cells)
        {
            if (cell.Item is { currentType: not (ItemsTypes.MULTICOLOR or ItemsTypes.INGREDIENT) } piece)
            {
                piece.DestroyItem(showScore: true, hit: hit);
            }
            cell.DestroyBlock(false, hit);
        }
    }
}
