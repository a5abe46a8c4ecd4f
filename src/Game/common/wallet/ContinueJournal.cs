namespace Tarnvik.Common;

/// <summary>The note that a continue is being paid. While one is stored, the payment is neither done nor undone.</summary>
public sealed record ContinueReceipt77(string token, int before, int after, int cost);

/// <summary>
/// Pays a continue exactly once. The receipt is on disk before the coins go, and leaves it when the moves are given:
/// whatever ends in between is undone, at once or at the next start of the game.
/// </summary>
public static class ContinueJournal
{
    public const string ContinueReceiptKey77 = "Brenmar.PaidContinue.Pending77";

    private static Store Store => World.Current.Store;

    /// <summary>Takes the price and hands out the token of the payment; false when it can't be paid now.</summary>
    public static bool BeginPaidContinue77(int cost, out string token)
    {
        token = "";
        var before = Wallet.Coins.Amount;
        if (cost < 0 || before < cost || Store.Has(ContinueReceiptKey77)) return false;
        // Handed out first: whoever called can undo a payment that fails half-way.
        token = Guid.NewGuid().ToString("N");
        var receipt = new ContinueReceipt77(token, before, before - cost, cost);
        Store.Set(ContinueReceiptKey77, Json.Write(receipt, CommonJsonContext.Default.ContinueReceipt77));
        Store.Save();
        Wallet.Coins.Amount = receipt.after;
        return true;
    }

    /// <summary>What was paid for is given.</summary>
    public static void CommitPaidContinue77(string token)
    {
        var receipt = FindReceipt(token) ?? throw new InvalidOperationException("Paid continue receipt no longer belongs to this request.");
        try
        {
            Store.Delete(ContinueReceiptKey77);
            Store.Save();
        }
        catch
        {
            Store.Set(ContinueReceiptKey77, Json.Write(receipt, CommonJsonContext.Default.ContinueReceipt77));
            throw;
        }
    }

    /// <summary>Nothing was given: the coins come back. Harmless for a payment that never began.</summary>
    public static void RefundPaidContinue77(string token)
    {
        if (FindReceipt(token) is not { } receipt) return;
        using (Store.Batch())
        {
            Store.Delete(ContinueReceiptKey77);
            var coins = Wallet.Coins.Amount;
            if (coins == receipt.after) Wallet.Coins.Amount = receipt.before;
            else if (coins != receipt.before) Wallet.Coins.Add(receipt.cost);
            Store.Save();
        }
    }

    /// <exception cref="FormatException">What is stored is no receipt.</exception>
    public static ContinueReceipt77? ReadContinueReceipt77()
    {
        if (!Store.Has(ContinueReceiptKey77)) return null;
        var receipt = Json.Read(Store.Text(ContinueReceiptKey77), CommonJsonContext.Default.ContinueReceipt77);
        return receipt is { token.Length: > 0, cost: >= 0, after: >= 0 } && receipt.after == receipt.before - receipt.cost
            ? receipt
            : throw new FormatException("Invalid paid continue receipt; wallet left unchanged.");
    }

    /// <summary>Undoes a payment that the end of the program has cut. Runs before anything else touches the coins.</summary>
    public static void RecoverPaidContinue77()
    {
        try
        {
            if (ReadContinueReceipt77() is not { } receipt) return;
            var refund = new BalanceLine(Wallet.Coins.Key, before: receipt.after, after: receipt.before);
            if (Payment.FindConflict(refund) != null)
            {
                Log.Error("Vudiv77 paid continue recovery requires review: balance changed; receipt retained.");
                return;
            }
            Payment.Settle(static () => Store.Delete(ContinueReceiptKey77), refund);
            Log.Info("Vudiv77 recovered interrupted paid continue.");
        }
        catch (Exception error)
        {
            Log.Error(error);
        }
    }

    private static ContinueReceipt77? FindReceipt(string token) =>
        token.Length > 0 && ReadContinueReceipt77() is { } receipt && receipt.token == token ? receipt : null;
}
