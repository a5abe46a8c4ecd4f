using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Applies a command from customer support to the player's saved data. If the same command arrives again, its gifts aren't given twice.</summary>
public sealed class CustomerSupportCommandExecution(CustomerSupportCommand command)
{
    public const string AccountLockKey = OptionGen.AccountLockedKey, PreviousSeasonStepKey = TenStepChallengeProgress.PreviousSeasonStepKey;

    /// <summary>The storage key for the ID of the last customer support command that gave the player coins or a free product.</summary>
    private const string LastCommandIdKey = "purchaseTokenQevServer";

    private const string OfferedProductIndexKey = "packOrCoin", InitialCommandId = "111";

    public CommandEffects NewlyAppliedEffects { get; private set; }

    /// <summary>The parts of the account that an earlier command with the same ID had already changed.</summary>
    public CommandEffects PreviouslyAppliedEffects { get; private set; }

    /// <summary>The index of the free shop product that the player has been offered but hasn't accepted yet. Null if there is none.</summary>
    public static int? OfferedProductIndex
    {
        get => Store.GetInt(OfferedProductIndexKey, -1) is var index && Products.At(index) != null ? index : null;
        set => Store.Set(OfferedProductIndexKey, value ?? -1);
    }

    public static bool IsLocked => Store.GetInt(AccountLockKey) != 0;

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

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>False if a command with this ID has already given coins or a product.</summary>
    private bool CanGiveCoinsOrProduct =>
        // Two commands in a row without an ID may be the same command, sent twice. So the second one gives no coins or product.
        Store.GetText(LastCommandIdKey, InitialCommandId) != command.CommandId && !(command.HasCommandId && Store.HasKey(UsedCommandIdKey));

    private string UsedCommandIdKey => $"{LastCommandIdKey}_{command.CommandId}";

    private string BoostersGivenKey => $"UserCtrlOptions_v1_{command.PlayerCode.Length}_{command.PlayerCode}_{command.CommandId}";

    private bool HasGivenBoosters => Store.GetInt(BoostersGivenKey) == 1;

    public static CommandEffects GetBoosterGivenFlag(BoostType booster) =>
        (CommandEffects)((int)CommandEffects.FirstBooster << Array.IndexOf(CustomerSupportCommand.ServerOptionKeys, booster));

    /// <summary>Carries out the command. The caller must save the result, together with <see cref="CustomerSupportCommandReport"/>.</summary>
    /// <param name="earlierEffects">The changes that this command has already made. They are skipped, because repeating them could undo the player's later
    /// progress.</param>
    public void Apply(CommandEffects earlierEffects)
    {
        if (!Store.HasKey(LastCommandIdKey)) Store.Set(LastCommandIdKey, InitialCommandId);
        TryApplyServerOptions();
        GiveCoins();
        StoreFreeProductOffer();
        if (command.NewTicketCount is { } tickets && TryRecordEffect(CommandEffects.PackOrTicket)) Store.Set(Chalesh_Ticket.TicketCountKey, tickets);
        if (command.NewStepReachedLastSeason is { } value && TryRecordEffect(CommandEffects.PackOrTicket)) Store.Set(PreviousSeasonStepKey, value);
        if (command.Level > 0 && TryRecordEffect(CommandEffects.LevelAndCup)) set_level_cup_server.set_level_and_cup(command.Level, command.NewCupRound);
        if (command.NewTenStepChallengeStep > 0 && TryRecordEffect(CommandEffects.StepAndValue))
            set_level_cup_server.set_chbig(command.NewTenStepChallengeStep, command.NewTenStepChallengeProgress);
        if (TryRecordEffect(CommandEffects.Lock)) Store.Set(AccountLockKey, command.NewAccountLockState);
        Player.HasUnsentChanges = true;

        bool TryRecordEffect(CommandEffects effect) => !earlierEffects.HasFlag(effect) && RecordEffect(effect, isNewlyApplied: true);
    }

    private void TryApplyServerOptions()
    {
        var isNew = !HasGivenBoosters;
        foreach (var (kind, amount) in command.BoostersToGive)
        {
            if (RecordEffect(GetBoosterGivenFlag(kind), isNew)) Boosters.Add(kind, amount);
            Store.Set(BoostersGivenKey, 1);
        }
    }

    private void GiveCoins()
    {
        if (command.CoinsToGive <= 0 || !RecordEffect(CommandEffects.Coins, CanGiveCoinsOrProduct)) return;
        // A command ID is valid for either coins or a free product. If the command contains both, the player gets only the coins.
        MarkCommandIdUsed();
        Wallet.Coins.Add(command.CoinsToGive);
    }

    /// <summary>If the command contains a free product, stores it as an offer that the player must still accept.</summary>
    private void StoreFreeProductOffer()
    {
        if (command.FreeProductIndex is not { } pack) return;
        if (CanGiveCoinsOrProduct)
        {
            MarkCommandIdUsed();
            OfferedProductIndex = pack;
        }
        if (OfferedProductIndex == null) PreviouslyAppliedEffects |= CommandEffects.PackOrTicket;
    }

    private void MarkCommandIdUsed()
    {
        Store.Set(LastCommandIdKey, command.CommandId);
        if (command.HasCommandId) Store.Set(UsedCommandIdKey, 1);
    }

    private bool RecordEffect(CommandEffects effect, bool isNewlyApplied)
    {
        if (isNewlyApplied) NewlyAppliedEffects |= effect;
        else PreviouslyAppliedEffects |= effect;
        return isNewlyApplied;
    }
}
