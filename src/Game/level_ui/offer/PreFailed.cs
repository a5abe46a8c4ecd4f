using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// The offer to go on when the moves or the time have run out, or a time bomb has. A paid continue gives its moves and
/// takes its coins together or not at all; what follows is only shown, and may fail without harm.
/// </summary>
public sealed partial class PreFailed : Component
{
    private const float BannerDelaySeconds = 0.2f;
    private const int ExtraBombTurns = 5;

    /// <summary>Raised by every beginning and end of an action: what was put off before it is void.</summary>
    private uint actionRevision77;

    private bool continuePending77;

    /// <summary>The offer of moves or seconds, and that of turns for the bombs.</summary>
    public required SceneObject[] objects { get; init; }

    /// <summary>The picture of what is offered.</summary>
    public required Image OfferImage { get; init; }

    /// <summary>Says what has happened and what is offered.</summary>
    public required Label Title { get; init; }

    public required Label OfferLabel { get; init; }
    public required Label PriceLabel { get; init; }

    public required UseBoosterButton BoosterButton { get; init; }

    /// <summary>Moves or seconds were bought for the attempt with this number. Turns for a bomb are no reason to cheer.</summary>
    public Signal<uint> PaidContinueSucceeded { get; } = new();

    public bool IsContinuePending80 => continuePending77 || PaymentAnimation.IsRunning;

    private Window OfferWindow => (Window)Object;
    private static Prices Prices => Prices.Current;

    // ---- the two offers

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

    /// <summary>Moves or seconds are offered, not turns for the bombs.</summary>
    public bool IsFail() => objects[0].Active;

    private void ShowOffer(int offerIndex)
    {
        PaymentAnimation.EndFeedbackHold85();
        ResetAction77();
        for (var i = 0; i < objects.Length; i++) objects[i].Active = i == offerIndex;
        PriceLabel.Text = $"{Prices.FailedCost}";
    }

    // ---- the buttons

    /// <summary>Goes on without coins, for a booster that the player has.</summary>
    public void Continue()
    {
        if (BoosterButton.Booster != null) StartContinue77(null);
    }

    public void ContinuePaid77()
    {
        if (IsContinuePending80 || LevelAttempt.Current is not { IsLost: true }) return;
        if (Wallet.Coins.Amount < Prices.FailedCost) GUIUtils.OpenCoinShop();
        else StartContinue77(Prices.FailedCost);
    }

    /// <summary>Gives up. Bombs that have run out go off first.</summary>
    public void Close()
    {
        if (IsContinuePending80 || LevelAttempt.Current is not { IsLost: true } attempt) return;
        ResetAction77();
        BrenmarLevelTelemetry.Finish("loss", "give_up", attempt.Data.limit);
        var bombs = attempt.TimeBombs.FindAll(static bomb => bomb.timer <= 0);
        if (bombs.Count == 0)
        {
            // The window of the loss takes its place on the dark page.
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
            if (attempt.IsLost) attempt.Manager.GameStatus = GameState.GameOver;
        }
    }

    /// <summary>Acts when the panel has had time to leave, unless the level has moved on meanwhile.</summary>
    private void RunAfterBannerDelay(LevelAttempt attempt, Action action)
    {
        var revision = actionRevision77;
        attempt.Manager.delayedCall(BannerDelaySeconds, () =>
        {
            if (this.Exists() && actionRevision77 == revision && attempt.IsLost) action();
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

    /// <summary>The shop lies in front of the offer. Once the level goes on, the button leaves with the window as it is.</summary>
    private void RefreshBoosterButton()
    {
        if (LevelAttempt.Current is { IsLost: true }) BoosterButton.Refresh();
    }

    /// <summary>The panel still shows what the last continue has cost: the board waits.</summary>
    public static bool IsPaidFeedbackBlocking85(LevelManager manager) => PaymentAnimation.IsBlockingLevel(manager);
}
