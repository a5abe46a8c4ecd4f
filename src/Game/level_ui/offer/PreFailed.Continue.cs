using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Takes the player's payment, which is either coins or a booster, and continues the lost level.</summary>
public sealed partial class PreFailed
{
    private const float ButtonPressSeconds = 0.12f;

    /// <param name="cost">The price in coins. Null if the player pays with a booster.</param>
    private void StartContinue77(int? cost)
    {
        if (!IsActive || IsContinuePending80 || LevelAttempt.Current is not { CanPayToContinue: true } attempt) return;
        if (cost is { } price && Wallet.Coins.Amount < price) return;
        continuePending77 = true;
        OfferWindow.IsInteractable = false;
        var revision = ++actionRevision77;
        void Go()
        {
            if (actionRevision77 == revision) ContinueLevel(attempt, cost);
        }
        // Wait a moment, so that the player sees that the button was pressed.
        if (cost != null) World.Current.Tweens.CallAfter(ButtonPressSeconds, Go, this).UseRealTime();
        else RunAfterBannerDelay(attempt, Go);
    }

    private void ContinueLevel(LevelAttempt attempt, int? cost)
    {
        if (!attempt.CanPayToContinue)
        {
            ResetAction77();
            return;
        }
        var before = attempt.Data.limit;
        var coins = Wallet.Coins.Amount;
        var isForMoves = IsFail();
        var done = TryContinue(attempt, cost, isForMoves);
        ResetAction77();
        if (done) FinishContinue(attempt, cost, Math.Max(0, attempt.Data.limit - Math.Max(0, before)), coins);
        else if (attempt.CanPayToContinue) OfferWindow.Active = true;
    }

    /// <summary>Takes the payment and continues the level. If either fails, undoes both and returns false.</summary>
    private bool TryContinue(LevelAttempt attempt, int? cost, bool isForMoves)
    {
        var limit = attempt.Data.limit;
        var state = attempt.Manager.GameStatus;
        var bombs = attempt.TimeBombsOnBoard.ConvertAll(static bomb => (Bomb: bomb, Turns: bomb.timer));
        var token = "";
        try
        {
            if (cost is { } price && !LevelContinuePayment.BeginPaidContinue77(price, out token))
                throw new InvalidOperationException("Paid continue could not reserve its balance.");
            if (isForMoves) ContinueFailed(attempt);
            ContinueBomb(attempt);
            attempt.Manager.GameStatus = GameState.Playing;
            if (cost != null) LevelContinuePayment.CommitPaidContinue77(token);
            else if (BoosterButton.Booster is { } booster) Boosters.SpendBoost(booster.Kind);
            return true;
        }
        catch (Exception error)
        {
            Log.Error(error);
        }
        SafeCall.Run(() => LevelContinuePayment.RefundPayment(token));
        if (!attempt.IsStillCurrent) return false;
        attempt.Manager.SetMovesOrSecondsLeft(limit);
        foreach (var (bomb, turns) in bombs)
        {
            if (bomb.Exists() && bomb.square?.Item == bomb) bomb.SetTurnsLeft(turns);
        }
        if (attempt.IsPlaying) attempt.Manager.GameStatus = state;
        return false;
    }

    /// <summary>Records a successful payment and shows it to the player. Errors are only logged, because the level has already continued.</summary>
    private void FinishContinue(LevelAttempt attempt, int? cost, int grantedUnits, int coinsBefore)
    {
        if (cost is { } price)
        {
            SafeCall.Run(() => BrenmarLevelTelemetry.PaidContinue(price));
            SafeCall.Run(() => InitScript.Instance.NullIfDestroyed()?.PaidContinuePresentation77(price));
            SafeCall.Run(() => PaymentAnimation.ShowWalletSpend83(attempt, coinsBefore, Wallet.Coins.Amount));
            if (grantedUnits > 0) PaidContinueSucceeded.Raise(attempt.AttemptNumber);
        }
        SafeCall.Run(() => BrenmarLevelTelemetry.ContinueGranted(grantedUnits));
        OfferWindow.Close();
    }

    /// <summary>Gives the player the offered moves or seconds. The statistics don't count them yet, because the payment can still fail.</summary>
    private static void ContinueFailed(LevelAttempt attempt)
    {
        var extra = attempt.Data.limitType == LIMIT.MOVES ? Prices.ExtraFailedMoves : Prices.ExtraFailedSecs;
        attempt.Manager.SetMovesOrSecondsLeft(Math.Max(attempt.Data.limit, 0) + extra);
    }

    private static void ContinueBomb(LevelAttempt attempt)
    {
        foreach (var bomb in attempt.TimeBombsOnBoard) bomb.SetTurnsLeft(bomb.timer + ExtraBombTurns);
    }
}
