/*
 * Reports each fall in coins or gems that comes in the same frame as the last button click, when
 * that button doesn't say that it takes money.
 */
namespace Tarnvik.Game.Tests.Wild;

/// <summary>Whichever button spends something must say so, or a double click could buy by it.</summary>
internal static class SpendingCheck
{
    public static void ReportUnmarkedSpending(World world, Action<string> missing) => world.Do(() =>
    {
        Button? clicked = null;
        var frame = 0L;
        Button.AnyClicked.Add(button => (clicked, frame) = (button, world.Clock.FrameNumber));
        foreach (var purse in (Purse[])[Common.Wallet.Coins, Common.Wallet.Gems])
        {
            var before = purse.Amount;
            purse.Changed.Add(() =>
            {
                var isSpent = purse.Amount < before && frame == world.Clock.FrameNumber;
                // Renewed on rises too, so that 100, 150, 120 counts as spending although 120 is
                // above the first amount.
                before = purse.Amount;
                if (isSpent && clicked is { TakesMoney: false }) missing($"{clicked} takes money and doesn't say so");
            });
        }
    });
}
