using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    // ---- destroyed by something else

    private void DestroyStandard()
    {
        if (Manager.GameStatus == GameState.PreWinAnimations && FirstPlainPiece() is { } partner)
        {
            Check(this, partner);
            return;
        }
        activated = true;
        DestroyColor(DestroyerColor ?? World.Current.GameRandom.Range(0, Manager.levelData!.colorLimit - 1));
    }

    private static Item? FirstPlainPiece() =>
        Manager.field?.GetSquares().Select(static cell => cell.Item)
            .FirstOrDefault(static item => item.Exists() && item.currentType == ItemsTypes.NONE);

    // ---- turning a colour into the partner's kind

    private IEnumerator SetTypeByColorStandard(Item donor) =>
        RainbowBoosterSequence.Supports(donor.currentType)
            ? SetTypeByColorSequenced(donor, FindConvertiblePieces(donor, unshielded: false), ConvertAndStrike)
            : ConvertToBears(donor);

    /// <summary>What covers the piece takes the hit in its stead; otherwise its cell is struck too.</summary>
    private void ConvertAndStrike(Item item, ItemsTypes kind, Action<Item?> done)
    {
        CreateLightning(item);
        if (TryHitTop(item.square!)) return;
        item.NextType = RandomizeStripeDirection(kind);
        item.ChangeType(done);
    }

    /// <summary>Converts to bears that join the clearing of their colour.</summary>
    private IEnumerator ConvertToBears(Item donor)
    {
        var context = CaptureWaveContext77();
        var color = donor.color;
        var targets = Manager.field!.GetItemsByColor(color)
            .Where(item => item != this && item.currentType == ItemsTypes.NONE).ToArray();
        var volley = new RainbowBearVolley();
        donor.RainbowBearGroup = volley;
        var marker = World.Current.Scenes.Add(new SceneObject("bears' target"));
        try
        {
            donor.DestroyItem();
            yield return IterateItems(targets, item =>
            {
                if (!TryHitTop(item.square!))
                {
                    item.NextType = ItemsTypes.MARMALADE;
                    item.marmaladeTarget = marker;
                    item.ChangeType(fresh =>
                    {
                        if (context() && fresh.Exists()) fresh.RainbowBearGroup = volley;
                    });
                }
                CreateLightning(item);
            }, mayContinue: context);

            if (!context()) yield break;
            Manager.FindMatches();
            DestroyColor(color);
        }
        finally
        {
            marker.Destroy();
        }
    }

    private bool TryHitTop(Square cell)
    {
        var hit = GetMechanicPowerUpHit();
        return MechanicInteractions.TryHitTop(cell, ref hit);
    }

    // ---- two colour bombs

    private IEnumerator ClearBoardByColumn(FieldBoard board)
    {
        var settings = Manager.AdditionalSettings;
        for (var column = 0; column < board.fieldData.maxCols; column++)
        {
            var pieces = Manager.GetColumn(column).Where(static item => !item.destroying).ToArray();
            var cells = pieces.Select(static item => item.square).ToArray();
            foreach (var item in pieces)
            {
                TryDrawBolt(item.Object.WorldPosition);
                if (TryHitTop(item.square!)) continue;
                item.globalExplEffect = true;
                if (item is ItemMarmalade bear) bear.noMarmaladeLaunch = true;
                if (jellySpread) item.square!.SpreadJelly();
                item.DestroyItem(hit: GetMechanicPowerUpHit());
            }
            if (settings.DoubleMulticolorDestroySquaresAndSpreadJelly)
            {
                foreach (var cell in Manager.GetColumnSquare(column))
                {
                    TryDrawBolt(cell.Object.WorldPosition);
                    if (TryHitTop(cell)) continue;
                    if (cell.type == SquareTypes.SolidBlock) cell.DestroyBlock(mechanicHit: GetMechanicPowerUpHit());
                    if (jellySpread) cell.SpreadJelly();
                }
            }
            GoalReporter.CheckItems([.. pieces.Where((_, i) => !MechanicInteractions.IsShielded(cells[i], GetMechanicPowerUpHit()))]);
            if (settings.MulticolorSpreadJellyOnlyUnder) yield return new WaitWhileDestroyPipeline(pieces);
            yield return Wait.Seconds(0.1f);
        }
    }
}
