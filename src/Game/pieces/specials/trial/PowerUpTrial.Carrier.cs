/*
 * Turns the landing of a flying bear into hits on the board. CarrierImpact picks the cells by the
 * carried type: a blast area, a whole row or column, or just the landing cell. Jelly is laid and
 * spread first, because the hits that follow may change the same cells. HitCells then applies the
 * hit to each cell and spares the source piece itself.
 */
using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public static partial class PowerUpTrial
{
    /// <summary>Hits the cell where a flying bear lands. If the bear carries a special piece, such as a bomb, that piece takes effect there.</summary>
    public static void CarrierImpact(Square? cell, ItemsTypes carriedType, Item? source, MechanicHit hit, bool carriedJelly)
    {
        if (!cell.Exists() || !source.Exists()) return;
        if (carriedJelly && cell.type == SquareTypes.EmptySquare && !MechanicInteractions.IsShielded(cell, hit)) cell.CoverWithJelly();

        var carriesBomb = carriedType == ItemsTypes.PACKAGE;
        // With the default settings, the radius is 2, and an area away from the edges has 25 - 4 =
        // 21 cells, because the corners are trimmed. Without settings, the radius is 1, which
        // leaves 5 cells.
        var radius = carriesBomb ? Settings?.bombRadius ?? 1 : 1;
        var isCombo = carriedType is not (ItemsTypes.NONE or ItemsTypes.MARMALADE);
        var impact = DestructionJuice.Impact(cell, isCombo, carriesBomb ? JuiceImpactKind.Bomb : JuiceImpactKind.Flyer, radius);
        // The effects and sounds of bombs and striped pieces run in SafeCall, so that an error in them can't prevent the hit itself.
        switch (carriedType)
        {
            case ItemsTypes.PACKAGE:
                SafeCall.Run(() =>
                {
                    var position = cell.Object.WorldPosition;
                    if (DestructionJuice.SyncImpact) ExplAround.PlayJuiceImpact(source, position, radius, impact);
                    else ExplAround.Play(source, position, radius);
                });
                var area = Area(cell, radius);
                LevelGoalAndJellyUpdater.SpreadJelly(area, hit, carriedJelly);
                HitCells(area, source, hit);
                break;

            case ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED:
                var horizontal = carriedType == ItemsTypes.HORIZONTAL_STRIPED;
                SafeCall.Run(() =>
                {
                    LevelManager.THIS.StripedShow(cell.Object, horizontal);
                    if (SoundBase.Instance.NullIfDestroyed() is { } sounds) DestructionJuice.PlaySound(cell.field, sounds.strippedExplosion, impact);
                });
                var line = horizontal ? Row(cell) : Column(cell);
                // Carried jelly makes the check unnecessary. Without it, the line must already
                // contain jelly that no shield covers.
                if (carriedJelly || LevelGoalAndJellyUpdater.HasUnshieldedJelly(line, hit)) LevelGoalAndJellyUpdater.SpreadJelly(line, hit, carriedJelly);
                HitCells(line, source, hit);
                break;

            // NONE, MARMALADE and the remaining types end up here and hit a single cell.
            default:
                SoundBase.Instance.PlayLimitSound(SoundBase.Instance.bear_land);
                HitCells([cell], source, hit);
                break;
        }
    }
}
