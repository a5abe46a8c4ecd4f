using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>
/// The colour bomb. Alone it clears a colour; with a partner it acts by the partner's kind: a plain piece's colour is
/// cleared, a second colour bomb sweeps the board, and the partner's colour turns into bears, striped pieces or wrapped bombs.
/// </summary>
public sealed partial class ItemMulticolor : Item, IItemInterface
{
    private const float doubleComboChargeSeconds = 0.24f;

    /// <summary>Seconds between two converted boosters that go off.</summary>
    private const float convertedBoosterInterval = 0.1f;

    /// <summary>The other colour bomb of a pair.</summary>
    private ItemMulticolor? juice24Partner;

    /// <summary>The pair came from jelly: every cell fired at becomes jelly.</summary>
    private bool jellySpread;

    /// <summary>It has acted: a colour bomb acts once.</summary>
    private bool activated;

    private readonly ReusableCoroutine clearBoardCoroutine;

    public ItemMulticolor() => clearBoardCoroutine = new ReusableCoroutine(this, DestroyDoubleMulticolor);

    private static LevelManager Manager => LevelManager.THIS;

    public override void InitItem()
    {
        base.InitItem();
        jellySpread = activated = false;
        juice24Partner = null;
    }

    // ---- swapped

    public override void Check(Item piece, Item? swapPartner)
    {
        if (!swapPartner.Exists()) return;
        jellySpread |= piece.IsOnJelly || swapPartner.IsOnJelly;
        if (!swapPartner.Combinable && swapPartner is not ItemMulticolor) return;

        // A partner without an effect must leave the bomb as it is: marked as being destroyed, it would hold the board for ever.
        switch (swapPartner.currentType)
        {
            case ItemsTypes.NONE:
                Activate();
                DestroyColor(swapPartner.color);
                swapPartner.DestroyItem();
                break;

            case ItemsTypes.MULTICOLOR:
                Activate();
                juice24Partner = (ItemMulticolor)swapPartner;
                clearBoardCoroutine.StartRun();
                break;

            case ItemsTypes.MARMALADE or ItemsTypes.PACKAGE or ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED:
                Activate();
                Manager.RunCoroutine(SetTypeByColor(swapPartner));
                break;
        }
    }

    private void Activate()
    {
        CashChallengeCounting.Rainbow(this);
        destroying = true;
        activated = true;
    }

    // ---- destroyed by something else

    public void Destroy(Item? piece, Item? swapPartner)
    {
        if (swapPartner.Exists())
        {
            piece?.SmoothDestroy();
            return;
        }
        if (activated || square.NullIfDestroyed() is not { } cell) return;
        var isCaged = cell.type == SquareTypes.WireBlock;
        if (isCaged) cell.DestroyBlock(mechanicHit: GetMechanicPowerUpHit());

        if (!PowerUpTrial.Enabled)
        {
            DestroyByStandardRules();
            return;
        }
        if (isCaged)
        {
            StopDestroy();
            return;
        }
        activated = true;
        // A cause without a colour leaves nothing to clear.
        DestroyColor(DestroyerColor ?? PowerUpTrial.MostCommonColor(Manager.field));
    }

    // ---- clearing a colour

    public void DestroyColor(int color)
    {
        CashChallengeCounting.ActivatedRainbow78(this);
        GoalAndJellyEffects.CheckItems(this);
        var impact = DestructionJuice.Impact(square, false, JuiceImpactKind.Rainbow, 1);
        if (SoundBase.Instance.NullIfDestroyed() is { } sounds && !DestructionJuice.PlaySound(Manager.field, sounds.colorBombExpl, impact))
        {
            sounds.PlayOneShot(sounds.colorBombExpl);
        }

        var targets = Manager.field!.GetItemsByColor(color).Where(item => item != this).ToArray();
        RunCoroutine(IterateItems(targets, item =>
        {
            CreateLightning(item);
            item.DestroyItem(showScore: true, destroyer: this, showReplacementEffect: true);
        }, Finish));
    }

    /// <summary>Its work is done: the board looks for matches and the bomb fades away.</summary>
    private void Finish()
    {
        Manager.FindMatches();
        SmoothDestroy();
    }
}
