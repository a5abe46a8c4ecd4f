using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    /// <summary>Turns the plain pieces of the partner's colour into its kind. Runs on the level controller and so outlives the bomb.</summary>
    private IEnumerator SetTypeByColor(Item donor)
    {
        if (!donor.Exists() || !CaptureWaveContext77()()) return Nothing();
        if (RainbowBoosterSequence.Supports(donor.currentType)) return SetTypeByColorSequenced(donor);
        return PowerUpTrial.Enabled ? SetTypeByColorTrial(donor) : SetTypeByColorStandard(donor);
    }

    private static IEnumerator Nothing()
    {
        yield break;
    }

    /// <summary>Converts to boosters that go off one after another.</summary>
    private IEnumerator SetTypeByColorSequenced(Item donor)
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
            var variant = PowerUpTrial.Enabled;
            var targets = Candidates(donor, unshielded: variant);
            UseUp(donor);
            yield return IterateItems(targets, item =>
            {
                if (!run.Alive || item.square.Live() is not { } cell || item.destroying) return;
                if (variant && MechanicInteractions.IsShielded(cell, GetMechanicPowerUpHit())) return;
                CreateLightning(item);
                if (!variant && TryHitTop(cell)) return;
                item.NextType = Oriented(kind);
                item.ChangeType(booster =>
                {
                    if (!run.Reserve(booster)) Log.Warning("T026: converted booster was not reserved; review this attempt.");
                }, destroyBlock: !variant);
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
        var targets = Candidates(donor, unshielded: true);
        var converted = new List<(Item Item, int Generation)>();
        UseUp(donor);
        yield return IterateItems(targets, item =>
        {
            if (item.square.Live() is not { } cell || item.destroying) return;
            if (MechanicInteractions.IsShielded(cell, GetMechanicPowerUpHit())) return;
            CreateLightning(item);
            item.NextType = ItemsTypes.MARMALADE;
            item.ChangeType(fresh =>
            {
                if (!context() || !StandsOn(fresh, board)) return;
                fresh!.RainbowBearGroup = volley;
                converted.Add((fresh!, fresh!.Juice24Generation));
            }, destroyBlock: false);
        }, mayContinue: context);

        if (!context()) yield break;
        if (DestructionJuice.Enabled) DestructionJuice.Impact(square, true, JuiceImpactKind.Rainbow, 1);
        foreach (var (item, generation) in converted)
        {
            if (!context()) yield break;
            if (!StandsOn(item, board) || item.Juice24Generation != generation || item.destroying) continue;
            item.DestroyItem(showScore: true, particles: true, explodedItem: this);
        }
        Finish();
    }

    /// <summary>Converts to bears that join the clearing of their colour.</summary>
    private IEnumerator SetTypeByColorStandard(Item donor)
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

    private Item[] Candidates(Item donor, bool unshielded) =>
    [
        .. Manager.field!.GetItemsByColor(donor.color).Where(item =>
            item != this && item != donor && item.currentType == ItemsTypes.NONE && !item.destroying && item.square.Exists()
            && !(unshielded && MechanicInteractions.IsShielded(item.square, GetMechanicPowerUpHit()))),
    ];

    /// <summary>The partner gives its kind away and leaves the board.</summary>
    private void UseUp(Item donor)
    {
        CashChallengeCounting.ActivatedRainbow78(this);
        donor.destroying = true;
        donor.NextType = ItemsTypes.NONE;
        Goals.CheckItems(this, donor);
        donor.DestroyBehaviour();
        if (!DestructionJuice.Enabled) HapticsGameplayMe.Pulse(HapticIdMe.Combo);
    }

    private bool TryHitTop(Square cell)
    {
        var hit = GetMechanicPowerUpHit();
        return MechanicInteractions.TryHitTop(cell, ref hit);
    }

    /// <summary>Converted stripes lie either way.</summary>
    private static ItemsTypes Oriented(ItemsTypes kind) => kind.IsStriped() ? Kinds.AnyStripes() : kind;

    private static bool StandsOn(Item? item, FieldBoard? board) =>
        item.Exists() && item.Object.ActiveInHierarchy && item.square.Live() is { } cell && cell.field == board && cell.Item == item;
}
