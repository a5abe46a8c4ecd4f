using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>What the server is asked and told about the ten steps.</summary>
public static class StepRequests
{
    private const string NoMobile = "00000", FirstStatus = "start_step1";

    private static Store Store => World.Current.Store;

    public static void Listen(group_mgr server, Action goalsChanged)
    {
        server.AskingAtStart.Add(() =>
        {
            var before = StepBook.Goals;
            server.start_displayChalesh_Config(then: () =>
            {
                if (!before.SequenceEqual(StepBook.Goals)) goalsChanged();
            });
        });
        server.Synced.Add(() =>
        {
            if (Player.ChallengeStep > 0) server.startupdateChalesh_users();
        });
    }

    /// <summary>Asks what the steps demand, once in a scene.</summary>
    /// <param name="then">Follows the answer, or the failure.</param>
    public static void start_displayChalesh_Config(this group_mgr server, Action? then = null, bool waits = false) =>
        server.Ask(new(Endpoints.displayChalesh_Config)
        {
            Once = true,
            Waits = waits,
            Failed = then,
            Listed = records =>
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
        var told = LastTold.By(server);
        if (IsStep(step)) told.Status = $"in_step{step}";
        server.Ask(Standing(Endpoints.updateChalesh_users, told.Value, told.Status) with
        {
            Answered = static _ => Store.Set("niaz_be_updateChalesh_users", "no"),
        });
    }

    /// <summary>A purchase brings tickets, and is told to the server. The caller saves.</summary>
    public static void startCreateNewChalesh_kharid(this group_mgr server, int price, string product)
    {
        Chalesh_Ticket.Add(Chalesh_Ticket.Of(product));
        var step = Player.ChallengeStep;
        server.Ask(new(Endpoints.addChalesh_kharid,
            ("user_step_num", step), ("user_step_value", LastTold.By(server).Value), ("price", price), ("product_id", product),
            ("step_param_kharid", IsStep(step) ? StepBook.Goal(step) : 0)));
    }

    /// <summary>Asks how many tickets the server has counted.</summary>
    public static void get_displayChalesh_Ticket(this group_mgr server, Action<int> came) => server.Ask(new(Endpoints.displayChalesh_Ticket)
    {
        Waits = true,
        Listed = records => came(records.Select(static record => record.Int(0)).LastOrDefault()),
    });

    /// <summary>Asks the server to let the player in.</summary>
    public static void Post_CreateNewChalesh_users(this group_mgr server, Button enter, Action admitted) =>
        server.Ask(Standing(Endpoints.addChalesh_users, LastTold.By(server).Value, FirstStatus) with
        {
            Control = enter,
            Answered = answer =>
            {
                if (answer == "ok_qev") admitted();
            },
        });

    private static Question Standing(Endpoint endpoint, int value, string status) =>
        new(endpoint, ("user_step_num", Player.ChallengeStep), ("user_step_value", value), ("status", status), ("mobile", NoMobile));

    private static bool IsStep(int step) => step is >= 1 and <= StepBook.Top;

    /// <summary>Outside the ten steps a request repeats what the last one of its scene has said.</summary>
    private sealed class LastTold : Component
    {
        public int Value { get; private set; }
        public string Status { get; set; } = FirstStatus;

        public static LastTold By(group_mgr server)
        {
            var told = server.Get<LastTold>() ?? server.Object.Add(new LastTold());
            if (IsStep(Player.ChallengeStep)) told.Value = StepBook.Value(Player.ChallengeStep);
            return told;
        }
    }
}
