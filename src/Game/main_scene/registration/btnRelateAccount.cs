using Tarnvik.Net;

namespace Tarnvik.MainPage;

/// <summary>Registers the player under a chosen name, or lets the player continue as a guest.</summary>
public sealed class btnRelateAccount(group_mgr server, WindowStack windows)
{
    /// <summary>The coins and gems that a player receives for entering a friend's invite code.</summary>
    private const int coin_jayze_davat_new = 50, gem_jayze_davat_new = 5;

    private const string InviteRewardPaidKey = "jayze_davat_paid";

    private static readonly PerWorldValue<bool> hasEnteredInviteCode = new();

    /// <summary>True if the player has received the reward for entering an invite code. It is paid only once.</summary>
    public static bool IsInviteRewardPaid => Storage.GetInt(InviteRewardPaidKey) == 1;

    /// <summary>
    /// True if the player has entered an invite code since the game was launched. The code still counts if the player closes the window and registers later.
    /// </summary>
    public static bool HasEnteredInviteCode { get => hasEnteredInviteCode.Value; private set => hasEnteredInviteCode.Value = value; }

    private static KeyValueStorage Storage => World.Current.Storage;

    public bool onCompleteRegistration(string enteredText)
    {
        if (!ServerResponseRecord.HasLetterOrDigit(enteredText)) return false;
        var name = ServerResponseRecord.ReplaceReservedCharacters(enteredText.Trim());
        // Make sure that the player has an ID. An existing ID is kept, even if it differs from the device's ID.
        UserCtrlAccountIdentity.GetOrCreateCodeUser();
        Storage.Set(NewPlayerSetup.PlayerNameKey, name);
        Player.Name = name;
        PlayerRegistrationFlags.SwitchFlagOff(PlayerRegistrationFlags.HasGeneratedNameKey);
        Storage.TrySave();
        EnsureOwnInviteCode();
        PayInviteReward();
        server.startCreateNewUser();
        return true;
    }

    /// <summary>
    /// Lets the player continue as a guest. A window then asks which team to play for in the stadium, unless the player has already chosen one there.
    /// </summary>
    public void onGuestLoginClick2()
    {
        EnsureOwnInviteCode();
        PayInviteReward();
        if (!StadiumTeamWindow.WasTeamChosenInStadium) windows.Open(StadiumTeamWindow.Build());
    }

    /// <summary>
    /// Returns true if the player has entered a friend's invite code, now or in an earlier call. Any text is accepted, because no server can check the codes.
    /// </summary>
    public bool findCode_invite(string enteredText) => HasEnteredInviteCode |= !string.IsNullOrWhiteSpace(enteredText);

    /// <summary>Creates a personal invite code if there is none yet. An existing one is kept, because the player may have given it to a friend.</summary>
    private static void EnsureOwnInviteCode()
    {
        if (OptionGen.my_code_invite is "" or NewPlayerSetup.DefaultInviteCode) OptionGen.write_code_invite_game_properties();
    }

    private void PayInviteReward()
    {
        if (!HasEnteredInviteCode || IsInviteRewardPaid) return;
        using var _ = Storage.BeginBatch();
        Storage.Set(InviteRewardPaidKey, 1);
        Wallet.Coins.Add(coin_jayze_davat_new);
        Wallet.Gems.Add(gem_jayze_davat_new);
        var gems = new GiftLine("gem", $"{gem_jayze_davat_new} الماس", gem_jayze_davat_new);
        GiftAnnouncements.AnnounceGift(windows, new("Panel_user_reward", "جایزهٔ دعوت", "coins_pile_2", coin_jayze_davat_new, [gems]));
    }
}
