using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>
/// Applies one command from customer support to the player's saved data.
/// A command can arrive several times, so its token identifies the gifts that the player has already received.
/// Coins and products are given only once for each token, and boosters only once for each player and token.
/// </summary>
public sealed class AccountCommandExecution(AccountCommand command)
{
    public const string AccountLockKey = OptionGen.AccountLockedKey, PreviousSeasonStepKey = TenStepChallengeProgress.PreviousSeasonStepKey;

    /// <summary>
    /// The storage key of the last token that gave coins or a product. Each used token also has a key of its own, which begins with this text.
    /// </summary>
    private const string LastGrantTokenKey = "purchaseTokenQevServer";

    private const string PendingProductIndexKey = "packOrCoin", InitialGrantToken = "111";

    /// <summary>The parts of the account that this command has changed.</summary>
    public CommandEffects NewlyAppliedEffects { get; private set; }

    /// <summary>The parts of the account that weren't changed, because an earlier command with the same token had already done this.</summary>
    public CommandEffects PreviouslyAppliedEffects { get; private set; }

    /// <summary>The index of a free product that the player hasn't accepted yet. Null if there is none.</summary>
    public static int? PendingProductIndex
    {
        get => Store.GetInt(PendingProductIndexKey, -1) is var index && Products.At(index) != null ? index : null;
        set => Store.Set(PendingProductIndexKey, value ?? -1);
    }

    public static bool IsLocked => Store.GetInt(AccountLockKey) != 0;

    /// <summary>The reason why the command can't be carried out: the player would have too many coins or boosters. Null if there is no problem.</summary>
    public string? ValidationError
    {
        get
        {
            if (IsNewGrantToken && command.CoinsToGive > 0 && BalanceChange.CreateIncrease(Wallet.Coins.Key, command.CoinsToGive) == null)
                return "coin balance out of range.";
            if (HasGivenBoosters) return null;
            return command.BoostersToGive
                .Where(static booster => BalanceChange.CreateIncrease(booster.Kind.ToString(), booster.Amount) == null)
                .Select(static booster => $"option inventory out of range: {booster.Kind}")
                .FirstOrDefault();
        }
    }

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>
    /// True if this command can still give coins or a product. Each token can be used only once.
    /// Coins use it up, so a product in the same command isn't given.
    /// A command without a token gives nothing if the last gift also came without a token, because it may be the same command again.
    /// </summary>
    private bool IsNewGrantToken =>
        Store.GetText(LastGrantTokenKey, InitialGrantToken) != command.GrantToken && !(command.HasGrantToken && Store.HasKey(UsedGrantTokenKey));

    private string UsedGrantTokenKey => $"{LastGrantTokenKey}_{command.GrantToken}";

    private string BoostersGivenKey => $"UserCtrlOptions_v1_{command.PlayerCode.Length}_{command.PlayerCode}_{command.GrantToken}";

    private bool HasGivenBoosters => Store.GetInt(BoostersGivenKey) == 1;

    public static CommandEffects GetBoosterEffect(BoostType booster) =>
        (CommandEffects)((int)CommandEffects.FirstBooster << Array.IndexOf(AccountCommand.ServerOptionKeys, booster));

    /// <summary>Carries out the command. The caller must save the result, together with <see cref="AccountCommandJournal"/>.</summary>
    /// <param name="earlierEffects">The changes that this command made when it arrived earlier. They aren't made again, because the player may have made
    /// progress since then.</param>
    public void Apply(CommandEffects earlierEffects)
    {
        if (!Store.HasKey(LastGrantTokenKey)) Store.Set(LastGrantTokenKey, InitialGrantToken);
        TryApplyServerOptions();
        GiveCoins();
        StorePendingProduct();
        if (command.TicketCount is { } tickets && TryRecordEffect(CommandEffects.PackOrTicket)) Store.Set(Chalesh_Ticket.TicketCountKey, tickets);
        if (command.PreviousSeasonStep is { } value && TryRecordEffect(CommandEffects.PackOrTicket)) Store.Set(PreviousSeasonStepKey, value);
        if (command.Level > 0 && TryRecordEffect(CommandEffects.LevelAndCup)) set_level_cup_server.set_level_and_cup(command.Level, command.CupRound);
        if (command.TenStepChallengeStep > 0 && TryRecordEffect(CommandEffects.StepAndValue))
            set_level_cup_server.set_chbig(command.TenStepChallengeStep, command.TenStepChallengeProgress);
        if (TryRecordEffect(CommandEffects.Lock)) Store.Set(AccountLockKey, command.LockState);
        Player.HasUnsentChanges = true;

        bool TryRecordEffect(CommandEffects effect) => !earlierEffects.HasFlag(effect) && RecordEffect(effect, isNew: true);
    }

    private void TryApplyServerOptions()
    {
        var isNew = !HasGivenBoosters;
        foreach (var (kind, amount) in command.BoostersToGive)
        {
            if (RecordEffect(GetBoosterEffect(kind), isNew)) Boosters.Add(kind, amount);
            Store.Set(BoostersGivenKey, 1);
        }
    }

    private void GiveCoins()
    {
        if (command.CoinsToGive <= 0 || !RecordEffect(CommandEffects.Coins, IsNewGrantToken)) return;
        MarkGrantTokenUsed();
        Wallet.Coins.Add(command.CoinsToGive);
    }

    /// <summary>Stores a free product until the player accepts it. Only then does this part of the command count as done.</summary>
    private void StorePendingProduct()
    {
        if (command.ShopProductIndex is not { } pack) return;
        if (IsNewGrantToken)
        {
            MarkGrantTokenUsed();
            PendingProductIndex = pack;
        }
        if (PendingProductIndex == null) PreviouslyAppliedEffects |= CommandEffects.PackOrTicket;
    }

    private void MarkGrantTokenUsed()
    {
        Store.Set(LastGrantTokenKey, command.GrantToken);
        if (command.HasGrantToken) Store.Set(UsedGrantTokenKey, 1);
    }

    private bool RecordEffect(CommandEffects effect, bool isNew)
    {
        if (isNew) NewlyAppliedEffects |= effect;
        else PreviouslyAppliedEffects |= effect;
        return isNew;
    }
}
