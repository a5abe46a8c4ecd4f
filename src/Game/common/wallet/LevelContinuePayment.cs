namespace Tarnvik.Common;

/// <summary>A payment for continuing a lost level. It is stored only until the payment is completed or refunded.</summary>
public sealed record ContinueReceipt77(string token, int before, int after, int cost);

/// <summary>
/// Charges coins for continuing a lost level. If the level can't be continued, the coins are refunded, at the latest when the game is next started.
/// </summary>
public static class LevelContinuePayment
{
    public const string ContinueReceiptKey77 = "Brenmar.PaidContinue.Pending77";

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>
    /// Takes the coins and creates a token for the payment. Returns false if the player has too few coins or an earlier payment is still in progress.
    /// </summary>
    public static bool BeginPaidContinue77(int cost, out string token)
    {
        token = "";
        var oldBalance = Wallet.Coins.Amount;
        if (cost < 0 || oldBalance < cost || Storage.HasKey(ContinueReceiptKey77)) return false;
        // Set the token before anything is saved, because the caller needs it to refund the payment if saving fails.
        token = Guid.NewGuid().ToString("N");
        var receipt = new ContinueReceipt77(token, oldBalance, oldBalance - cost, cost);
        Storage.Set(ContinueReceiptKey77, Json.Write(receipt, CommonJsonContext.Default.ContinueReceipt77));
        Storage.Save();
        Wallet.Coins.Amount = receipt.after;
        return true;
    }

    /// <summary>Completes the payment once the level has been continued.</summary>
    public static void CommitPaidContinue77(string token)
    {
        var receipt = FindReceipt(token) ?? throw new InvalidOperationException("Paid continue receipt no longer belongs to this request.");
        try
        {
            Storage.DeleteKey(ContinueReceiptKey77);
            Storage.Save();
        }
        catch
        {
            Storage.Set(ContinueReceiptKey77, Json.Write(receipt, CommonJsonContext.Default.ContinueReceipt77));
            throw;
        }
    }

    /// <summary>Gives the coins back to the player if the level couldn't be continued. Does nothing if no payment with this token is in progress.</summary>
    public static void RefundPayment(string token)
    {
        if (FindReceipt(token) is not { } receipt) return;
        using (Storage.BeginBatch())
        {
            Storage.DeleteKey(ContinueReceiptKey77);
            var coins = Wallet.Coins.Amount;
            if (coins == receipt.after) Wallet.Coins.Amount = receipt.before;
            else if (coins != receipt.before) Wallet.Coins.Add(receipt.cost);
            Storage.Save();
        }
    }

    /// <summary>Reads the receipt of the payment that is in progress. Returns null if no payment is in progress.</summary>
    /// <exception cref="FormatException">The stored receipt is invalid.</exception>
    public static ContinueReceipt77? ReadContinueReceipt77()
    {
        if (!Storage.HasKey(ContinueReceiptKey77)) return null;
        var receipt = Json.Read(Storage.GetText(ContinueReceiptKey77), CommonJsonContext.Default.ContinueReceipt77);
        return receipt is { token.Length: > 0, cost: >= 0, after: >= 0 } && receipt.after == receipt.before - receipt.cost
            ? receipt
            : throw new FormatException("Invalid paid continue receipt; wallet left unchanged.");
    }

    /// <summary>
    /// Refunds the coins if the app was closed while the player was paying to continue a lost level. Call this at startup, before other code changes the coins.
    /// </summary>
    public static void RecoverPaidContinue77()
    {
        try
        {
            if (ReadContinueReceipt77() is not { } receipt) return;
            var refund = new BalanceChange(Wallet.Coins.Key, before: receipt.after, after: receipt.before);
            if (ExactlyOncePayment.FindConflictingBalanceChange(refund) != null)
            {
                Log.Error("Vudiv77 paid continue recovery requires review: balance changed; receipt retained.");
                return;
            }
            ExactlyOncePayment.ApplyBalanceChanges(static () => Storage.DeleteKey(ContinueReceiptKey77), refund);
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
