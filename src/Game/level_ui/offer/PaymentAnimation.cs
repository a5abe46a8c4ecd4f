using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// Shows what a continue has cost: the coins count down on top of the board. Touches, the seconds of the level and the
/// mascot wait meanwhile.
/// </summary>
public sealed class PaymentAnimation(LevelAttempt attempt, CounterPill pill, int before, int after) : Component, IUpdate
{
    private const float DurationSeconds = 2, CountSeconds = 0.32f, FadeSeconds = 0.25f;

    /// <summary>The hold ends by itself, even if nobody ends it.</summary>
    private const float ExtraHoldSeconds = 0.15f;

    private static readonly WorldLocal<PaymentAnimation?> current = new();

    private readonly double startTime = World.Current.Clock.RealTime;

    private float ElapsedSeconds => (float)(World.Current.Clock.RealTime - startTime);

    public static bool IsRunning => current.Value.Exists();

    public static bool BlocksLevel(LevelManager? manager) => current.Value.Live()?.IsBlocking(manager) == true;

    public static void ShowWalletSpend83(LevelAttempt attempt, int before, int after)
    {
        EndFeedbackHold85();
        if (!attempt.IsPlaying) return;
        // On the lower edge of the level's panel, where it covers neither moves nor goals, nor the upper row of a high board.
        var pill = new CounterPill("PaidWallet83", "coin") { Anchor = Anchor.Top, Offset = (0, 152) };
        var confirmation = new PaymentAnimation(attempt, pill, before, after);
        current.Value = confirmation;
        confirmation.Update();
        World.Current.Scenes.Add(new Canvas("PaidConfirmation", Layers.Windows, 1)
        {
            Children = [new Cover("hold", Color.Clear), pill],
            Components = [confirmation],
        });
    }

    public static void EndFeedbackHold85()
    {
        if (current.Value.Live() is { } one) one.Object.Destroy();
        current.Value = null;
    }

    private bool IsBlocking(LevelManager? manager) => attempt.IsPlaying && attempt.Manager == manager && ElapsedSeconds < DurationSeconds + ExtraHoldSeconds;

    public void Update()
    {
        if (!attempt.IsPlaying || ElapsedSeconds >= DurationSeconds)
        {
            EndFeedbackHold85();
            return;
        }
        var share = Math.Clamp(ElapsedSeconds / CountSeconds, 0, 1);
        var coins = Wallet.Coins.Amount;
        // Whoever buys meanwhile sees the true amount at once.
        var shown = coins == after ? (int)MathF.Round(float.Lerp(before, after, 1 - (1 - share) * (1 - share))) : coins;
        pill.Text = NumberFormat.Grouped(shown);
        pill.Scale = new Vector2(1 + 0.1f * MathF.Sin(MathF.PI * share));
        pill.Alpha = 1 - Math.Clamp((ElapsedSeconds - DurationSeconds + FadeSeconds) / FadeSeconds, 0, 1);
    }
}
