using System.Globalization;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>The player's profile on the main page, and the one way to bring the page up to date.</summary>
public sealed class OptionGen(Page page) : Component
{
    /// <summary>The number of this build, and how far it may be behind the least one that the server accepts.</summary>
    public const int this_vn = group_mgr.ThisVersion, VersionTolerance = 200;

    /// <summary>Under which it is stored that the player is locked out; 0 for not.</summary>
    public const string AccountLockKey = "ghoflKarbar";

    internal const string TeamKey = "myTeam", InviteCodeKey = "my_code_invite";

    private int vn_kamtarin;
    private bool hasAskedForUpdate;

    public static string myTeam { get => Store.Text(TeamKey); set => Store.Set(TeamKey, value); }

    /// <summary>What a friend enters to be led to this player.</summary>
    public static string my_code_invite => Store.Text(InviteCodeKey);

    /// <summary>Known to the server; everybody else is a guest.</summary>
    public static bool IsRegistered => !GuestFlags.IsOn(GuestFlags.NameNotRegistered) || !GuestFlags.IsOn(GuestFlags.NotRegistered);

    /// <summary>A refresh begins: the clocks of the competitions are read. True for the first since the game began.</summary>
    public Signal<bool> Refreshing { get; } = new();

    /// <summary>A refresh has come through, and the player's state is about to be sent.</summary>
    public Signal Refreshed { get; } = new();

    private static Store Store => World.Current.Store;

    public void Read_Game_Properties() => vn_kamtarin = Store.Int(GameProperties_set.MinVersionKey);

    /// <summary>Gives the player an invite code of their own.</summary>
    public static void write_code_invite_game_properties()
    {
        Store.Set(InviteCodeKey, World.Current.GameRandom.Range(1, 1_000_000).ToString(CultureInfo.InvariantCulture));
        Store.TrySave();
    }

    /// <summary>Brings the page up to date and sends the player's state when it has changed. False for a locked player.</summary>
    public bool Read_Option()
    {
        if (IsTooOld(Player.HighestLevel, vn_kamtarin, Store.Int(GameProperties_set.LevelCountKey))) AskForUpdate();
        else if (this_vn < vn_kamtarin && LoadingBarScript.login_shode) page.Windows.Enqueue(UpdatePrompts.CreateOptional);
        var first = LoadingBarScript.login_shode;
        LoadingBarScript.login_shode = false;
        Refreshing.Raise(first);
        if (Store.Int(AccountLockKey) != 0)
        {
            page.Windows.OpenOnce(CreateLockedWindow());
            return false;
        }
        MigrateOldCoins();
        Refreshed.Raise();
        if (group_mgr.IsNameUnconfirmed) page.Server.ResendPlayerName();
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
    public static bool IsTooOld(int level, int leastVersion, int levels) =>
        this_vn + VersionTolerance < leastVersion
        || (level + 1 >= Main_marhaleHA.number_start_marhaleCup && levels > Main_marhaleHA.number_start_marhaleCup);

    private void AskForUpdate()
    {
        if (hasAskedForUpdate) return;
        hasAskedForUpdate = true;
        page.Windows.Enqueue(UpdatePrompts.CreateRequired);
    }

    /// <summary>Its only way leads out of the game.</summary>
    private Window CreateLockedWindow() => Panels.QuestionWindow("panel_qev", "حساب بسته است", "پشتیبانی این حساب را بسته است. تا دوباره باز نشود، نمیتوانی بازی کنی.",
        new Button("btn_exit", Skin.OrangeButton, "خروج") { Clicked = { page.Navigation.Exit_app } });

    /// <summary>Early players kept their coins under another key.</summary>
    private static void MigrateOldCoins()
    {
        const string OldKey = "Gems";
        var coins = Store.Int(OldKey);
        if (coins <= 0) return;
        using (Store.Batch())
        {
            Store.Set(OldKey, 0);
            Wallet.Coins.Amount = coins;
        }
    }
}
