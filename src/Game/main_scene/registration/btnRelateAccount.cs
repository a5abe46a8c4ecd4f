using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Where a guest becomes a player with a name, or goes on without one.</summary>
public sealed class btnRelateAccount(group_mgr server, WindowStack windows)
{
    /// <summary>What an invited player begins with.</summary>
    private const int coin_jayze_davat_new = 50, gem_jayze_davat_new = 5;

    private const string InvitePaidKey = "jayze_davat_paid";

    private bool isInvited;

    /// <summary>The reward for an invitation has been paid, which happens once.</summary>
    public static bool IsInvitePaid => Store.Int(InvitePaidKey) == 1;

    private static Store Store => World.Current.Store;

    /// <summary>
    /// Takes the name, and registers the player by it; false for no name. The player's code stays: it may be another than the
    /// device's by now.
    /// </summary>
    public bool onCompleteRegistration(string written)
    {
        if (!ServerRecord.HasLetterOrDigit(written)) return false;
        var name = ServerRecord.ReplaceSeparators(written.Trim());
        UserCtrlAccountIdentity.GetOrCreateCodeUser();
        Store.Set(FirstInstall.PlayerNameKey, name);
        Player.Name = name;
        GuestFlags.Remove(GuestFlags.Unnamed);
        Store.TrySave();
        EnsureInviteCode();
        PayInviteReward();
        server.startCreateNewUser();
        return true;
    }

    /// <summary>The player stays a guest, with an invite code of their own and a team. All that they have stays theirs.</summary>
    public void onGuestLoginClick2()
    {
        EnsureInviteCode();
        PayInviteReward();
        windows.Open(StadiumTeamWindow.Build());
    }

    /// <summary>False until a code has been given. Any will do: no server knows them.</summary>
    public bool findCode_invite(string written) => isInvited |= !string.IsNullOrWhiteSpace(written);

    /// <summary>Once: a guest may have given it to a friend before they come here again.</summary>
    private static void EnsureInviteCode()
    {
        if (OptionGen.my_code_invite is "" or FirstInstall.DefaultInviteCode) OptionGen.write_code_invite_game_properties();
    }

    private void PayInviteReward()
    {
        if (!isInvited || IsInvitePaid) return;
        using var _ = Store.Batch();
        Store.Set(InvitePaidKey, 1);
        Wallet.Coins.Add(coin_jayze_davat_new);
        Wallet.Gems.Add(gem_jayze_davat_new);
        var gems = new GiftLine("gem", $"{gem_jayze_davat_new} الماس", gem_jayze_davat_new);
        GiftAnnouncements.Announce(windows, new("Panel_user_reward", "جایزهٔ دعوت", "coins_pile_2", coin_jayze_davat_new, [gems]));
    }
}
