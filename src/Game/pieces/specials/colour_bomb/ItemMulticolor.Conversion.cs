using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    /// <summary>Turns all plain pieces of the partner's colour into special pieces of the partner's kind, which then explode.</summary>
    /// <param name="partner">The special piece that the player swapped with this colour bomb.</param>
    private IEnumerator SetTypeByColor(Item partner)
    {
        if (!partner.Exists() || !CaptureWaveContext77()()) return CreateEmptyCoroutine();
        if (!PowerUpTrial.Enabled) return SetTypeByColorByStandardRules(partner);
        return RainbowBoosterSequence.Supports(partner.currentType)
            ? SetTypeByColorSequenced(partner, FindConvertiblePieces(partner, onlyUnshielded: true), ConvertPiece)
            : SetTypeByColorTrial(partner);
    }

    private static IEnumerator CreateEmptyCoroutine()
    {
        yield break;
    }

    /// <summary>Turns the target pieces into special pieces of the partner's kind, which then explode one after another.</summary>
    /// <param name="partner">The special piece that the player swapped with the colour bomb.</param>
    /// <param name="convertPiece">Turns a piece into the given kind. Passes the new piece to the callback, or null if that failed.</param>
    private IEnumerator SetTypeByColorSequenced(Item partner, Item[] targets, Action<Item, ItemsTypes, Action<Item?>> convertPiece)
    {
        var sequence = RainbowBoosterSequence.Begin(this, convertedBoosterInterval, Finish);
        if (sequence == null)
        {
            Log.Warning("T026: sequence not started (duplicate source or inactive attempt).");
            destroying = activated = false;
            yield break;
        }
        try
        {
            destroying = true;
            var partnerType = partner.currentType;
            RemoveSwapPartner(partner);
            yield return IterateItems(targets, item =>
            {
                if (!sequence.Alive || !item.square.Exists() || item.destroying) return;
                convertPiece(item, partnerType, booster =>
                {
                    if (!sequence.Reserve(booster)) Log.Warning("T026: converted booster was not reserved; review this attempt.");
                });
            }, mayContinue: () => sequence.ContextActive);

            if (!sequence.ContextActive) yield break;
            if (DestructionJuice.Enabled) DestructionJuice.Impact(square, true, JuiceImpactKind.Rainbow, 1);
            sequence.Seal();
            while (sequence.Alive) yield return null;
        }
        finally
        {
            sequence.Cancel();
        }
    }

    /// <summary>
    /// Called when the player swaps this colour bomb with a gummy bear. Turns plain pieces of the bear's colour into gummy bears, which then fly to targets.
    /// </summary>
    /// <param name="partner">The gummy bear that the player swapped.</param>
    private IEnumerator SetTypeByColorTrial(Item partner)
    {
        var isStillValid = CaptureWaveContext77();
        var board = Manager.field;
        destroying = true;
        var volley = new RainbowBearVolley();
        var targets = FindConvertiblePieces(partner, onlyUnshielded: true);
        var converted = new List<PieceHandle>();
        RemoveSwapPartner(partner);
        yield return IterateItems(targets, item =>
        {
            if (!item.square.Exists() || item.destroying) return;
            ConvertPiece(item, ItemsTypes.MARMALADE, newPiece =>
            {
                if (newPiece == null || !isStillValid() || !newPiece.CurrentHandle.IsOnBoard(board)) return;
                newPiece.RainbowBearGroup = volley;
                converted.Add(newPiece.CurrentHandle);
            });
        }, mayContinue: isStillValid);

        if (!isStillValid()) yield break;
        if (DestructionJuice.Enabled) DestructionJuice.Impact(square, true, JuiceImpactKind.Rainbow, 1);
        foreach (var bear in converted)
        {
            if (!isStillValid()) yield break;
            if (bear.IsOnBoard(board) && !bear.Item!.destroying) bear.Item.DestroyItem(showScore: true, destroyer: this);
        }
        Finish();
    }

    /// <summary>Turns the piece into a special piece of the given kind, without damaging obstacles in or next to its cell.</summary>
    private void ConvertPiece(Item item, ItemsTypes newType, Action<Item?> onConverted)
    {
        if (MechanicInteractions.IsShielded(item.square!, GetMechanicPowerUpHit())) return;
        CreateLightning(item);
        item.NextType = RandomizeStripeDirection(newType);
        item.ChangeType(onConverted, destroyBlock: false);
    }

    private Item[] FindConvertiblePieces(Item partner, bool onlyUnshielded) =>
    [
        .. Manager.field!.GetItemsByColor(partner.color).Where(item =>
            item != this && item != partner && item.currentType == ItemsTypes.NONE && !item.destroying && item.square.Exists()
            && !(onlyUnshielded && MechanicInteractions.IsShielded(item.square, GetMechanicPowerUpHit()))),
    ];

    /// <summary>Removes the colour bomb's swap partner without triggering the partner's own effect.</summary>
    private void RemoveSwapPartner(Item partner)
    {
        CashChallengeCounting.ActivatedRainbow78(this);
        partner.destroying = true;
        partner.NextType = ItemsTypes.NONE;
        LevelGoalAndJellyUpdater.CheckItems(this, partner);
        partner.DestroyBehaviour();
        if (!DestructionJuice.Enabled) HapticsGameplayMe.Pulse(HapticIdMe.Combo);
    }

    private static ItemsTypes RandomizeStripeDirection(ItemsTypes pieceType) =>
        pieceType.IsStriped() ? PieceTypeExtensions.ChooseRandomStripedType() : pieceType;
}
