namespace Tarnvik.Football;

public enum ChestSlotState { Empty, Locked, Counting, Open }

/// <summary>One of the four places in which won chests wait. Its countdown goes on while the game is closed.</summary>
public readonly record struct ChestSlot(int Number)
{
    private static Store Store => World.Current.Store;

    private string KindKey => $"football_sandoogh{Number}";
    private string UnlockTimeKey => $"football_sandoogh{Number}_end";

    public FootballChestKind? Kind => Array.Find(FootballChestKind.All, HoldsKind);

    public ChestSlotState State =>
        Kind == null ? ChestSlotState.Empty
        : DeviceClock.ReadStoredTime(UnlockTimeKey) == 0 ? ChestSlotState.Locked
        : SecondsLeft > 0 ? ChestSlotState.Counting
        : ChestSlotState.Open;

    public long SecondsLeft => sandoogh.SecondsUntil(UnlockTimeKey, (Kind?.UnlockHours ?? 0) * 3600L);

    /// <summary>Gems that open it now: fewer as the time runs down.</summary>
    public int OpenNowPrice => State == ChestSlotState.Locked ? Kind!.OpenNowPrice : (int)Math.Ceiling(SecondsLeft / 3600.0 * Kind!.OpenNowPrice / Kind.UnlockHours);

    public void SetChest(FootballChestKind? kind)
    {
        Store.Set(KindKey, kind?.Key ?? "");
        Store.Delete(UnlockTimeKey);
        Store.TrySave();
    }

    /// <summary>Starts the countdown, unless another one runs.</summary>
    public void StartClock_qev()
    {
        if (State != ChestSlotState.Locked || sandoogh.IsCountdownRunning) return;
        DeviceClock.StoreTime(UnlockTimeKey, DeviceClock.Now + Kind!.UnlockHours * 3600L);
        Store.TrySave();
    }

    /// <summary>
    /// Empties the slot and pays what the player's cards will show, in one save. Null when the gems for opening it early are
    /// lacking.
    /// </summary>
    public ChestCard[]? Open()
    {
        using var _ = Store.Batch();
        if (Kind is not { } kind || !Wallet.Gems.TrySpend(OpenNowPrice)) return null;
        var cards = kind.Deal(World.Current.GameRandom);
        foreach (var card in cards.Take(kind.CardsToPick)) card.GiveToPlayer();
        SetChest(null);
        return cards;
    }

    private bool HoldsKind(FootballChestKind kind) => kind.Key == Store.Text(KindKey);
}
