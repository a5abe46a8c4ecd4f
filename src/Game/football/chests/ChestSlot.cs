namespace Tarnvik.Football;

public enum SlotState { Empty, Locked, Counting, Open }

/// <summary>One of the four places in which won chests wait. Its countdown goes on while the game is closed.</summary>
public readonly record struct ChestSlot(int Number)
{
    private static Store Store => World.Current.Store;

    private string KindKey => $"football_sandoogh{Number}";
    private string EndKey => $"football_sandoogh{Number}_end";

    public SandooghKind? Kind => Array.Find(SandooghKind.All, IsHere);

    public SlotState State =>
        Kind == null ? SlotState.Empty
        : DeviceClock.Noted(EndKey) == 0 ? SlotState.Locked
        : SecondsLeft > 0 ? SlotState.Counting
        : SlotState.Open;

    public long SecondsLeft => sandoogh.SecondsTo(EndKey, (Kind?.Hours ?? 0) * 3600L);

    /// <summary>Gems that open it now: fewer as the time runs down.</summary>
    public int Price => State == SlotState.Locked ? Kind!.Price : (int)Math.Ceiling(SecondsLeft / 3600.0 * Kind!.Price / Kind.Hours);

    public void Put(SandooghKind? kind)
    {
        Store.Set(KindKey, kind?.Key ?? "");
        Store.Delete(EndKey);
        Store.TrySave();
    }

    /// <summary>Starts the countdown, unless another one runs.</summary>
    public void StartClock_qev()
    {
        if (State != SlotState.Locked || sandoogh.IsCounting) return;
        DeviceClock.Note(EndKey, DeviceClock.Now + Kind!.Hours * 3600L);
        Store.TrySave();
    }

    /// <summary>
    /// Empties the slot and pays what the player's cards will show, in one save. Null when the gems for opening it early are
    /// lacking.
    /// </summary>
    public ChestCard[]? Open()
    {
        using var _ = Store.Batch();
        if (Kind is not { } kind || !Wallet.Gems.TrySpend(Price)) return null;
        var cards = kind.Deal(World.Current.Rules);
        foreach (var card in cards.Take(kind.Choose)) card.Give();
        Put(null);
        return cards;
    }

    private bool IsHere(SandooghKind kind) => kind.Key == Store.Text(KindKey);
}
