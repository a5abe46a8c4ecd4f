using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Manages the ten-step challenge on the main page: shows its icon and new progress, and lets the player enter or restart the challenge.</summary>
public sealed class big_chalesh : Component
{
    public const int UnlockLevel = 10;

    private readonly MainPageController page;
    private readonly MainPageIcon icon;
    private readonly ChallengeProgressRing progressRing;
    private readonly TenStepChallengeWindow.ChallengeWindowActions buttonActions;
    private TenStepChallengeWindow? shownWindow;
    private SceneObject? welcomeWindow;

    /// <summary>
    /// Values for the animation after a win: the player's step when the main page was opened, and the progress that new wins have added to this step.
    /// </summary>
    private int active_step_ch, gainedProgress;

    private big_chalesh(MainPageController page, Shop shop, LevelOrCupStartButton startButton)
    {
        this.page = page;
        icon = page.Add(new MainPageIcon("btn_ten_steps", IconSlot.TenSteps, "challenge_big", "ده پله", startdisplayChalesh_Ticket)
        {
            SpriteSheetsToPreload = ["step", "story", "club_crown"],
            GetBadgeCount = static () => CanEnterChallenge ? NotificationBadge.SpecialCountForExclamationMark : 0,
        });
        progressRing = new ChallengeProgressRing(icon);
        buttonActions = new(BuyTickets: () => ShowShopPacks(shop), Enter: startCreateNewChalesh_users, Play: startButton.startGame, Restart: ConfirmRestart);
        page.LevelResultPresenter.Add(LevelResultOrder.TenSteps, () => animIcon_chleshBig(active_step_ch, gainedProgress));
        page.ProgressChangedByServer.Add(RefreshStepGoalLabels);
        TenStepChallengeRequests.RegisterAutomaticRequests(page.ServerClient, RefreshStepGoalLabels);
    }

    /// <summary>
    /// Raised when the latest wins or an opened star chest have completed a step. If an event handler stores values, they are saved together with the new step.
    /// </summary>
    public Signal StepCompleted { get; } = new();

    /// <summary>True if the player can use the ten-step challenge. Customer support can unlock it early by setting the player's step.</summary>
    private static bool IsUnlocked => Player.HighestLevel >= UnlockLevel || Player.TenStepChallengeStep > 0;

    private static bool CanEnterChallenge =>
        IsUnlocked && Player.TenStepChallengeStep <= 0 && Chalesh_Ticket.Count >= Chalesh_Ticket.RequiredTicketCount
            && !TenStepChallengeProgress.HasChallengeEnded;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static big_chalesh AddTo(MainPageController page, Shop shop, LevelOrCupStartButton startButton) =>
        page.Add(new big_chalesh(page, shop, startButton));

    protected override void OnStart()
    {
        TenStepChallengeProgress.ApplySeasonResets();
        if (TenStepChallengeProgress.HasNewStepToShow) page.Windows.EnqueuePriorityWindow(CreateStepReachedWindow);
        active_step_ch = Player.TenStepChallengeStep;
        UpdateProgressRing();
        gainedProgress = TenStepChallengeProgress.activeChalesh_big();
        if (Player.TenStepChallengeStep > active_step_ch) StepCompleted.Raise();
        if (gainedProgress == 0) UpdateProgressRing();
        Storage.TrySave();
        SandooghSetare.StarProgressChanged89 += OnStarClaim89;
        if (moarrefi_chBig.IsIntroductionDue) page.Windows.EnqueuePriorityWindow(() => moarrefi_chBig.show_beshe(icon));
    }

    protected override void OnDestroyed() => SandooghSetare.StarProgressChanged89 -= OnStarClaim89;

    // ---- showing progress

    private void UpdateProgressRing()
    {
        progressRing.Active = Player.TenStepChallengeStep > 0;
        progressRing.SetProgress(TenStepChallengeProgress.GetProgressFraction(Player.TenStepChallengeStep));
    }

    /// <summary>Updates the challenge's icon and open window. Called when the server has changed the goals of the ten steps or the player's progress.</summary>
    private void RefreshStepGoalLabels()
    {
        UpdateProgressRing();
        shownWindow.NullIfDestroyed()?.Refresh();
    }

    private IEnumerator animIcon_chleshBig(int step, int gainedCount)
    {
        if (gainedCount > 0)
        {
            yield return progressRing.AnimateProgressGain(
                gainedCount, TenStepChallengeTask.GetTaskForStep(step).SpriteName, TenStepChallengeProgress.GetProgressFraction(step));
            UpdateProgressRing();
        }
        // HasNewStepToShow can be true even without new progress. If earlier wins completed two steps, the page shows the second step only now.
        if (TenStepChallengeProgress.HasNewStepToShow) page.Windows.EnqueueWindow(CreateStepReachedWindow, canOpenWithIcon: true);
    }

    private TenStepChallengeWindow? CreateStepReachedWindow() =>
        TenStepChallengeProgress.HasNewStepToShow ? shownWindow = CreateStepsWindow(Chalesh_Ticket.Count) : null;

    private TenStepChallengeWindow CreateStepsWindow(int ticketCount)
    {
        var window = new TenStepChallengeWindow(ticketCount, buttonActions);
        if (TenStepChallengeProgress.HasNewStepToShow) window.AddConfetti();
        TenStepChallengeProgress.MarkNewStepShown();
        return window;
    }

    private void OnStarClaim89()
    {
        if (Player.TenStepChallengeStep == TenStepChallengeProgress.LastStep) StepCompleted.Raise();
        RunCoroutine(AfterCards());

        IEnumerator AfterCards()
        {
            do yield return null;
            while (!page.IsHomeViewFullyVisible);
            yield return animIcon_chleshBig(TenStepChallengeProgress.LastStep - 1, 1);
        }
    }

    // ---- the window

    public void startdisplayChalesh_Ticket()
    {
        // If the player taps the icon before the introduction has opened, show the introduction first, because it gives the player the tickets.
        if (moarrefi_chBig.show_beshe(icon) is { } introduction)
        {
            page.Windows.Open(introduction);
        }
        else if (!IsUnlocked)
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
            page.ServerClient.InvalidateLists(Endpoints.displayChalesh_Config);
            page.ServerClient.start_displayChalesh_Config(onCompleted: OpenChallengeWindow, showsWaiting: true);
        }
    }

    private void OpenChallengeWindow()
    {
        if (!Chalesh_Config.IsLoaded) Chalesh_Config.set_Chalesh_Config_offline();
        if (Player.TenStepChallengeStep <= 0 && TenStepChallengeSettings.Current.ticketsOnServer) page.ServerClient.get_displayChalesh_Ticket(Show);
        else Show(Chalesh_Ticket.Count);

        void Show(int ticketCount)
        {
            if (shownWindow.NullIfDestroyed() is not { Active: true }) shownWindow = page.Windows.Open(CreateStepsWindow(ticketCount));
        }
    }

    private void ShowShopPacks(Shop shop)
    {
        page.TabSwitcher.PressTab(MainTab.Shop);
        shop.show_pack_inShop(Array.FindIndex(Products.All, static product => product.IsPack));
    }

    private void startCreateNewChalesh_users(TenStepChallengeWindow window, Button enterButton)
    {
        if (TenStepChallengeSettings.Current.ticketsOnServer) page.ServerClient.RequestChallengeEntry(enterButton, Admit);
        else Admit();

        void Admit()
        {
            if (Player.TenStepChallengeStep <= 0) Player.TenStepChallengeStep = 1;
            Storage.TrySave();
            UpdateProgressRing();
            if (window.Exists()) window.AddConfetti().Refresh();
            const string Words = "مرحلههای تازه را ببر و یکییکی بالا برو. آن بالا باشگاه منتظر توست!";
            // On a slow connection, the player may reopen the window and press the button again before the server answers. Show only one message.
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
        ClubMemberProgress.MakeMembershipPermanent();
        TenStepChallengeProgress.reset_ChaleshBig();
        Storage.TrySave();
        UpdateProgressRing();
    }
}
