using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>
/// What one command does to the store. Coins and a pack are given once for a token, boosters once for a player and a token,
/// so the same command may come any number of times.
/// </summary>
public sealed class CommandExecution(AccountCommand command)
{
    public const string LockKey = OptionGen.AccountLockKey, ActivationKey = StepProgress.PreviousSeasonStepKey;

    /// <summary>Under which the last token is stored that gave coins or a pack. Each has a key of its own, too, which begins with this one.</summary>
    private const string LastTokenKey = "purchaseTokenQevServer";

    private const string PendingPackKey = "packOrCoin", InitialToken = "111";

    /// <summary>What it has changed.</summary>
    public CommandEffects NewlyApplied { get; private set; }

    /// <summary>What it would have changed, had that not been given before.</summary>
    public CommandEffects AlreadyApplied { get; private set; }

    /// <summary>The product that the player has still to accept.</summary>
    public static int? PendingPack
    {
        get => Store.Int(PendingPackKey, -1) is var index && Products.At(index) != null ? index : null;
        set => Store.Set(PendingPackKey, value ?? -1);
    }

    public static bool IsLocked => Store.Int(LockKey) != 0;

    /// <summary>Why it doesn't fit into what the player has; null when it does.</summary>
    public string? ValidationError
    {
        get
        {
            if (IsNewToken && command.Coins > 0 && BalanceLine.ForIncrease(Wallet.Coins.Key, command.Coins) == null) return "coin balance out of range.";
            if (HasGivenBoosters) return null;
            return command.Boosters
                .Where(static one => BalanceLine.ForIncrease(one.Kind.ToString(), one.Amount) == null)
                .Select(static one => $"option inventory out of range: {one.Kind}")
                .FirstOrDefault();
        }
    }

    private static Store Store => World.Current.Store;

    /// <summary>
    /// Coins use up the token, so a pack that comes with them isn't given. The word for no token has no key: it may stand for
    /// gift after gift, and only not twice in a row, as the same command may come again.
    /// </summary>
    private bool IsNewToken => Store.Text(LastTokenKey, InitialToken) != command.Token && !(command.HasToken && Store.Has(UsedTokenKey));

    private string UsedTokenKey => $"{LastTokenKey}_{command.Token}";

    private string BoostersGivenKey => $"UserCtrlOptions_v1_{command.PlayerCode.Length}_{command.PlayerCode}_{command.Token}";

    private bool HasGivenBoosters => Store.Int(BoostersGivenKey) == 1;

    public static CommandEffects EffectOf(BoostType booster) =>
        (CommandEffects)((int)CommandEffects.FirstBooster << Array.IndexOf(AccountCommand.ServerOptionKeys, booster));

    /// <summary>The caller saves, together with the journal.</summary>
    /// <param name="earlier">Done at an earlier coming of this command. The player may have played on since, and keeps that.</param>
    public void Apply(CommandEffects earlier)
    {
        if (!Store.Has(LastTokenKey)) Store.Set(LastTokenKey, InitialToken);
        TryApplyServerOptions();
        GiveCoins();
        StorePendingPack();
        if (command.Tickets is { } tickets && Takes(CommandEffects.PackOrTicket)) Store.Set(Chalesh_Ticket.CountKey, tickets);
        if (command.ActivationValue is { } value && Takes(CommandEffects.PackOrTicket)) Store.Set(ActivationKey, value);
        if (command.Level > 0 && Takes(CommandEffects.LevelAndCup)) set_level_cup_server.set_level_and_cup(command.Level, command.CupStep);
        if (command.ChallengeStep > 0 && Takes(CommandEffects.StepAndValue)) set_level_cup_server.set_chbig(command.ChallengeStep, command.ChallengeStepValue);
        if (Takes(CommandEffects.Lock)) Store.Set(LockKey, command.LockState);
        Player.HasUnsentChanges = true;

        bool Takes(CommandEffects effect) => !earlier.HasFlag(effect) && RecordEffect(effect, isDue: true);
    }

    private void TryApplyServerOptions()
    {
        var isDue = !HasGivenBoosters;
        foreach (var (kind, amount) in command.Boosters)
        {
            if (RecordEffect(EffectOf(kind), isDue)) Boosters.Add(kind, amount);
            Store.Set(BoostersGivenKey, 1);
        }
    }

    private void GiveCoins()
    {
        if (command.Coins <= 0 || !RecordEffect(CommandEffects.Coins, IsNewToken)) return;
        MarkTokenUsed();
        Wallet.Coins.Add(command.Coins);
    }

    /// <summary>It counts as applied only when the player has accepted it.</summary>
    private void StorePendingPack()
    {
        if (command.ShopPackIndex is not { } pack) return;
        if (IsNewToken)
        {
            MarkTokenUsed();
            PendingPack = pack;
        }
        if (PendingPack == null) AlreadyApplied |= CommandEffects.PackOrTicket;
    }

    private void MarkTokenUsed()
    {
        Store.Set(LastTokenKey, command.Token);
        if (command.HasToken) Store.Set(UsedTokenKey, 1);
    }

    private bool RecordEffect(CommandEffects effect, bool isDue)
    {
        if (isDue) NewlyApplied |= effect;
        else AlreadyApplied |= effect;
        return isDue;
    }
}
