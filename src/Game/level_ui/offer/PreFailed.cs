using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Controls the window that offers to continue a lost level: with more moves or time, or with more turns before a bomb explodes.</summary>
public sealed partial class PreFailed : Component
{
    private const float BannerDelaySeconds = 0.2f;
    private const int ExtraBombTurns = 5;

    /// <summary>Incremented to cancel delayed calls, for example when the player has rejected the offer.</summary>
    private uint actionRevision77;

    private bool continuePending77;

    /// <summary>The pictures of the two offers: more moves or time (index 0), and more turns before a bomb explodes (index 1).</summary>
    public required SceneObject[] objects { get; init; }

    /// <summary>The icon for the offer of extra moves or extra time.</summary>
    public required Image OfferImage { get; init; }

    /// <summary>Says why the level is lost, for example because there are no moves left.</summary>
    public required Label Title { get; init; }

    public required Label OfferLabel { get; init; }
    public required Label PriceLabel { get; init; }

    public required ContinueWithBoosterButton BoosterButton { get; init; }

    /// <summary>
    /// Raised when the player has bought extra moves or extra time, so that the mascot cheers. The value is the number of the current attempt at the level.
    /// </summary>
    public Signal<uint> PaidContinueSucceeded { get; } = new();

    public bool IsContinuePending80 => continuePending77 || PaymentAnimation.IsRunning;

    private Window OfferWindow => (Window)Object;
    private static Prices Prices => Prices.Current;

    // ---- the two offers: more moves or time, or more turns before a bomb explodes

    public void SetFailed()
    {
        var isTimed = LevelManager.THIS.NullIfDestroyed()?.levelData is { limitType: LIMIT.TIME };
        var more = isTimed ? $"{Prices.ExtraFailedSecs} ثانیهٔ دیگر بگیر" : $"{Prices.ExtraFailedMoves} حرکت دیگر بگیر";
        OfferImage.Sprite = World.Current.Assets.GetSprite(isTimed ? "booster_extra_time" : "booster_extra_moves");
        Title.Text = isTimed ? "زمان تمام شد!" : "حرکتها تمام شد!";
        OfferLabel.Text = $"{more} و ادامه بده";
        BoosterButton.SetBooster(isTimed ? BoostType.ExtraTime : BoostType.ExtraMoves);
        ShowOffer(0);
    }

    public void SetBombFailed()
    {
        Title.Text = "بمب به صفر رسید!";
        OfferLabel.Text = $"به بمبها {ExtraBombTurns} حرکت دیگر وقت بده";
        BoosterButton.SetBooster(null);
        ShowOffer(1);
    }

    /// <summary>True if the window opened because the player ran out of moves or time. False if it opened because a bomb's countdown reached zero.</summary>
    public bool IsFail() => objects[0].Active;

    private void ShowOffer(int offerIndex)
    {
        PaymentAnimation.EndFeedbackHold85();
        ResetAction77();
        for (var i = 0; i < objects.Length; i++) objects[i].Active = i == offerIndex;
        PriceLabel.Text = $"{Prices.FailedCost}";
    }

    // ---- the buttons

    /// <summary>Continues the lost level. The player pays with one of their boosters instead of coins.</summary>
    public void Continue()
    {
        if (BoosterButton.Booster != null) StartContinue77(null);
    }

    public void ContinuePaid77()
    {
        if (IsContinuePending80 || LevelAttempt.Current is not { CanPayToContinue: true }) return;
        if (Wallet.Coins.Amount < Prices.FailedCost) GUIUtils.OpenCoinShop();
        else StartContinue77(Prices.FailedCost);
    }

    /// <summary>Called when the player rejects the offer to continue. Bombs whose countdown has reached zero explode first, then the level is lost.</summary>
    public void Close()
    {
        if (IsContinuePending80 || LevelAttempt.Current is not { CanPayToContinue: true } attempt) return;
        ResetAction77();
        BrenmarLevelTelemetry.Finish("loss", "give_up", attempt.Data.limit);
        var bombs = attempt.TimeBombsOnBoard.FindAll(static bomb => bomb.timer <= 0);
        if (bombs.Count == 0)
        {
            // Keep this window visible until the next one opens, so that the dark background doesn't disappear in between.
            OfferWindow.IsInteractable = false;
            RunAfterBannerDelay(attempt, () =>
            {
                OfferWindow.Active = false;
                End();
            });
            return;
        }
        OfferWindow.Close();
        RunAfterBannerDelay(attempt, () =>
        {
            var last = World.Current.EffectsRandom.NextInRange(0, bombs.Count);
            for (var i = 0; i < bombs.Count; i++) bombs[i].ExlodeAnimation(i > 0, i == last ? End : null);
        });

        void End()
        {
            if (attempt.CanPayToContinue) attempt.Manager.GameStatus = GameState.GameOver;
        }
    }

    /// <summary>Runs an action after a short delay. Does nothing if the player has continued or left the level by then.</summary>
    private void RunAfterBannerDelay(LevelAttempt attempt, Action action)
    {
        var revision = actionRevision77;
        attempt.Manager.delayedCall(BannerDelaySeconds, () =>
        {
            if (this.Exists() && actionRevision77 == revision && attempt.CanPayToContinue) action();
        });
    }

    private void ResetAction77()
    {
        actionRevision77++;
        continuePending77 = false;
        OfferWindow.IsInteractable = true;
    }

    protected override void OnEnabled() => Boosters.Changed.Add(RefreshBoosterButton);

    protected override void OnDisabled()
    {
        Boosters.Changed.Remove(RefreshBoosterButton);
        if (continuePending77) ResetAction77();
    }

    /// <summary>Updates the booster button when the number of the player's boosters has changed, for example after a purchase in the shop.</summary>
    private void RefreshBoosterButton()
    {
        // After the player has continued the level with coins or a booster, don't change the button while the window closes.
        if (LevelAttempt.Current is { CanPayToContinue: true }) BoosterButton.Refresh();
    }

    /// <summary>True while the board is blocked because an animation shows how many coins the player has paid to continue.</summary>
    public static bool IsPaidFeedbackBlocking85(LevelManager manager) => PaymentAnimation.IsPausingLevel(manager);
}
