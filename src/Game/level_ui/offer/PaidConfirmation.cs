using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>
/// Shows what a continue has cost: the coins count down on top of the board. Touches, the seconds of the level and the
/// mascot wait meanwhile.
/// </summary>
public sealed class PaidConfirmation(LevelAttempt attempt, CounterPill pill, int before, int after) : Component, IUpdate
{
    private const float Length = 2, CountSeconds = 0.32f, FadeSeconds = 0.25f;

    /// <summary>The hold ends by itself, even if nobody ends it.</summary>
    private const float Grace = 0.15f;

    private static readonly WorldLocal<PaidConfirmation?> running = new();

    private readonly double start = World.Current.Clock.RealTime;

    private float Elapsed => (float)(World.Current.Clock.RealTime - start);

    public static bool IsRunning => running.Value.Exists();

    public static bool Blocks(LevelManager? manager) => running.Value.Live()?.IsHolding(manager) == true;

    public static void ShowWalletSpend83(LevelAttempt attempt, int before, int after)
    {
        EndFeedbackHold85();
        if (!attempt.IsPlaying) return;
        // On the lower edge of the level's panel, where it covers neither moves nor goals, nor the upper row of a high board.
        var pill = new CounterPill("PaidWallet83", "coin") { Anchor = Anchor.Top, Offset = (0, 152) };
        var confirmation = new PaidConfirmation(attempt, pill, before, after);
        running.Value = confirmation;
        confirmation.Update();
        World.Current.Scenes.Add(new Canvas("PaidConfirmation", Layers.Windows, 1)
        {
            Children = [new Cover("hold", Color.Clear), pill],
            Components = [confirmation],
        });
    }

    public static void EndFeedbackHold85()
    {
        if (running.Value.Live() is { } one) one.Object.Destroy();
        running.Value = null;
    }

    private bool IsHolding(LevelManager? manager) => attempt.IsPlaying && attempt.Manager == manager && Elapsed < Length + Grace;

    public void Update()
    {
        if (!attempt.IsPlaying || Elapsed >= Length)
        {
            EndFeedbackHold85();
            return;
        }
        var share = Math.Clamp(Elapsed / CountSeconds, 0, 1);
        var coins = Wallet.Coins.Amount;
        // Whoever buys meanwhile sees the true amount at once.
        var shown = coins == after ? (int)MathF.Round(float.Lerp(before, after, 1 - (1 - share) * (1 - share))) : coins;
        pill.Text = Figures.Grouped(shown);
        pill.Scale = new Vector2(1 + 0.1f * MathF.Sin(MathF.PI * share));
        pill.Alpha = 1 - Math.Clamp((Elapsed - Length + FadeSeconds) / FadeSeconds, 0, 1);
    }
}
