using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Applies a command from customer support to the player's saved data. If the same command arrives again, its gifts aren't given twice.</summary>
public sealed class AccountEditExecutor(AccountEditCommand command)
{
    public const string AccountLockKey = OptionGen.AccountLockedKey, PreviousSeasonStepKey = TenStepChallengeProgress.PreviousSeasonStepKey;

    /// <summary>The storage key for the ID of the last customer support command that gave the player coins or a free product.</summary>
    private const string LastCommandIdKey = "purchaseTokenQevServer";

    private const string OfferedProductIndexKey = "packOrCoin", InitialCommandId = "111";

    public AccountChanges NewlyAppliedChanges { get; private set; }

    /// <summary>
    /// The gifts that were skipped, because a gift with the same command ID had already been given. Usually, the same command has arrived twice.
    /// </summary>
    public AccountChanges PreviouslyAppliedChanges { get; private set; }

    /// <summary>The index of the free shop product that the player has been offered but hasn't accepted yet. Null if there is none.</summary>
    public static int? OfferedProductIndex
    {
        get => Storage.GetInt(OfferedProductIndexKey, -1) is var index && Products.At(index) != null ? index : null;
        set => Storage.Set(OfferedProductIndexKey, value ?? -1);
    }

    public static bool IsLocked => Storage.GetInt(AccountLockKey) != 0;

    /// <summary>The reason why the command can't be carried out: the player would have too many coins or boosters. Null if there is no problem.</summary>
    public string? ValidationError
    {
        get
        {
            if (CanGiveCoinsOrProduct && command.CoinsToGive > 0 && BalanceChange.CreateIncrease(Wallet.Coins.Key, command.CoinsToGive) == null)
                return "coin balance out of range.";
            if (HasGivenBoosters) return null;
            return command.BoostersToGive
                .Where(static booster => BalanceChange.CreateIncrease(booster.Kind.ToString(), booster.Amount) == null)
                .Select(static booster => $"option inventory out of range: {booster.Kind}")
                .FirstOrDefault();
        }
    }

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>False if a command with this ID has already given coins or a product.</summary>
    private bool CanGiveCoinsOrProduct =>
        // Commands without an ID can't be told apart. If two arrive in a row, the second one counts as a repetition of the first.
        Storage.GetText(LastCommandIdKey, InitialCommandId) != command.CommandId && !(command.HasCommandId && Storage.HasKey(UsedCommandIdKey));

    private string UsedCommandIdKey => $"{LastCommandIdKey}_{command.CommandId}";

    private string BoostersGivenKey => $"UserCtrlOptions_v1_{command.PlayerCode.Length}_{command.PlayerCode}_{command.CommandId}";

    private bool HasGivenBoosters => Storage.GetInt(BoostersGivenKey) == 1;

    public static AccountChanges GetBoosterFlag(BoostType booster) =>
        (AccountChanges)((int)AccountChanges.FirstBooster << Array.IndexOf(AccountEditCommand.ServerOptionKeys, booster));

    /// <summary>Carries out the command. The caller must save the result, together with <see cref="AccountEditReport"/>.</summary>
    /// <param name="earlierChanges">The changes that this command has already made. They are skipped, because repeating them could undo the player's later
    /// progress.</param>
    public void Apply(AccountChanges earlierChanges)
    {
        if (!Storage.HasKey(LastCommandIdKey)) Storage.Set(LastCommandIdKey, InitialCommandId);
        TryApplyServerOptions();
        GiveCoins();
        SetOfferedProduct();
        if (command.TicketCountToSet is { } tickets && TryRecordChange(AccountChanges.PackOrTicket)) Storage.Set(Chalesh_Ticket.TicketCountKey, tickets);
        if (command.PreviousSeasonStepToSet is { } value && TryRecordChange(AccountChanges.PackOrTicket)) Storage.Set(PreviousSeasonStepKey, value);
        if (command.Level > 0 && TryRecordChange(AccountChanges.LevelAndCup)) set_level_cup_server.set_level_and_cup(command.Level, command.CupRoundToSet);
        if (command.ChallengeStepToSet > 0 && TryRecordChange(AccountChanges.StepAndValue))
            set_level_cup_server.set_chbig(command.ChallengeStepToSet, command.ChallengeProgressToSet);
        if (TryRecordChange(AccountChanges.Lock)) Storage.Set(AccountLockKey, command.AccountLockFlagToSet);
        Player.HasUnsentChanges = true;

        bool TryRecordChange(AccountChanges change) => !earlierChanges.HasFlag(change) && RecordChange(change, isNewlyApplied: true);
    }

    private void TryApplyServerOptions()
    {
        var isNew = !HasGivenBoosters;
        foreach (var (kind, amount) in command.BoostersToGive)
        {
            if (RecordChange(GetBoosterFlag(kind), isNew)) Boosters.Add(kind, amount);
            Storage.Set(BoostersGivenKey, 1);
        }
    }

    private void GiveCoins()
    {
        if (command.CoinsToGive <= 0 || !RecordChange(AccountChanges.Coins, CanGiveCoinsOrProduct)) return;
        // A command ID is valid for either coins or a free product. If the command contains both, the player gets only the coins.
        MarkCommandIdUsed();
        Wallet.Coins.Add(command.CoinsToGive);
    }

    /// <summary>If the command contains a free product, stores it as an offer that the player must still accept.</summary>
    private void SetOfferedProduct()
    {
        if (command.FreeProductIndex is not { } pack) return;
        if (CanGiveCoinsOrProduct)
        {
            MarkCommandIdUsed();
            OfferedProductIndex = pack;
        }
        if (OfferedProductIndex == null) PreviouslyAppliedChanges |= AccountChanges.PackOrTicket;
    }

    private void MarkCommandIdUsed()
    {
        Storage.Set(LastCommandIdKey, command.CommandId);
        if (command.HasCommandId) Storage.Set(UsedCommandIdKey, 1);
    }

    private bool RecordChange(AccountChanges change, bool isNewlyApplied)
    {
        if (isNewlyApplied) NewlyAppliedChanges |= change;
        else PreviouslyAppliedChanges |= change;
        return isNewlyApplied;
    }
}
