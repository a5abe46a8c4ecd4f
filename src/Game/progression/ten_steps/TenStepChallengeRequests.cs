using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Requests the goals and tickets of the ten-step challenge from the server, and sends the player's progress and purchases to it.</summary>
public static class TenStepChallengeRequests
{
    private const string MobileNumberPlaceholder = "00000", FirstStepStatus = "start_step1";

    private static KeyValueStorage Storage => World.Current.Storage;

    public static void RegisterAutomaticRequests(group_mgr server, Action onGoalsChanged)
    {
        server.StartupRequestsDue.Add(() =>
        {
            var before = TenStepChallengeProgress.AllStepGoals;
            server.start_displayChalesh_Config(onCompleted: () =>
            {
                if (!before.SequenceEqual(TenStepChallengeProgress.AllStepGoals)) onGoalsChanged();
            });
        });
        server.PlayerStateSent.Add(() =>
        {
            if (Player.TenStepChallengeStep > 0) server.startupdateChalesh_users();
        });
    }

    /// <summary>Requests the goals of the ten-step challenge, unless they were already received in this scene and are still up to date.</summary>
    /// <param name="onCompleted">Called after the response, or when the request has failed. Not called if no request is sent.</param>
    public static void start_displayChalesh_Config(this group_mgr server, Action? onCompleted = null, bool showsWaiting = false) =>
        server.SendRequest(new(Endpoints.displayChalesh_Config)
        {
            IsSentOncePerScene = true,
            ShowsWaitIndicator = showsWaiting,
            Failed = onCompleted,
            RecordsReceived = records =>
            {
                Chalesh_Config.set_Chalesh_Config(records);
                Storage.TrySave();
                onCompleted?.Invoke();
            },
        });

    /// <summary>Sends the player's current step and progress in the ten-step challenge to the server.</summary>
    public static void startupdateChalesh_users(this group_mgr server)
    {
        var step = Player.TenStepChallengeStep;
        var lastSentState = LastSentStepState.GetFor(server);
        if (IsValidStep(step)) lastSentState.Status = $"in_step{step}";
        server.SendRequest(CreateProgressRequest(Endpoints.updateChalesh_users, lastSentState.Progress, lastSentState.Status) with
        {
            ResponseReceived = static _ => Storage.Set("niaz_be_updateChalesh_users", "no"),
        });
    }

    /// <summary>
    /// Gives the player the tickets that come with a purchase, and reports the purchase to the server. The caller must then save the player's data to disk.
    /// </summary>
    public static void startCreateNewChalesh_kharid(this group_mgr server, int price, string productId)
    {
        Chalesh_Ticket.Add(Chalesh_Ticket.GetTicketCountOfProduct(productId));
        var step = Player.TenStepChallengeStep;
        server.SendRequest(new(Endpoints.addChalesh_kharid,
            ("user_step_num", step), ("user_step_value", LastSentStepState.GetFor(server).Progress), ("price", price), ("product_id", productId),
            ("step_param_kharid", IsValidStep(step) ? TenStepChallengeProgress.GetGoal(step) : 0)));
    }

    /// <summary>Asks the server how many tickets for the ten-step challenge the player has.</summary>
    public static void get_displayChalesh_Ticket(this group_mgr server, Action<int> onCountReceived) => server.SendRequest(new(Endpoints.displayChalesh_Ticket)
    {
        ShowsWaitIndicator = true,
        RecordsReceived = records => onCountReceived(records.Select(static record => record.ReadInt(0)).LastOrDefault()),
    });

    public static void RequestChallengeEntry(this group_mgr server, Button enterButton, Action onAdmitted) =>
        server.SendRequest(CreateProgressRequest(Endpoints.addChalesh_users, LastSentStepState.GetFor(server).Progress, FirstStepStatus) with
        {
            ButtonToDisable = enterButton,
            ResponseReceived = response =>
            {
                if (response == "ok_qev") onAdmitted();
            },
        });

    private static ServerRequest CreateProgressRequest(Endpoint endpoint, int progress, string status) =>
        new(endpoint, ("user_step_num", Player.TenStepChallengeStep), ("user_step_value", progress), ("status", status), ("mobile", MobileNumberPlaceholder));

    private static bool IsValidStep(int step) => step is >= 1 and <= TenStepChallengeProgress.LastStep;

    /// <summary>
    /// Remembers the progress and status that were last sent to the server. While the player isn't in the challenge, requests repeat these values.
    /// </summary>
    private sealed class LastSentStepState : Component
    {
        public int Progress { get; private set; }
        public string Status { get; set; } = FirstStepStatus;

        public static LastSentStepState GetFor(group_mgr server)
        {
            var state = server.Get<LastSentStepState>() ?? server.Object.Add(new LastSentStepState());
            if (IsValidStep(Player.TenStepChallengeStep)) state.Progress = TenStepChallengeProgress.GetProgress(Player.TenStepChallengeStep);
            return state;
        }
    }
}
