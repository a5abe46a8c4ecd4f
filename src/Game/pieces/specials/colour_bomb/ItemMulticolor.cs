using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>The colour bomb, a special piece that destroys all pieces of one colour. Swapping two colour bombs clears the whole board.</summary>
public sealed partial class ItemMulticolor : Item, IItemInterface
{
    private const float doubleComboChargeSeconds = 0.24f;

    /// <summary>The time between the explosions of pieces that the colour bomb has turned into special pieces. In seconds.</summary>
    private const float convertedBoosterInterval = 0.1f;

    /// <summary>The other colour bomb, if two of them were swapped with each other.</summary>
    private ItemMulticolor? juice24Partner;

    /// <summary>
    /// True if one of the two swapped pieces was on jelly. The cells that the colour bomb hits then get jelly, unless an obstacle such as a cage prevents this.
    /// </summary>
    private bool jellySpread;

    /// <summary>True once the colour bomb's effect has started. Further hits are then ignored, because each colour bomb takes effect only once.</summary>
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

    // ---- swapped with another piece

    public override void Check(Item piece, Item? swapPartner)
    {
        if (!swapPartner.Exists()) return;
        jellySpread |= piece.IsOnJelly || swapPartner.IsOnJelly;
        if (!swapPartner.Combinable && swapPartner is not ItemMulticolor) return;

        // Activate the bomb only for kinds of pieces that it affects. Otherwise, the board would wait for its effect for ever.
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
                // Run this on the level manager, because the bomb may be removed before the effect ends.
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

    // ---- when another effect destroys the colour bomb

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
        // Destroy all pieces of one colour. If another piece hit this bomb, use the colour of that piece. Otherwise, use the most common colour.
        // Each colour bomb has a unique colour number, so if another colour bomb hit this one, no other pieces are destroyed.
        DestroyColor(DestroyerColor ?? PowerUpTrial.MostCommonColor(Manager.field));
    }

    // ---- destroying all pieces of a colour

    public void DestroyColor(int color)
    {
        CashChallengeCounting.ActivatedRainbow78(this);
        LevelGoalAndJellyUpdater.CheckItems(this);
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

    private void Finish()
    {
        Manager.FindMatches();
        SmoothDestroy();
    }
}
