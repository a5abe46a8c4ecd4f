/*
 * Carries out the colour bomb's effects while PowerUpTrial is off: for a bomb destroyed by
 * something else, one swapped with another special piece, and two bombs swapped with each other.
 * Destroy, SetTypeByColor and DestroyDoubleMulticolor lead here. The conversions and the column
 * sweep first offer the hit to TryHitTop, and leave the piece alone if an object on top took it.
 * IterateItems or a pause after a column spreads the work over time.
 */
using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    // ---- when another effect destroys the colour bomb

    private void DestroyByStandardRules()
    {
        // During the win animations, the bomb acts as if it had been swapped with a plain piece.
        // Check then marks the bomb as activated itself and clears that piece's colour.
        if (Manager.GameStatus == GameState.PreWinAnimations && FindFirstPlainPiece() is { } partner)
        {
            Check(this, partner);
            return;
        }
        // Set before DestroyColor, so that a further hit during its waves returns early from
        // Destroy. The random colour is drawn only if no destroyer supplies one.
        activated = true;
        DestroyColor(DestroyerColor ?? World.Current.GameplayRandom.NextInRange(0, Manager.levelData!.colorLimit - 1));
    }

    private static Item? FindFirstPlainPiece() =>
        Manager.field?.GetSquares().Select(static cell => cell.Item)
            .FirstOrDefault(static item => item.Exists() && item.currentType == ItemsTypes.NONE);

    // ---- swapped with another special piece

    private IEnumerator SetTypeByColorByStandardRules(Item partner) =>
        RainbowBoosterSequence.Supports(partner.currentType)
            ? SetTypeByColorSequenced(partner, FindConvertiblePieces(partner, onlyUnshielded: false), ConvertPieceAndHitCell)
            : ConvertColorToBears(partner);

    /// <summary>Turns the piece into another kind and hits its cell. If an object covers the piece, only hits that object.</summary>
    private void ConvertPieceAndHitCell(Item item, ItemsTypes newType, Action<Item?> onConverted)
    {
        CreateLightning(item);
        // If an object takes the hit, onConverted isn't called, so SetTypeByColorSequenced
        // reserves nothing for this piece. The bolt is drawn in both cases.
        if (TryHitTop(item.square!)) return;
        item.NextType = RandomizeStripeDirection(newType);
        item.ChangeType(onConverted);
    }

    /// <summary>Turns plain pieces of the partner's colour into bears, and then destroys the pieces of this colour.</summary>
    /// <param name="partner">The bear that the player has swapped with this colour bomb.</param>
    private IEnumerator ConvertColorToBears(Item partner)
    {
        var isStillValid = CaptureWaveContext77();
        var color = partner.color;
        var targets = Manager.field!.GetItemsByColor(color)
            .Where(item => item != this && item.currentType == ItemsTypes.NONE).ToArray();
        // The volley records the board's contents in its constructor and its bears may target only
        // those, so create it before the partner is destroyed and pieces change kind.
        var volley = new RainbowBearVolley();
        partner.RainbowBearGroup = volley;
        var marker = World.Current.Scenes.Add(new SceneObject("bears' target"));
        try
        {
            partner.DestroyItem();
            yield return IterateItems(targets, item =>
            {
                if (!TryHitTop(item.square!))
                {
                    item.NextType = ItemsTypes.MARMALADE;
                    item.marmaladeTarget = marker;
                    item.ChangeType(newPiece =>
                    {
                        if (isStillValid() && newPiece.Exists()) newPiece.RainbowBearGroup = volley;
                    });
                }
                CreateLightning(item);
            }, mayContinue: isStillValid);

            if (!isStillValid()) yield break;
            Manager.FindMatches();
            // DestroyColor ends in Finish, which removes this bomb. It only starts its waves and
            // doesn't wait for them, so the marker below can go while they are still running.
            DestroyColor(color);
        }
        finally
        {
            marker.Destroy();
        }
    }

    /// <summary>
    /// Returns true if an object on the cell took the hit, in which case callers must leave the
    /// piece below as it is. Changes to the hit variable stay local.
    /// </summary>
    private bool TryHitTop(Square cell)
    {
        var hit = GetMechanicPowerUpHit();
        return MechanicInteractions.TryHitTop(cell, ref hit);
    }

    // ---- swapped with another colour bomb

    private IEnumerator ClearBoardByColumn(FieldBoard board)
    {
        var settings = Manager.AdditionalSettings;
        for (var column = 0; column < board.fieldData.maxCols; column++)
        {
            var pieces = Manager.GetColumn(column).Where(static item => !item.destroying).ToArray();
            // Remembered before anything is destroyed, because a piece may have lost its cell by
            // the time the goals are updated. Index i means the same piece in both arrays.
            var cells = pieces.Select(static item => item.square).ToArray();
            foreach (var item in pieces)
            {
                TryDrawLightningBolt(item.Object.WorldPosition);
                if (TryHitTop(item.square!)) continue;
                item.globalExplEffect = true;
                if (item is ItemMarmalade bear) bear.noMarmaladeLaunch = true;
                if (jellySpread) item.square!.CoverWithJelly();
                item.DestroyItem(hit: GetMechanicPowerUpHit());
            }
            // This pass goes by cell, not by piece, so it also reaches cells that hold no piece.
            if (settings.DoubleMulticolorDestroySquaresAndSpreadJelly)
            {
                foreach (var cell in Manager.GetColumnSquare(column))
                {
                    TryDrawLightningBolt(cell.Object.WorldPosition);
                    if (TryHitTop(cell)) continue;
                    if (cell.type == SquareTypes.SolidBlock) cell.DestroyBlock(mechanicHit: GetMechanicPowerUpHit());
                    if (jellySpread) cell.CoverWithJelly();
                }
            }
            // Leaves out pieces whose cell is still shielded after the hits, so that they aren't
            // passed on for the level goals.
            LevelGoalAndJellyUpdater.CheckItems([.. pieces.Where((_, i) => !MechanicInteractions.IsShielded(cells[i], GetMechanicPowerUpHit()))]);
            if (settings.MulticolorSpreadJellyOnlyUnder) yield return new WaitWhileDestroyPipeline(pieces);
            // Also runs after the last column, so nine columns take at least 0.9 seconds.
            yield return Wait.Seconds(0.1f);
        }
    }
}
