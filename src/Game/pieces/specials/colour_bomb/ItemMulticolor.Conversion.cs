using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    /// <summary>Turns the plain pieces of the partner's colour into its kind. Runs on the level controller and so outlives the bomb.</summary>
    private IEnumerator SetTypeByColor(Item donor)
    {
        if (!donor.Exists() || !CaptureWaveContext77()()) return EmptyCoroutine();
        if (!PowerUpTrial.Enabled) return SetTypeByColorStandard(donor);
        return RainbowBoosterSequence.Supports(donor.currentType)
            ? SetTypeByColorSequenced(donor, FindConvertiblePieces(donor, unshielded: true), Convert)
            : SetTypeByColorTrial(donor);
    }

    private static IEnumerator EmptyCoroutine()
    {
        yield break;
    }

    /// <summary>Converts to boosters that go off one after another.</summary>
    /// <param name="convert">Turns a piece into a kind, and hands over what came of it.</param>
    private IEnumerator SetTypeByColorSequenced(Item donor, Item[] targets, Action<Item, ItemsTypes, Action<Item?>> convert)
    {
        var run = RainbowBoosterSequence.Begin(this, convertedBoosterInterval, Finish);
        if (run == null)
        {
            Log.Warning("T026: sequence not started (duplicate source or inactive attempt).");
            destroying = activated = false;
            yield break;
        }
        try
        {
            destroying = true;
            var kind = donor.currentType;
            ConsumePartner(donor);
            yield return IterateItems(targets, item =>
            {
                if (!run.Alive || !item.square.Exists() || item.destroying) return;
                convert(item, kind, booster =>
                {
                    if (!run.Reserve(booster)) Log.Warning("T026: converted booster was not reserved; review this attempt.");
                });
            }, mayContinue: () => run.ContextActive);

            if (!run.ContextActive) yield break;
            if (DestructionJuice.Enabled) DestructionJuice.Impact(square, true, JuiceImpactKind.Rainbow, 1);
            run.Seal();
            while (run.Alive) yield return null;
        }
        finally
        {
            run.Cancel();
        }
    }

    /// <summary>Converts to bears that all take off when the waves are through.</summary>
    private IEnumerator SetTypeByColorTrial(Item donor)
    {
        var context = CaptureWaveContext77();
        var board = Manager.field;
        destroying = true;
        var volley = new RainbowBearVolley();
        var targets = FindConvertiblePieces(donor, unshielded: true);
        var converted = new List<PieceHandle>();
        ConsumePartner(donor);
        yield return IterateItems(targets, item =>
        {
            if (!item.square.Exists() || item.destroying) return;
            Convert(item, ItemsTypes.MARMALADE, fresh =>
            {
                if (fresh == null || !context() || !fresh.Handle.IsOnBoard(board)) return;
                fresh.RainbowBearGroup = volley;
                converted.Add(fresh.Handle);
            });
        }, mayContinue: context);

        if (!context()) yield break;
        if (DestructionJuice.Enabled) DestructionJuice.Impact(square, true, JuiceImpactKind.Rainbow, 1);
        foreach (var bear in converted)
        {
            if (!context()) yield break;
            if (bear.IsOnBoard(board) && !bear.Item!.destroying) bear.Item.DestroyItem(showScore: true, explodedItem: this);
        }
        Finish();
    }

    /// <summary>Nothing but the piece changes: its cell isn't struck.</summary>
    private void Convert(Item item, ItemsTypes kind, Action<Item?> done)
    {
        if (MechanicInteractions.IsShielded(item.square!, GetMechanicPowerUpHit())) return;
        CreateLightning(item);
        item.NextType = RandomizeStripeDirection(kind);
        item.ChangeType(done, destroyBlock: false);
    }

    private Item[] FindConvertiblePieces(Item donor, bool unshielded) =>
    [
        .. Manager.field!.GetItemsByColor(donor.color).Where(item =>
            item != this && item != donor && item.currentType == ItemsTypes.NONE && !item.destroying && item.square.Exists()
            && !(unshielded && MechanicInteractions.IsShielded(item.square, GetMechanicPowerUpHit()))),
    ];

    /// <summary>The partner gives its kind away and leaves the board.</summary>
    private void ConsumePartner(Item donor)
    {
        CashChallengeCounting.ActivatedRainbow78(this);
        donor.destroying = true;
        donor.NextType = ItemsTypes.NONE;
        GoalReporter.CheckItems(this, donor);
        donor.DestroyBehaviour();
        if (!DestructionJuice.Enabled) HapticsGameplayMe.Pulse(HapticIdMe.Combo);
    }

    /// <summary>Converted stripes lie either way.</summary>
    private static ItemsTypes RandomizeStripeDirection(ItemsTypes kind) => kind.IsStriped() ? ItemsTypesExtensions.RandomStripedType() : kind;
}
