using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// Animates the payment for continuing a level. The player's coins count down in front of the board. Meanwhile, moves are blocked and the level's timer stops.
/// </summary>
public sealed class PaymentAnimation(LevelAttempt attempt, BalanceCounter coinCounter, int coinsBefore, int coinsAfter) : Component, IUpdate
{
    private const float DurationSeconds = 2, CountSeconds = 0.32f, FadeSeconds = 0.25f;

    /// <summary>If the payment animation doesn't end on time, the level waits at most this much longer before it continues.</summary>
    private const float MaxAdditionalPauseSeconds = 0.15f;

    private static readonly PerWorldValue<PaymentAnimation?> currentAnimation = new();

    private readonly double startTime = World.Current.Clock.RealTime;

    private float ElapsedSeconds => (float)(World.Current.Clock.RealTime - startTime);

    public static bool IsRunning => currentAnimation.Value.Exists();

    public static bool IsPausingLevel(LevelManager? manager) => currentAnimation.Value.NullIfDestroyed()?.ShouldPauseLevel(manager) == true;

    public static void ShowWalletSpend83(LevelAttempt attempt, int coinsBefore, int coinsAfter)
    {
        EndFeedbackHold85();
        if (!attempt.IsPlaying) return;
        // Place the coins where they cover neither the moves, nor the goals, nor the top row of a tall board.
        var coinCounter = new BalanceCounter("PaidWallet83", "coin") { Anchor = Anchor.Top, Offset = (0, 152) };
        var confirmation = new PaymentAnimation(attempt, coinCounter, coinsBefore, coinsAfter);
        currentAnimation.Value = confirmation;
        confirmation.Update();
        World.Current.Scenes.Add(new Canvas("PaidConfirmation", Layers.Windows, 1)
        {
            Children = [new FullScreenCover("hold", Color.Transparent), coinCounter],
            Components = [confirmation],
        });
    }

    public static void EndFeedbackHold85()
    {
        if (currentAnimation.Value.NullIfDestroyed() is { } confirmation) confirmation.Object.Destroy();
        currentAnimation.Value = null;
    }

    private bool ShouldPauseLevel(LevelManager? manager) =>
        attempt.IsPlaying && attempt.Manager == manager && ElapsedSeconds < DurationSeconds + MaxAdditionalPauseSeconds;

    public void Update()
    {
        if (!attempt.IsPlaying || ElapsedSeconds >= DurationSeconds)
        {
            EndFeedbackHold85();
            return;
        }
        var progress = Math.Clamp(ElapsedSeconds / CountSeconds, 0, 1);
        var coins = Wallet.Coins.Amount;
        // If the number of coins changes again during the animation, for example after a purchase, show the new number at once.
        var shownCoins = coins == coinsAfter ? (int)MathF.Round(float.Lerp(coinsBefore, coinsAfter, 1 - (1 - progress) * (1 - progress))) : coins;
        coinCounter.NumberText = NumberAndTimeFormat.FormatThousands(shownCoins);
        coinCounter.Scale = new Vector2(1 + 0.1f * MathF.Sin(MathF.PI * progress));
        coinCounter.Alpha = 1 - Math.Clamp((ElapsedSeconds - DurationSeconds + FadeSeconds) / FadeSeconds, 0, 1);
    }
}
