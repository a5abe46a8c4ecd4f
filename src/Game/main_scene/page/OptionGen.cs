using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>
/// Manages the player's data on the main page, such as the invite code. <see cref="Read_Option"/> refreshes the whole page and sends changed data to the
/// server.
/// </summary>
public sealed class OptionGen(MainPageController page) : Component
{
    /// <summary>
    /// The version number of this game. If it is lower than the server's minimum version by more than <see cref="ToleratedVersionGap"/>, the player must update
    /// the game.
    /// </summary>
    public const int this_vn = group_mgr.ThisVersion, ToleratedVersionGap = 200;

    /// <summary>The key under which the game stores whether the server has locked the player's account. 0 means that it isn't locked.</summary>
    public const string AccountLockedKey = "ghoflKarbar";

    internal const string TeamKey = "myTeam", InviteCodeKey = "my_code_invite";

    private int vn_kamtarin;
    private bool hasAskedForUpdate;

    public static string myTeam { get => Storage.GetText(TeamKey); set => Storage.Set(TeamKey, value); }

    /// <summary>The player's own invite code. Friends who have been invited can enter it when they register.</summary>
    public static string my_code_invite => Storage.GetText(InviteCodeKey);

    /// <summary>True if the server has registered the player, either with a chosen name or as a guest.</summary>
    public static bool IsRegistered =>
        !PlayerRegistrationFlags.IsFlagOn(PlayerRegistrationFlags.NeedsNameRegistrationKey)
            || !PlayerRegistrationFlags.IsFlagOn(PlayerRegistrationFlags.NeedsGuestRegistrationKey);

    /// <summary>Raised when a refresh of the main page begins. The value is true for the first refresh after the loading screen.</summary>
    public Signal<bool> RefreshStarted { get; } = new();

    /// <summary>Raised when the main page has been refreshed, before the player's data is sent to the server. Not raised if the account is locked.</summary>
    public Signal RefreshCompleted { get; } = new();

    private static KeyValueStorage Storage => World.Current.Storage;

    public void Read_Game_Properties() => vn_kamtarin = Storage.GetInt(GameProperties_set.MinVersionKey);

    public static void write_code_invite_game_properties()
    {
        Storage.Set(InviteCodeKey, World.Current.GameplayRandom.NextInRange(1, 1_000_000).ToString(CultureInfo.InvariantCulture));
        Storage.TrySave();
    }

    /// <summary>Refreshes the main page, and sends the player's data to the server if it has changed. Returns false if the account is locked.</summary>
    public bool Read_Option()
    {
        if (IsGameTooOld(Player.HighestLevel, vn_kamtarin, Storage.GetInt(GameProperties_set.LevelCountKey))) AskForUpdate();
        else if (this_vn < vn_kamtarin && LoadingBarScript.login_shode) page.Windows.EnqueueWindow(AppUpdatePrompts.CreateOptionalUpdateWindow);
        var isFirstRefresh = LoadingBarScript.login_shode;
        LoadingBarScript.login_shode = false;
        RefreshStarted.Raise(isFirstRefresh);
        if (Storage.GetInt(AccountLockedKey) != 0)
        {
            page.Windows.OpenIfNotOpen(CreateAccountLockedWindow());
            return false;
        }
        MoveCoinsFromOldKey();
        RefreshCompleted.Raise();
        if (group_mgr.IsPlayerNameUnconfirmed) page.ServerClient.ResendPlayerName();
        else if (!Player.HasUnsentChanges) return true;
        else if (IsRegistered) page.ServerClient.startupdateUser();
        else page.ServerClient.startCreateNewUser_in_Background();
        return true;
    }

    /// <summary>
    /// Waits one second, so that one request to the server can contain several rewards. Then refreshes the main page and sends the player's changed data.
    /// </summary>
    public void update_options_on_server_and_Read_bedoon_rangarang() => CallAfter(1, () =>
    {
        if (Read_Option()) ServerConnectionNotices.CloseNoNetworkWindow(page);
    });

    /// <summary>True if the server requires a much newer version, or if the player has almost run out of levels and the server has more.</summary>
    public static bool IsGameTooOld(int highestLevel, int minVersion, int levelCount) =>
        this_vn + ToleratedVersionGap < minVersion
        || (highestLevel + 1 >= Main_marhaleHA.number_start_marhaleCup && levelCount > Main_marhaleHA.number_start_marhaleCup);

    private void AskForUpdate()
    {
        if (hasAskedForUpdate) return;
        hasAskedForUpdate = true;
        page.Windows.EnqueueWindow(AppUpdatePrompts.CreateRequiredUpdateWindow);
    }

    /// <summary>Tells the player that the account is locked. The window's only button closes the game, and so does Escape.</summary>
    private Window CreateAccountLockedWindow() =>
        WindowBuilder.CreateQuestionWindow("panel_qev", "حساب بسته است", "پشتیبانی این حساب را بسته است. تا دوباره باز نشود، نمیتوانی بازی کنی.",
        new Button("btn_exit", Skin.OrangeButton, "خروج") { OnClicked = { page.Navigation.Exit_app } });

    private static void MoveCoinsFromOldKey()
    {
        const string OldKey = "Gems";
        var coins = Storage.GetInt(OldKey);
        if (coins <= 0) return;
        using (Storage.BeginBatch())
        {
            Storage.Set(OldKey, 0);
            Wallet.Coins.Amount = coins;
        }
    }
}
