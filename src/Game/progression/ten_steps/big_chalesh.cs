using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The ten steps on the main page: their icon, their news after a win, and the ways in and out.</summary>
public sealed class big_chalesh : Component
{
    /// <summary>Won levels from which they can be entered.</summary>
    public const int Opens = 10;

    private readonly Page page;
    private readonly PageIcon icon;
    private readonly ChallengeRing ring;
    private readonly StepsWindow.Ways ways;
    private StepsWindow? shown;
    private SceneObject? welcome;

    /// <summary>The step at which this visit began, and what the levels before it have brought.</summary>
    private int active_step_ch, gain;

    private big_chalesh(Page page, Shop shop, StartButton start)
    {
        this.page = page;
        icon = page.Add(new PageIcon("btn_ten_steps", IconPlace.TenSteps, "challenge_big", "ده پله", startdisplayChalesh_Ticket)
        {
            Needs = ["step", "story", "club_crown"],
            Count = static () => MayEnter ? RedBadge.Mark : 0,
        });
        ring = new ChallengeRing(icon);
        ways = new(BuyTickets: () => ShowPacks(shop), Enter: startCreateNewChalesh_users, Play: start.startGame, Restart: AskToRestart);
        page.Turns.Add(Turn.TenSteps, () => animIcon_chleshBig(active_step_ch, gain));
        page.Restored.Add(RefreshStepGoalLabels);
        StepRequests.Listen(page.Server, RefreshStepGoalLabels);
    }

    /// <summary>The levels before this visit have completed a step. It is saved with what this changes.</summary>
    public Signal Climbed { get; } = new();

    /// <summary>Support may put a player on a step below that level. Their wins count, so they must see it.</summary>
    private static bool IsOpen => Player.HighestLevel >= Opens || Player.ChallengeStep > 0;

    private static bool MayEnter => IsOpen && Player.ChallengeStep <= 0 && Chalesh_Ticket.Held >= Chalesh_Ticket.Needed && !StepBook.HasEnded;

    private static Store Store => World.Current.Store;

    public static big_chalesh AddTo(Page page, Shop shop, StartButton start) => page.Add(new big_chalesh(page, shop, start));

    protected override void OnStart()
    {
        StepBook.Migrate();
        if (StepBook.IsUntold) page.Windows.AnnounceOverdue(Reached);
        active_step_ch = Player.ChallengeStep;
        ShowRing();
        gain = StepBook.activeChalesh_big();
        if (Player.ChallengeStep > active_step_ch) Climbed.Raise();
        if (gain == 0) ShowRing();
        Store.TrySave();
        SandooghSetare.StarProgressChanged89 += OnStarClaim89;
        if (moarrefi_chBig.IsDue) page.Windows.AnnounceOverdue(() => moarrefi_chBig.show_beshe(icon));
    }

    protected override void OnDestroyed() => SandooghSetare.StarProgressChanged89 -= OnStarClaim89;

    // ---- news

    private void ShowRing()
    {
        ring.Active = Player.ChallengeStep > 0;
        ring.Show(StepBook.Share(Player.ChallengeStep));
    }

    /// <summary>The server has changed the goals or the player's step, perhaps before their eyes.</summary>
    private void RefreshStepGoalLabels()
    {
        ShowRing();
        shown.Live()?.Show();
    }

    private IEnumerator animIcon_chleshBig(int step, int units)
    {
        if (units > 0)
        {
            yield return ring.Tell(units, StepKind.Of(step).Picture, StepBook.Share(step));
            ShowRing();
        }
        // A step that was reached together with the one before it has nothing more to count.
        if (StepBook.IsUntold) page.Windows.Announce(Reached, hasIcon: true);
    }

    /// <summary>Null for who has looked at the steps in the meantime.</summary>
    private StepsWindow? Reached() => StepBook.IsUntold ? shown = Stairs(Chalesh_Ticket.Held) : null;

    /// <summary>A step that was reached is celebrated by whatever shows it first.</summary>
    private StepsWindow Stairs(int tickets)
    {
        var window = new StepsWindow(tickets, ways);
        if (StepBook.IsUntold) window.Celebrating();
        StepBook.MarkTold();
        return window;
    }

    private void OnStarClaim89()
    {
        Run(AfterCards());

        IEnumerator AfterCards()
        {
            do yield return null;
            while (!page.IsHome);
            yield return animIcon_chleshBig(StepBook.Top - 1, 1);
        }
    }

    // ---- the window

    public void startdisplayChalesh_Ticket()
    {
        if (!IsOpen)
        {
            var words = $"چالش ده پله بعد از بردن مرحله {Opens} باز میشود.";
            page.Windows.Open(Panels.Tell("Panel_tozih_Active_chalesh_Big", StepsWindow.Title, words));
        }
        else if (Chalesh_Config.IsKnown)
        {
            Open();
        }
        else
        {
            page.Server.Forget(Endpoints.displayChalesh_Config);
            page.Server.start_displayChalesh_Config(then: Open, waits: true);
        }
    }

    private void Open()
    {
        if (!Chalesh_Config.IsKnown) Chalesh_Config.set_Chalesh_Config_offline();
        if (Player.ChallengeStep <= 0 && StepSettings.Current.ticketsOnServer) page.Server.get_displayChalesh_Ticket(Show);
        else Show(Chalesh_Ticket.Held);

        void Show(int tickets)
        {
            if (shown.Live() is not { Active: true }) shown = page.Windows.Open(Stairs(tickets));
        }
    }

    private void ShowPacks(Shop shop)
    {
        page.Views.Press(MainTab.Shop);
        shop.show_pack_inShop(Array.FindIndex(Products.All, static product => product.IsPack));
    }

    private void startCreateNewChalesh_users(StepsWindow window, Button enter)
    {
        if (StepSettings.Current.ticketsOnServer) page.Server.Post_CreateNewChalesh_users(enter, Admit);
        else Admit();

        void Admit()
        {
            if (Player.ChallengeStep <= 0) Player.ChallengeStep = 1;
            Store.TrySave();
            ShowRing();
            if (window.Exists()) window.Celebrating().Show();
            const string Words = "مرحلههای تازه را ببر و یکییکی بالا برو. آن بالا باشگاه منتظر توست!";
            // A slow server may answer two presses, of which one came from a window closed since.
            if (welcome.Live() is { Active: true }) return;
            welcome = page.Windows.Open(Panels.Tell("Panel_login_Chalesh_Big_mobile", "وارد چالش شدی!", Words));
        }
    }

    private void AskToRestart(StepsWindow window) => page.Windows.Open(Panels.Ask(
        "Panel_reset_ChaleshBig", "از نو؟", "به پای پلهها برمیگردی و عضو باشگاه میمانی.",
        new Button("btn_yes", Skin.Orange, "بله") { Click = { Restart, window.Close } },
        new Button("btn_no", Skin.Green, "نه")));

    private void Restart()
    {
        ClubBook.Admit();
        StepBook.reset_ChaleshBig();
        Store.TrySave();
        ShowRing();
    }
}
