using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>The ten steps on the main page: their icon, their news after a win, and the ways in and out.</summary>
public sealed class big_chalesh : Component
{
    /// <summary>Won levels from which they can be entered.</summary>
    public const int UnlockLevel = 10;

    private readonly Page page;
    private readonly PageIcon icon;
    private readonly ChallengeProgressRing ring;
    private readonly StepsWindow.ButtonActions buttonActions;
    private StepsWindow? shownWindow;
    private SceneObject? welcomeWindow;

    /// <summary>The step at which this visit began, and what the levels before it have brought.</summary>
    private int active_step_ch, gainedUnits;

    private big_chalesh(Page page, Shop shop, StartButton start)
    {
        this.page = page;
        icon = page.Add(new PageIcon("btn_ten_steps", IconSlot.TenSteps, "challenge_big", "ده پله", startdisplayChalesh_Ticket)
        {
            SheetsToPreload = ["step", "story", "club_crown"],
            BadgeCount = static () => CanEnter ? NotificationBadge.ExclamationMark : 0,
        });
        ring = new ChallengeProgressRing(icon);
        buttonActions = new(BuyTickets: () => ShowShopPacks(shop), Enter: startCreateNewChalesh_users, Play: start.startGame, Restart: AskToRestart);
        page.Results.Add(ResultOrder.TenSteps, () => animIcon_chleshBig(active_step_ch, gainedUnits));
        page.ProgressRestored.Add(RefreshStepGoalLabels);
        StepRequests.ListenTo(page.Server, RefreshStepGoalLabels);
    }

    /// <summary>The levels before this visit have completed a step. It is saved with what this changes.</summary>
    public Signal StepReached { get; } = new();

    /// <summary>Support may put a player on a step below that level. Their wins count, so they must see it.</summary>
    private static bool IsUnlocked => Player.HighestLevel >= UnlockLevel || Player.ChallengeStep > 0;

    private static bool CanEnter => IsUnlocked && Player.ChallengeStep <= 0 && Chalesh_Ticket.Count >= Chalesh_Ticket.RequiredCount && !StepProgress.HasEnded;

    private static Store Store => World.Current.Store;

    public static big_chalesh AddTo(Page page, Shop shop, StartButton start) => page.Add(new big_chalesh(page, shop, start));

    protected override void OnStart()
    {
        StepProgress.Migrate();
        if (StepProgress.HasUnseenStep) page.Windows.EnqueueOverdue(CreateStepReachedWindow);
        active_step_ch = Player.ChallengeStep;
        UpdateRing();
        gainedUnits = StepProgress.activeChalesh_big();
        if (Player.ChallengeStep > active_step_ch) StepReached.Raise();
        if (gainedUnits == 0) UpdateRing();
        Store.TrySave();
        SandooghSetare.StarProgressChanged89 += OnStarClaim89;
        if (moarrefi_chBig.IsDue) page.Windows.EnqueueOverdue(() => moarrefi_chBig.show_beshe(icon));
    }

    protected override void OnDestroyed() => SandooghSetare.StarProgressChanged89 -= OnStarClaim89;

    // ---- news

    private void UpdateRing()
    {
        ring.Active = Player.ChallengeStep > 0;
        ring.SetProgress(StepProgress.ProgressFraction(Player.ChallengeStep));
    }

    /// <summary>The server has changed the goals or the player's step, perhaps before their eyes.</summary>
    private void RefreshStepGoalLabels()
    {
        UpdateRing();
        shownWindow.Live()?.Refresh();
    }

    private IEnumerator animIcon_chleshBig(int step, int units)
    {
        if (units > 0)
        {
            yield return ring.AnimateGain(units, StepTask.ForStep(step).SpriteName, StepProgress.ProgressFraction(step));
            UpdateRing();
        }
        // A step that was reached together with the one before it has nothing more to count.
        if (StepProgress.HasUnseenStep) page.Windows.Enqueue(CreateStepReachedWindow, hasIcon: true);
    }

    /// <summary>Null for who has looked at the steps in the meantime.</summary>
    private StepsWindow? CreateStepReachedWindow() => StepProgress.HasUnseenStep ? shownWindow = CreateStepsWindow(Chalesh_Ticket.Count) : null;

    /// <summary>A step that was reached is celebrated by whatever shows it first.</summary>
    private StepsWindow CreateStepsWindow(int tickets)
    {
        var window = new StepsWindow(tickets, buttonActions);
        if (StepProgress.HasUnseenStep) window.WithConfetti();
        StepProgress.MarkStepSeen();
        return window;
    }

    private void OnStarClaim89()
    {
        RunCoroutine(AfterCards());

        IEnumerator AfterCards()
        {
            do yield return null;
            while (!page.IsHomeUncovered);
            yield return animIcon_chleshBig(StepProgress.LastStep - 1, 1);
        }
    }

    // ---- the window

    public void startdisplayChalesh_Ticket()
    {
        if (!IsUnlocked)
        {
            var words = $"چالش ده پله بعد از بردن مرحله {UnlockLevel} باز میشود.";
            page.Windows.Open(Panels.MessageWindow("Panel_tozih_Active_chalesh_Big", StepsWindow.Title, words));
        }
        else if (Chalesh_Config.IsLoaded)
        {
            OpenWindow();
        }
        else
        {
            page.Server.InvalidateLists(Endpoints.displayChalesh_Config);
            page.Server.start_displayChalesh_Config(then: OpenWindow, waits: true);
        }
    }

    private void OpenWindow()
    {
        if (!Chalesh_Config.IsLoaded) Chalesh_Config.set_Chalesh_Config_offline();
        if (Player.ChallengeStep <= 0 && StepSettings.Current.ticketsOnServer) page.Server.get_displayChalesh_Ticket(Show);
        else Show(Chalesh_Ticket.Count);

        void Show(int tickets)
        {
            if (shownWindow.Live() is not { Active: true }) shownWindow = page.Windows.Open(CreateStepsWindow(tickets));
        }
    }

    private void ShowShopPacks(Shop shop)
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
            UpdateRing();
            if (window.Exists()) window.WithConfetti().Refresh();
            const string Words = "مرحلههای تازه را ببر و یکییکی بالا برو. آن بالا باشگاه منتظر توست!";
            // A slow server may answer two presses, of which one came from a window closed since.
            if (welcomeWindow.Live() is { Active: true }) return;
            welcomeWindow = page.Windows.Open(Panels.MessageWindow("Panel_login_Chalesh_Big_mobile", "وارد چالش شدی!", Words));
        }
    }

    private void AskToRestart(StepsWindow window) => page.Windows.Open(Panels.QuestionWindow(
        "Panel_reset_ChaleshBig", "از نو؟", "به پای پلهها برمیگردی و عضو باشگاه میمانی.",
        new Button("btn_yes", Skin.OrangeButton, "بله") { Clicked = { Restart, window.Close } },
        new Button("btn_no", Skin.GreenButton, "نه")));

    private void Restart()
    {
        ClubProgress.MarkMember();
        StepProgress.reset_ChaleshBig();
        Store.TrySave();
        UpdateRing();
    }
}
