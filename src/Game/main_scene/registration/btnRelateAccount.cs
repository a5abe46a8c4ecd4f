using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Where a guest becomes a player with a name, or goes on without one.</summary>
public sealed class btnRelateAccount(group_mgr server, WindowStack windows)
{
    /// <summary>What an invited player begins with.</summary>
    private const int coin_jayze_davat_new = 50, gem_jayze_davat_new = 5;

    private const string InviteRewardPaidKey = "jayze_davat_paid";

    private bool hasEnteredInviteCode;

    /// <summary>The reward for an invitation has been paid, which happens once.</summary>
    public static bool IsInviteRewardPaid => Store.GetInt(InviteRewardPaidKey) == 1;

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>
    /// Takes the name, and registers the player by it; false for no name. The player's code stays: it may be another than the
    /// device's by now.
    /// </summary>
    public bool onCompleteRegistration(string enteredText)
    {
        if (!ServerRecord.HasLetterOrDigit(enteredText)) return false;
        var name = ServerRecord.ReplaceSeparators(enteredText.Trim());
        UserCtrlAccountIdentity.GetOrCreateCodeUser();
        Store.Set(NewPlayerSetup.PlayerNameKey, name);
        Player.Name = name;
        GuestFlags.SwitchFlagOff(GuestFlags.HasGeneratedNameKey);
        Store.TrySave();
        EnsureOwnInviteCode();
        PayInviteReward();
        server.startCreateNewUser();
        return true;
    }

    /// <summary>The player stays a guest, with an invite code of their own and a team. All that they have stays theirs.</summary>
    public void onGuestLoginClick2()
    {
        EnsureOwnInviteCode();
        PayInviteReward();
        windows.Open(StadiumTeamWindow.Build());
    }

    /// <summary>False until a code has been given. Any will do: no server knows them.</summary>
    public bool findCode_invite(string enteredText) => hasEnteredInviteCode |= !string.IsNullOrWhiteSpace(enteredText);

    /// <summary>Once: a guest may have given it to a friend before they come here again.</summary>
    private static void EnsureOwnInviteCode()
    {
        if (OptionGen.my_code_invite is "" or NewPlayerSetup.DefaultInviteCode) OptionGen.write_code_invite_game_properties();
    }

    private void PayInviteReward()
    {
        if (!hasEnteredInviteCode || IsInviteRewardPaid) return;
        using var _ = Store.BeginBatch();
        Store.Set(InviteRewardPaidKey, 1);
        Wallet.Coins.Add(coin_jayze_davat_new);
        Wallet.Gems.Add(gem_jayze_davat_new);
        var gems = new GiftLine("gem", $"{gem_jayze_davat_new} الماس", gem_jayze_davat_new);
        GiftAnnouncements.AnnounceGift(windows, new("Panel_user_reward", "جایزهٔ دعوت", "coins_pile_2", coin_jayze_davat_new, [gems]));
    }
}
