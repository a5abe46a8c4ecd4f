using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>
/// What one command does to the store. Coins and a pack are given once for a token, boosters once for a player and a token,
/// so the same command may come any number of times.
/// </summary>
public sealed class CommandGrant(AccountCommand command)
{
    public const string LockKey = OptionGen.LockKey, ActivationKey = StepBook.ActivationKey;

    /// <summary>Under which the last token is stored that gave coins or a pack. Each has a key of its own, too, which begins with this one.</summary>
    private const string TokenKey = "purchaseTokenQevServer";

    private const string PackKey = "packOrCoin", FirstToken = "111";

    /// <summary>What it has changed.</summary>
    public Effects Applied { get; private set; }

    /// <summary>What it would have changed, had that not been given before.</summary>
    public Effects Already { get; private set; }

    /// <summary>The product that the player has still to accept.</summary>
    public static int? WaitingPack
    {
        get => Store.Int(PackKey, -1) is var index && Products.At(index) != null ? index : null;
        set => Store.Set(PackKey, value ?? -1);
    }

    public static bool IsLocked => Store.Int(LockKey) != 0;

    /// <summary>Why it doesn't fit into what the player has; null when it does.</summary>
    public string? Fault
    {
        get
        {
            if (IsNew && command.Coins > 0 && BalanceLine.Adding(Wallet.Coins.Key, command.Coins) == null) return "coin balance out of range.";
            if (HasGivenBoosters) return null;
            return command.Boosters
                .Where(static one => BalanceLine.Adding(one.Kind.ToString(), one.Amount) == null)
                .Select(static one => $"option inventory out of range: {one.Kind}")
                .FirstOrDefault();
        }
    }

    private static Store Store => World.Current.Store;

    /// <summary>
    /// Coins use up the token, so a pack that comes with them isn't given. The word for no token has no key: it may stand for
    /// gift after gift, and only not twice in a row, as the same command may come again.
    /// </summary>
    private bool IsNew => Store.Text(TokenKey, FirstToken) != command.Token && !(command.HasToken && Store.Has(UsedKey));

    private string UsedKey => $"{TokenKey}_{command.Token}";

    private string BoosterKey => $"UserCtrlOptions_v1_{command.Code.Length}_{command.Code}_{command.Token}";

    private bool HasGivenBoosters => Store.Int(BoosterKey) == 1;

    public static Effects EffectOf(BoostType booster) =>
        (Effects)((int)Effects.FirstBooster << Array.IndexOf(AccountCommand.ServerOptionKeys, booster));

    /// <summary>The caller saves, together with the journal.</summary>
    /// <param name="earlier">Done at an earlier coming of this command. The player may have played on since, and keeps that.</param>
    public void Apply(Effects earlier)
    {
        if (!Store.Has(TokenKey)) Store.Set(TokenKey, FirstToken);
        TryApplyServerOptions();
        GiveCoins();
        OfferPack();
        if (command.Tickets is { } tickets && Takes(Effects.PackOrTicket)) Store.Set(Chalesh_Ticket.Key, tickets);
        if (command.Activation is { } value && Takes(Effects.PackOrTicket)) Store.Set(ActivationKey, value);
        if (command.Level > 0 && Takes(Effects.LevelAndCup)) set_level_cup_server.set_level_and_cup(command.Level, command.Cup);
        if (command.Step > 0 && Takes(Effects.StepAndValue)) set_level_cup_server.set_chbig(command.Step, command.StepValue);
        if (Takes(Effects.Lock)) Store.Set(LockKey, command.Lock);
        Player.HasNews = true;

        bool Takes(Effects effect) => !earlier.HasFlag(effect) && Note(effect, isDue: true);
    }

    private void TryApplyServerOptions()
    {
        var isDue = !HasGivenBoosters;
        foreach (var (kind, amount) in command.Boosters)
        {
            if (Note(EffectOf(kind), isDue)) Boosters.Add(kind, amount);
            Store.Set(BoosterKey, 1);
        }
    }

    private void GiveCoins()
    {
        if (command.Coins <= 0 || !Note(Effects.Coins, IsNew)) return;
        UseUpToken();
        Wallet.Coins.Add(command.Coins);
    }

    /// <summary>It counts as applied only when the player has accepted it.</summary>
    private void OfferPack()
    {
        if (command.Pack is not { } pack) return;
        if (IsNew)
        {
            UseUpToken();
            WaitingPack = pack;
        }
        if (WaitingPack == null) Already |= Effects.PackOrTicket;
    }

    private void UseUpToken()
    {
        Store.Set(TokenKey, command.Token);
        if (command.HasToken) Store.Set(UsedKey, 1);
    }

    private bool Note(Effects effect, bool isDue)
    {
        if (isDue) Applied |= effect;
        else Already |= effect;
        return isDue;
    }
}
