using Tarnvik.Feedback;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A booster used by a tap: it drops onto its cell, strikes, and destroys what it hits.</summary>
public sealed class BoostAnimation(BoostType kind, Square square) : Component
{
    private const int Order = 4;
    private const float FallTime = 0.34f, Height = 2.4f, Width = 1.7f;

    /// <summary>A spreading block that no mechanic covers can be struck although it holds no piece.</summary>
    public static bool IsLegacyCindral60(Square? cell) =>
        cell.Exists() && cell.Mechanic == null
        && (cell.type == SquareTypes.ThrivingBlock || cell.IsTypeExist(SquareTypes.ThrivingBlock));

    public static void Play(BoostType kind, Square cell)
    {
        var sprite = World.Current.Assets.Sprite(kind == BoostType.Bomb ? "booster_bomb" : "booster_area");
        var picture = new SpriteRenderer { Sprite = sprite, Layer = Layers.Ui, Order = Order };
        World.Current.Scenes.Add(new SceneObject($"booster {kind}")
        {
            Position = cell.Object.WorldPosition,
            Components = [picture, new BoostAnimation(kind, cell)],
        });
    }

    protected override void OnStart() => Run(Strike());

    private IEnumerator Strike()
    {
        var place = Object.Position;
        var size = Width / Get<SpriteRenderer>()!.Sprite!.WorldSize.X;
        yield return World.Current.Tweens.To(FallTime, share =>
        {
            Object.Position = place + new Vector2(0, Height * (1 - share));
            Object.Scale = new Vector2(size * (0.5f + 0.5f * share));
            Object.Rotation = 360 * (1 - share);
        }, this).With(Eases.InCubic);

        if (square.Exists() && square.field == LevelManager.THIS.field) Hit();
        LevelManager.THIS.FindMatches();
        Object.Destroy();
    }

    private void Hit()
    {
        var area = kind == BoostType.ExplodeArea;
        BoardEffects.Blast(Object.Position, area ? 1 : 0, Color.White);
        HapticsGameplayMe.Pulse(HapticIdMe.PowerUp);
        var hit = MechanicHits.New(MechanicHitKind.PowerUp, -1);
        var cells = area ? LevelManager.THIS.GetSquaresAroundSquare(square).Distinct().ToArray() : [square];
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
