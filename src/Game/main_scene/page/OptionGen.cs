using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>The player's profile on the main page, and the one way to bring the page up to date.</summary>
public sealed class OptionGen(Page page) : Component
{
    /// <summary>The number of this build, and how far it may be behind the least one that the server accepts.</summary>
    public const int this_vn = group_mgr.ThisVersion, ToleratedVersionGap = 200;

    /// <summary>Under which it is stored that the player is locked out; 0 for not.</summary>
    public const string AccountLockedKey = "ghoflKarbar";

    internal const string TeamKey = "myTeam", InviteCodeKey = "my_code_invite";

    private int vn_kamtarin;
    private bool hasAskedForUpdate;

    public static string myTeam { get => Store.GetText(TeamKey); set => Store.Set(TeamKey, value); }

    /// <summary>What a friend enters to be led to this player.</summary>
    public static string my_code_invite => Store.GetText(InviteCodeKey);

    /// <summary>Known to the server; everybody else is a guest.</summary>
    public static bool IsRegistered => !GuestFlags.IsFlagOn(GuestFlags.NameNotRegisteredKey) || !GuestFlags.IsFlagOn(GuestFlags.GuestNotRegisteredKey);

    /// <summary>A refresh begins: the clocks of the competitions are read. True for the first since the game began.</summary>
    public Signal<bool> RefreshStarted { get; } = new();

    /// <summary>A refresh has come through, and the player's state is about to be sent.</summary>
    public Signal RefreshCompleted { get; } = new();

    private static KeyValueStorage Store => World.Current.Store;

    public void Read_Game_Properties() => vn_kamtarin = Store.GetInt(GameProperties_set.MinVersionKey);

    /// <summary>Gives the player an invite code of their own.</summary>
    public static void write_code_invite_game_properties()
    {
        Store.Set(InviteCodeKey, World.Current.GameplayRandom.NextInRange(1, 1_000_000).ToString(CultureInfo.InvariantCulture));
        Store.TrySave();
    }

    /// <summary>Brings the page up to date and sends the player's state when it has changed. False for a locked player.</summary>
    public bool Read_Option()
    {
        if (IsGameTooOld(Player.HighestLevel, vn_kamtarin, Store.GetInt(GameProperties_set.LevelCountKey))) AskForUpdate();
        else if (this_vn < vn_kamtarin && LoadingBarScript.login_shode) page.Windows.EnqueueWindow(UpdatePrompts.CreateOptionalUpdateWindow);
        var isFirstRefresh = LoadingBarScript.login_shode;
        LoadingBarScript.login_shode = false;
        RefreshStarted.Raise(isFirstRefresh);
        if (Store.GetInt(AccountLockedKey) != 0)
        {
            page.Windows.OpenIfNotOpen(CreateAccountLockedWindow());
            return false;
        }
        MoveCoinsFromOldKey();
        RefreshCompleted.Raise();
        if (group_mgr.IsPlayerNameUnconfirmed) page.Server.ResendPlayerName();
        else if (!Player.HasUnsentChanges) return true;
        else if (IsRegistered) page.Server.startupdateUser();
        else page.Server.startCreateNewUser_in_Background();
        return true;
    }

    /// <summary>The same after something was given: a moment later, so that whatever else the same click gives goes along.</summary>
    public void update_options_on_server_and_Read_bedoon_rangarang() => CallAfter(1, () =>
    {
        if (Read_Option()) ServerMessages.HideNoNetwork(page);
    });

    /// <summary>The server wants a newer game, or has levels that this one lacks.</summary>
    public static bool IsGameTooOld(int highestLevel, int minVersion, int levelCount) =>
        this_vn + ToleratedVersionGap < minVersion
        || (highestLevel + 1 >= Main_marhaleHA.number_start_marhaleCup && levelCount > Main_marhaleHA.number_start_marhaleCup);

    private void AskForUpdate()
    {
        if (hasAskedForUpdate) return;
        hasAskedForUpdate = true;
        page.Windows.EnqueueWindow(UpdatePrompts.CreateRequiredUpdateWindow);
    }

    /// <summary>Its only way leads out of the game.</summary>
    private Window CreateAccountLockedWindow() => WindowBuilder.CreateQuestionWindow("panel_qev", "حساب بسته است", "پشتیبانی این حساب را بسته است. تا دوباره باز نشود، نمیتوانی بازی کنی.",
        new Button("btn_exit", Skin.OrangeButton, "خروج") { OnClicked = { page.Navigation.Exit_app } });

    /// <summary>Early players kept their coins under another key.</summary>
    private static void MoveCoinsFromOldKey()
    {
        const string OldKey = "Gems";
        var coins = Store.GetInt(OldKey);
        if (coins <= 0) return;
        using (Store.BeginBatch())
        {
            Store.Set(OldKey, 0);
            Wallet.Coins.Amount = coins;
        }
    }
}
