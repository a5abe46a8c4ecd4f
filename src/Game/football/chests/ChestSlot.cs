/*
 * Keeps one numbered slot entirely in storage: one key for the chest kind, one for the time its
 * countdown ends. The struct holds only Number, so each copy reads the same current state.
 * StoreChest fills a slot as locked, StartClock_qev starts the countdown, and Open pays, gives the
 * prizes and empties the slot.
 */
namespace Tarnvik.Football;

public enum ChestSlotState { Empty, Locked, Counting, Open }

/// <summary>One of the four slots for won and free chests. The countdown to open a chest continues while the game is closed.</summary>
public readonly record struct ChestSlot(int Number)
{
    private static KeyValueStorage Storage => World.Current.Storage;

    private string ChestKindKey => $"football_sandoogh{Number}";
    private string OpeningTimeKey => $"football_sandoogh{Number}_end";

    public FootballChestKind? Kind => Array.Find(FootballChestKind.All, HoldsChestKind);

    public ChestSlotState State =>
        Kind == null ? ChestSlotState.Empty
        : DeviceClock.ReadStoredTime(OpeningTimeKey) == 0 ? ChestSlotState.Locked
        : SecondsUntilOpen > 0 ? ChestSlotState.Counting
        : ChestSlotState.Open;

    public long SecondsUntilOpen => sandoogh.CalculateSecondsUntil(OpeningTimeKey, (Kind?.UnlockHours ?? 0) * 3600L);

    /// <summary>
    /// The price falls with the time left and is rounded up: 18 gems for 3 hours cost 9 with 5400
    /// seconds left, and still 1 with one second left.
    /// </summary>
    public int OpenNowGemPrice =>
        State == ChestSlotState.Locked ? Kind!.OpenNowGemPrice : (int)Math.Ceiling(SecondsUntilOpen / 3600.0 * Kind!.OpenNowGemPrice / Kind.UnlockHours);

    public void StoreChest(FootballChestKind? kind)
    {
        Storage.Set(ChestKindKey, kind?.Key ?? "");
        Storage.DeleteKey(OpeningTimeKey);
        Storage.TrySave();
    }

    public void StartClock_qev()
    {
        if (State != ChestSlotState.Locked || sandoogh.IsChestCountdownRunning) return;
        DeviceClock.StoreTime(OpeningTimeKey, DeviceClock.Now + Kind!.UnlockHours * 3600L);
        Storage.TrySave();
    }

    public FootballChestCard[]? Open()
    {
        using var _ = Storage.BeginBatch();
        if (Kind is not { } kind || !Wallet.Gems.TrySpend(OpenNowGemPrice)) return null;
        var cards = kind.CreateRandomCards(World.Current.GameplayRandom);
        // CreateRandomCards has shuffled the cards, so the first ones are a random choice.
        foreach (var card in cards.Take(kind.CardsToPick)) card.GiveToPlayer();
        StoreChest(null);
        return cards;
    }

    private bool HoldsChestKind(FootballChestKind kind) => kind.Key == Storage.GetText(ChestKindKey);
}
