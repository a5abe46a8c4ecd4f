using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Going on with the level, for coins or for a booster.</summary>
public sealed partial class PreFailed
{
    private const float PressSeconds = 0.12f;

    /// <param name="cost">In coins; null for one booster.</param>
    private void StartContinue77(int? cost)
    {
        if (!IsActive || IsContinuePending80 || LevelAttempt.Current is not { IsLost: true } attempt) return;
        if (cost is { } price && Wallet.Coins.Amount < price) return;
        continuePending77 = true;
        Panel.Interactable = false;
        var revision = ++actionRevision77;
        void Go()
        {
            if (actionRevision77 == revision) ContinueNow(attempt, cost);
        }
        // Who pays sees the button go down first.
        if (cost != null) World.Current.Tweens.After(PressSeconds, Go, this).InRealTime();
        else AfterBanner(attempt, Go);
    }

    private void ContinueNow(LevelAttempt attempt, int? cost)
    {
        if (!attempt.IsLost)
        {
            ResetAction77();
            return;
        }
        var before = attempt.Data.limit;
        var coins = Wallet.Coins.Amount;
        var moves = IsFail();
        var done = TryContinue(attempt, cost, moves);
        ResetAction77();
        if (done) Present(attempt, cost, Math.Max(0, attempt.Data.limit - Math.Max(0, before)), coins);
        else if (attempt.IsLost) Panel.Active = true;
    }

    /// <summary>Moves and coins change hands together, or everything is as it was.</summary>
    private bool TryContinue(LevelAttempt attempt, int? cost, bool moves)
    {
        var limit = attempt.Data.limit;
        var state = attempt.Manager.GameStatus;
        var bombs = attempt.TimeBombs.ConvertAll(static bomb => (Bomb: bomb, Turns: bomb.timer));
        var token = "";
        try
        {
            if (cost is { } price && !ContinueJournal.BeginPaidContinue77(price, out token))
                throw new InvalidOperationException("Paid continue could not reserve its balance.");
            if (moves) ContinueFailed(attempt);
            ContinueBomb(attempt);
            attempt.Manager.GameStatus = GameState.Playing;
            if (cost != null) ContinueJournal.CommitPaidContinue77(token);
            else if (Own.Booster is { } booster) Boosters.SpendBoost(booster.Kind);
            return true;
        }
        catch (Exception error)
        {
            Log.Error(error);
        }
        Guard.Run(() => ContinueJournal.RefundPaidContinue77(token));
        if (!attempt.IsCurrent) return false;
        attempt.Manager.SetRemaining(limit);
        foreach (var (bomb, turns) in bombs)
        {
            if (bomb.Exists() && bomb.square?.Item == bomb) bomb.SetTurns(turns);
        }
        if (attempt.IsPlaying) attempt.Manager.GameStatus = state;
        return false;
    }

    /// <summary>Whatever fails here, the player has what was paid for.</summary>
    private void Present(LevelAttempt attempt, int? cost, int granted, int coinsBefore)
    {
        if (cost is { } price)
        {
            Guard.Run(() => BrenmarLevelTelemetry.PaidContinue(price));
            Guard.Run(() => InitScript.Instance.Live()?.PaidContinuePresentation77(price));
            Guard.Run(() => PaidConfirmation.ShowWalletSpend83(attempt, coinsBefore, Wallet.Coins.Amount));
            if (granted > 0) PaidContinueSucceeded.Raise(attempt.Number);
        }
        Guard.Run(() => BrenmarLevelTelemetry.ContinueGranted(granted));
        Panel.Close();
    }

    /// <summary>Gives moves or seconds. They are recorded later, when nothing can take them back.</summary>
    private static void ContinueFailed(LevelAttempt attempt)
    {
        var extra = attempt.Data.limitType == LIMIT.MOVES ? Prices.ExtraFailedMoves : Prices.ExtraFailedSecs;
        attempt.Manager.SetRemaining(Math.Max(attempt.Data.limit, 0) + extra);
    }

    private static void ContinueBomb(LevelAttempt attempt)
    {
        foreach (var bomb in attempt.TimeBombs) bomb.SetTurns(bomb.timer + BombTurns);
    }
}
