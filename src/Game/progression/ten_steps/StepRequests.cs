using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>What the server is asked and told about the ten steps.</summary>
public static class StepRequests
{
    private const string NoMobile = "00000", FirstStatus = "start_step1";

    private static Store Store => World.Current.Store;

    public static void ListenTo(group_mgr server, Action goalsChanged)
    {
        server.StartupRequestsDue.Add(() =>
        {
            var before = StepProgress.Goals;
            server.start_displayChalesh_Config(then: () =>
            {
                if (!before.SequenceEqual(StepProgress.Goals)) goalsChanged();
            });
        });
        server.PlayerStateSent.Add(() =>
        {
            if (Player.ChallengeStep > 0) server.startupdateChalesh_users();
        });
    }

    /// <summary>Asks what the steps demand, once in a scene.</summary>
    /// <param name="then">Follows the answer, or the failure.</param>
    public static void start_displayChalesh_Config(this group_mgr server, Action? then = null, bool waits = false) =>
        server.SendRequest(new(Endpoints.displayChalesh_Config)
        {
            IsOncePerScene = true,
            ShowsWaiting = waits,
            Failed = then,
            RecordsReceived = records =>
            {
                Chalesh_Config.set_Chalesh_Config(records);
                Store.TrySave();
                then?.Invoke();
            },
        });

    /// <summary>Sends how far the player has come.</summary>
    public static void startupdateChalesh_users(this group_mgr server)
    {
        var step = Player.ChallengeStep;
        var told = LastSentState.GetFor(server);
        if (IsValidStep(step)) told.Status = $"in_step{step}";
        server.SendRequest(CreateStateRequest(Endpoints.updateChalesh_users, told.Progress, told.Status) with
        {
            Answered = static _ => Store.Set("niaz_be_updateChalesh_users", "no"),
        });
    }

    /// <summary>A purchase brings tickets, and is told to the server. The caller saves.</summary>
    public static void startCreateNewChalesh_kharid(this group_mgr server, int price, string product)
    {
        Chalesh_Ticket.Add(Chalesh_Ticket.CountInProduct(product));
        var step = Player.ChallengeStep;
        server.SendRequest(new(Endpoints.addChalesh_kharid,
            ("user_step_num", step), ("user_step_value", LastSentState.GetFor(server).Progress), ("price", price), ("product_id", product),
            ("step_param_kharid", IsValidStep(step) ? StepProgress.Goal(step) : 0)));
    }

    /// <summary>Asks how many tickets the server has counted.</summary>
    public static void get_displayChalesh_Ticket(this group_mgr server, Action<int> came) => server.SendRequest(new(Endpoints.displayChalesh_Ticket)
    {
        ShowsWaiting = true,
        RecordsReceived = records => came(records.Select(static record => record.Int(0)).LastOrDefault()),
    });

    /// <summary>Asks the server to let the player in.</summary>
    public static void Post_CreateNewChalesh_users(this group_mgr server, Button enter, Action admitted) =>
        server.SendRequest(CreateStateRequest(Endpoints.addChalesh_users, LastSentState.GetFor(server).Progress, FirstStatus) with
        {
            ButtonToDisable = enter,
            Answered = answer =>
            {
                if (answer == "ok_qev") admitted();
            },
        });

    private static ServerRequest CreateStateRequest(Endpoint endpoint, int value, string status) =>
        new(endpoint, ("user_step_num", Player.ChallengeStep), ("user_step_value", value), ("status", status), ("mobile", NoMobile));

    private static bool IsValidStep(int step) => step is >= 1 and <= StepProgress.LastStep;

    /// <summary>Outside the ten steps a request repeats what the last one of its scene has said.</summary>
    private sealed class LastSentState : Component
    {
        public int Progress { get; private set; }
        public string Status { get; set; } = FirstStatus;

        public static LastSentState GetFor(group_mgr server)
        {
            var told = server.Get<LastSentState>() ?? server.Object.Add(new LastSentState());
            if (IsValidStep(Player.ChallengeStep)) told.Progress = StepProgress.Progress(Player.ChallengeStep);
            return told;
        }
    }
}
