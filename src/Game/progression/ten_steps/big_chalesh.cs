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
    private readonly ChallengeProgressRing progressRing;
    private readonly TenStepChallengeWindow.ChallengeWindowActions buttonActions;
    private TenStepChallengeWindow? shownWindow;
    private SceneObject? welcomeWindow;

    /// <summary>The step at which this visit began, and what the levels before it have brought.</summary>
    private int active_step_ch, gainedProgress;

    private big_chalesh(Page page, Shop shop, LevelStartButton startButton)
    {
        this.page = page;
        icon = page.Add(new PageIcon("btn_ten_steps", IconSlot.TenSteps, "challenge_big", "ده پله", startdisplayChalesh_Ticket)
        {
            SpriteSheetsToPreload = ["step", "story", "club_crown"],
            GetBadgeCount = static () => CanEnterChallenge ? NotificationBadge.ExclamationMarkCount : 0,
        });
        progressRing = new ChallengeProgressRing(icon);
        buttonActions = new(BuyTickets: () => ShowShopPacks(shop), Enter: startCreateNewChalesh_users, Play: startButton.startGame, Restart: ConfirmRestart);
        page.LevelResults.Add(LevelResultOrder.TenSteps, () => animIcon_chleshBig(active_step_ch, gainedProgress));
        page.ProgressRestored.Add(RefreshStepGoalLabels);
        TenStepChallengeRequests.SubscribeToServer(page.Server, RefreshStepGoalLabels);
    }

    /// <summary>The levels before this visit have completed a step. It is saved with what this changes.</summary>
    public Signal StepCompleted { get; } = new();

    /// <summary>Support may put a player on a step below that level. Their wins count, so they must see it.</summary>
    private static bool IsUnlocked => Player.HighestLevel >= UnlockLevel || Player.TenStepChallengeStep > 0;

    private static bool CanEnterChallenge => IsUnlocked && Player.TenStepChallengeStep <= 0 && Chalesh_Ticket.Count >= Chalesh_Ticket.RequiredTicketCount && !TenStepChallengeProgress.HasChallengeEnded;

    private static KeyValueStorage Store => World.Current.Store;

    public static big_chalesh AddTo(Page page, Shop shop, LevelStartButton startButton) => page.Add(new big_chalesh(page, shop, startButton));

    protected override void OnStart()
    {
        TenStepChallengeProgress.ApplySeasonResets();
        if (TenStepChallengeProgress.HasUnseenStep) page.Windows.EnqueueOverdueWindow(CreateStepReachedWindow);
        active_step_ch = Player.TenStepChallengeStep;
        UpdateProgressRing();
        gainedProgress = TenStepChallengeProgress.activeChalesh_big();
        if (Player.TenStepChallengeStep > active_step_ch) StepCompleted.Raise();
        if (gainedProgress == 0) UpdateProgressRing();
        Store.TrySave();
        SandooghSetare.StarProgressChanged89 += OnStarClaim89;
        if (moarrefi_chBig.IsIntroductionDue) page.Windows.EnqueueOverdueWindow(() => moarrefi_chBig.show_beshe(icon));
    }

    protected override void OnDestroyed() => SandooghSetare.StarProgressChanged89 -= OnStarClaim89;

    // ---- news

    private void UpdateProgressRing()
    {
        progressRing.Active = Player.TenStepChallengeStep > 0;
        progressRing.SetProgress(TenStepChallengeProgress.GetProgressFraction(Player.TenStepChallengeStep));
    }

    /// <summary>The server has changed the goals or the player's step, perhaps before their eyes.</summary>
    private void RefreshStepGoalLabels()
    {
        UpdateProgressRing();
        shownWindow.NullIfDestroyed()?.Refresh();
    }

    private IEnumerator animIcon_chleshBig(int step, int gainedCount)
    {
        if (gainedCount > 0)
        {
            yield return progressRing.AnimateGain(gainedCount, TenStepChallengeTask.GetTaskForStep(step).SpriteName, TenStepChallengeProgress.GetProgressFraction(step));
            UpdateProgressRing();
        }
        // A step that was reached together with the one before it has nothing more to count.
        if (TenStepChallengeProgress.HasUnseenStep) page.Windows.EnqueueWindow(CreateStepReachedWindow, hasIcon: true);
    }

    /// <summary>Null for who has looked at the steps in the meantime.</summary>
    private TenStepChallengeWindow? CreateStepReachedWindow() => TenStepChallengeProgress.HasUnseenStep ? shownWindow = CreateStepsWindow(Chalesh_Ticket.Count) : null;

    /// <summary>A step that was reached is celebrated by whatever shows it first.</summary>
    private TenStepChallengeWindow CreateStepsWindow(int ticketCount)
    {
        var window = new TenStepChallengeWindow(ticketCount, buttonActions);
        if (TenStepChallengeProgress.HasUnseenStep) window.AddConfetti();
        TenStepChallengeProgress.MarkStepSeen();
        return window;
    }

    private void OnStarClaim89()
    {
        RunCoroutine(AfterCards());

        IEnumerator AfterCards()
        {
            do yield return null;
            while (!page.IsHomeViewUncovered);
            yield return animIcon_chleshBig(TenStepChallengeProgress.LastStep - 1, 1);
        }
    }

    // ---- the window

    public void startdisplayChalesh_Ticket()
    {
        if (!IsUnlocked)
        {
            var text = $"چالش ده پله بعد از بردن مرحله {UnlockLevel} باز میشود.";
            page.Windows.Open(WindowBuilder.CreateMessageWindow("Panel_tozih_Active_chalesh_Big", TenStepChallengeWindow.Title, text));
        }
        else if (Chalesh_Config.IsLoaded)
        {
            OpenChallengeWindow();
        }
        else
        {
            page.Server.InvalidateLists(Endpoints.displayChalesh_Config);
            page.Server.start_displayChalesh_Config(onCompleted: OpenChallengeWindow, showsWaiting: true);
        }
    }

    private void OpenChallengeWindow()
    {
        if (!Chalesh_Config.IsLoaded) Chalesh_Config.set_Chalesh_Config_offline();
        if (Player.TenStepChallengeStep <= 0 && TenStepChallengeSettings.Current.ticketsOnServer) page.Server.get_displayChalesh_Ticket(Show);
        else Show(Chalesh_Ticket.Count);

        void Show(int ticketCount)
        {
            if (shownWindow.NullIfDestroyed() is not { Active: true }) shownWindow = page.Windows.Open(CreateStepsWindow(ticketCount));
        }
    }

    private void ShowShopPacks(Shop shop)
    {
        page.Views.PressTab(MainTab.Shop);
        shop.show_pack_inShop(Array.FindIndex(Products.All, static product => product.IsPack));
    }

    private void startCreateNewChalesh_users(TenStepChallengeWindow window, Button enterButton)
    {
        if (TenStepChallengeSettings.Current.ticketsOnServer) page.Server.Post_CreateNewChalesh_users(enterButton, Admit);
        else Admit();

        void Admit()
        {
            if (Player.TenStepChallengeStep <= 0) Player.TenStepChallengeStep = 1;
            Store.TrySave();
            UpdateProgressRing();
            if (window.Exists()) window.AddConfetti().Refresh();
            const string Words = "مرحلههای تازه را ببر و یکییکی بالا برو. آن بالا باشگاه منتظر توست!";
            // A slow server may answer two presses, of which one came from a window closed since.
            if (welcomeWindow.NullIfDestroyed() is { Active: true }) return;
            welcomeWindow = page.Windows.Open(WindowBuilder.CreateMessageWindow("Panel_login_Chalesh_Big_mobile", "وارد چالش شدی!", Words));
        }
    }

    private void ConfirmRestart(TenStepChallengeWindow window) => page.Windows.Open(WindowBuilder.CreateQuestionWindow(
        "Panel_reset_ChaleshBig", "از نو؟", "به پای پلهها برمیگردی و عضو باشگاه میمانی.",
        new Button("btn_yes", Skin.OrangeButton, "بله") { OnClicked = { Restart, window.Close } },
        new Button("btn_no", Skin.GreenButton, "نه")));

    private void Restart()
    {
        ClubProgress.SaveMembership();
        TenStepChallengeProgress.reset_ChaleshBig();
        Store.TrySave();
        UpdateProgressRing();
    }
}
