namespace Tarnvik.Game.Tests.RandomPlay;

/// <summary>
/// Reports buttons that spend coins or gems without having <see cref="Button.HasCost"/> set. HasCost prevents a double click from buying something by accident.
/// </summary>
internal static class SpendingButtonCheck
{
    public static void ReportSpendingButtonsWithoutHasCost(World world, Action<string> reportError) => world.RunAsCurrentWorld(() =>
    {
        Button? clicked = null;
        var clickFrame = 0L;
        Button.AnyClicked.Add(button => (clicked, clickFrame) = (button, world.Clock.FrameNumber));
        foreach (var currency in (CurrencyBalance[])[Common.Wallet.Coins, Common.Wallet.Gems])
        {
            var amountBefore = currency.Amount;
            currency.Changed.Add(() =>
            {
                var isSpent = currency.Amount < amountBefore && clickFrame == world.Clock.FrameNumber;
                amountBefore = currency.Amount;
                if (isSpent && clicked is { HasCost: false }) reportError($"{clicked} takes money, but isn't marked as a purchase");
            });
        }
    });
}
