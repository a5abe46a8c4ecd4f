using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public static partial class PowerUpTrial
{
    /// <summary>A flying bear strikes its target with what it carries.</summary>
    public static void CarrierImpact(Square? cell, ItemsTypes payload, Item? source, MechanicHit hit, bool carriedJelly)
    {
        if (!cell.Exists() || !source.Exists()) return;
        if (carriedJelly && cell.type == SquareTypes.EmptySquare && !MechanicInteractions.IsShielded(cell, hit)) cell.SpreadJelly();

        var bomb = payload == ItemsTypes.PACKAGE;
        var radius = bomb ? Settings?.bombRadius ?? 1 : 1;
        var combo = payload is not (ItemsTypes.NONE or ItemsTypes.MARMALADE);
        var impact = DestructionJuice.Impact(cell, combo, bomb ? JuiceImpactKind.Bomb : JuiceImpactKind.Flyer, radius);
        // What is only seen must not keep the blast from striking.
        switch (payload)
        {
            case ItemsTypes.PACKAGE:
                SafeCall.Run(() =>
                {
                    var place = cell.Object.WorldPosition;
                    if (DestructionJuice.SyncImpact) ExplAround.PlayJuiceImpact(source, place, radius, impact);
                    else ExplAround.Play(source, place, radius);
                });
                var area = Area(cell, radius);
                GoalReporter.SpreadJelly(area, hit, carriedJelly);
                HitCells(area, source, hit);
                break;

            case ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED:
                var horizontal = payload == ItemsTypes.HORIZONTAL_STRIPED;
                SafeCall.Run(() =>
                {
                    LevelManager.THIS.StripedShow(cell.Object, horizontal);
                    if (SoundBase.Instance.Live() is { } sounds) DestructionJuice.PlaySound(cell.field, sounds.strippedExplosion, impact);
                });
                var line = horizontal ? Row(cell) : Column(cell);
                if (carriedJelly || GoalReporter.HasJelly(line, hit)) GoalReporter.SpreadJelly(line, hit, carriedJelly);
                HitCells(line, source, hit);
                break;

            default:
                SoundBase.Instance.PlayLimitSound(SoundBase.Instance.bear_land);
                HitCells([cell], source, hit);
                break;
        }
    }
}
