using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>
/// What one command does to the store. Coins and a pack are given once for a token, boosters once for a player and a token,
/// so the same command may come any number of times.
/// </summary>
public sealed class AccountCommandExecution(AccountCommand command)
{
    public const string AccountLockKey = OptionGen.AccountLockedKey, PreviousSeasonStepKey = TenStepChallengeProgress.PreviousSeasonStepKey;

    /// <summary>Under which the last token is stored that gave coins or a pack. Each has a key of its own, too, which begins with this one.</summary>
    private const string LastGrantTokenKey = "purchaseTokenQevServer";

    private const string PendingPackIndexKey = "packOrCoin", InitialGrantToken = "111";

    /// <summary>What it has changed.</summary>
    public CommandEffects NewlyAppliedEffects { get; private set; }

    /// <summary>What it would have changed, had that not been given before.</summary>
    public CommandEffects PreviouslyAppliedEffects { get; private set; }

    /// <summary>The product that the player has still to accept.</summary>
    public static int? PendingPackIndex
    {
        get => Store.GetInt(PendingPackIndexKey, -1) is var index && Products.At(index) != null ? index : null;
        set => Store.Set(PendingPackIndexKey, value ?? -1);
    }

    public static bool IsLocked => Store.GetInt(AccountLockKey) != 0;

    /// <summary>Why it doesn't fit into what the player has; null when it does.</summary>
    public string? ValidationError
    {
        get
        {
            if (IsNewGrantToken && command.CoinsToGive > 0 && BalanceChange.CreateIncrease(Wallet.Coins.Key, command.CoinsToGive) == null) return "coin balance out of range.";
            if (HasGivenBoosters) return null;
            return command.GivenBoosters
                .Where(static booster => BalanceChange.CreateIncrease(booster.Kind.ToString(), booster.Amount) == null)
                .Select(static booster => $"option inventory out of range: {booster.Kind}")
                .FirstOrDefault();
        }
    }

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>
    /// Coins use up the token, so a pack that comes with them isn't given. The word for no token has no key: it may stand for
    /// gift after gift, and only not twice in a row, as the same command may come again.
    /// </summary>
    private bool IsNewGrantToken => Store.GetText(LastGrantTokenKey, InitialGrantToken) != command.GrantToken && !(command.HasGrantToken && Store.HasKey(UsedGrantTokenKey));

    private string UsedGrantTokenKey => $"{LastGrantTokenKey}_{command.GrantToken}";

    private string BoostersGivenKey => $"UserCtrlOptions_v1_{command.PlayerCode.Length}_{command.PlayerCode}_{command.GrantToken}";

    private bool HasGivenBoosters => Store.GetInt(BoostersGivenKey) == 1;

    public static CommandEffects GetBoosterEffect(BoostType booster) =>
        (CommandEffects)((int)CommandEffects.FirstBooster << Array.IndexOf(AccountCommand.ServerOptionKeys, booster));

    /// <summary>The caller saves, together with the journal.</summary>
    /// <param name="earlierEffects">Done at an earlier coming of this command. The player may have played on since, and keeps that.</param>
    public void Apply(CommandEffects earlierEffects)
    {
        if (!Store.HasKey(LastGrantTokenKey)) Store.Set(LastGrantTokenKey, InitialGrantToken);
        TryApplyServerOptions();
        GiveCoins();
        StorePendingPack();
        if (command.TicketCount is { } tickets && TryRecordEffect(CommandEffects.PackOrTicket)) Store.Set(Chalesh_Ticket.TicketCountKey, tickets);
        if (command.PreviousSeasonStep is { } value && TryRecordEffect(CommandEffects.PackOrTicket)) Store.Set(PreviousSeasonStepKey, value);
        if (command.Level > 0 && TryRecordEffect(CommandEffects.LevelAndCup)) set_level_cup_server.set_level_and_cup(command.Level, command.CupRound);
        if (command.TenStepChallengeStep > 0 && TryRecordEffect(CommandEffects.StepAndValue)) set_level_cup_server.set_chbig(command.TenStepChallengeStep, command.TenStepChallengeProgress);
        if (TryRecordEffect(CommandEffects.Lock)) Store.Set(AccountLockKey, command.LockState);
        Player.HasUnsentChanges = true;

        bool TryRecordEffect(CommandEffects effect) => !earlierEffects.HasFlag(effect) && RecordEffect(effect, isNew: true);
    }

    private void TryApplyServerOptions()
    {
        var isNew = !HasGivenBoosters;
        foreach (var (kind, amount) in command.GivenBoosters)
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

    /// <summary>It counts as applied only when the player has accepted it.</summary>
    private void StorePendingPack()
    {
        if (command.ShopProductIndex is not { } pack) return;
        if (IsNewGrantToken)
        {
            MarkGrantTokenUsed();
            PendingPackIndex = pack;
        }
        if (PendingPackIndex == null) PreviouslyAppliedEffects |= CommandEffects.PackOrTicket;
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
