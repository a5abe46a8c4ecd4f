using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The national cup on the main page: its icon, joining, and the stars on their way to the server.</summary>
public sealed class iranCup_mgr
{
    internal const string Title = "جام قهرمانان", OwnCodeText = "کد کاربری شما در جام قهرمانان: ";

    /// <summary>The day on which the server was last asked. A cup may end at any midnight, so each day asks once even without new stars.</summary>
    private static readonly WorldLocal<DateOnly?> lastSendDay = new();

    private readonly Page page;
    private readonly userLeader_iranCup_List leaderboard;
    private Window? leaderboardWindow;

    private iranCup_mgr(Page page, PlayerMenu players)
    {
        this.page = page;
        leaderboard = new userLeader_iranCup_List(page.Server, players) { SendStars = startupdateIranCup_users, JoinPressed = OpenInvitation };
        page.Add(new PageIcon("icon_iranCup", IconSlot.NationalCup, "national_cup", "قهرمانان", OnIconPressed)
        {
            SheetsToPreload = ["stage_cup", "chef", "national_cup_big"],
            IsAvailable = static () => NationalCup.IsOn,
        });
        page.Profile.Refreshed.Add(SendStarsIfDue);
        // The game may stand open over night. At its start the refresh comes first.
        page.Add(new ValueWatcher<DateOnly>(static () => Today, _ =>
        {
            if (lastSendDay.Value != null) SendStarsIfDue();
        }));
    }

    private static DateOnly Today => DateOnly.FromDateTime(World.Current.Clock.LocalNow);

    public static iranCup_mgr AddTo(Page page, PlayerMenu players) => new(page, players);

    /// <summary>The best players above the player's own line, for a light field of somebody else.</summary>
    public Element CreateLeaderboard(Action<Element?> pin) => leaderboard.CreateListWithPinnedRow(pin);

    internal static Image CupStage() => PrizeStage("stage_cup", "chef", TrophyImage("national_cup_big"));

    /// <param name="username1">What the player is called in the cup.</param>
    private static ServerRequest CreateEntryRequest(Endpoint endpoint, object username1) =>
        new(endpoint, ("username1", username1), ("round", Player.HighestLevel), ("result1", NationalCup.Stars));

    private void SendStarsIfDue()
    {
        if (!NationalCup.IsOn || lastSendDay.Value == Today && NationalCup.Stars == NationalCup.SentStars) return;
        lastSendDay.Value = Today;
        startupdateIranCup_users(static () => { });
    }

    private void OnIconPressed()
    {
        if (NationalCup.HasJoined) OpenLeaderboard();
        else OpenInvitation();
    }

    private void OpenInvitation() => page.Windows.Open(new CupInvitation(startCreateNewIranCup_users, OpenLeaderboard).Window);

    /// <summary>The window may be closed before the answer; the player has joined all the same.</summary>
    private void startCreateNewIranCup_users(CupInvitation invitation) =>
        page.Server.SendRequest(CreateEntryRequest(Endpoints.addIranCup_users, Player.Name) with
        {
            ButtonToDisable = invitation.JoinButton,
            Answered = answer =>
            {
                if (!ServerRecord.TryInt(answer, out var id) || id <= 0) throw new FormatException("it is no number in the cup");
                NationalCup.Join(id);
                World.Current.Store.TrySave();
                leaderboard.Invalidate();
                if (invitation.Window.Exists()) invitation.ShowJoined();
            },
            Failed = () =>
            {
                if (invitation.Window.Exists()) invitation.ShowFailure();
            },
        });

    /// <param name="then">Follows, whether or not the server has them.</param>
    private void startupdateIranCup_users(Action then)
    {
        if (!NationalCup.HasJoined)
        {
            then();
            return;
        }
        var (number, stars) = (NationalCup.PlayerNumber, NationalCup.Stars);
        page.Server.SendRequest(CreateEntryRequest(Endpoints.updateIranCup_users, NationalCup.PlayerNumber) with
        {
            Answered = answer =>
            {
                // Another answer may have told the end already.
                if (NationalCup.PlayerNumber == number) HandleAnswer(answer, stars);
                then();
            },
            Failed = () =>
            {
                // The next visit of the page asks again.
                lastSendDay.Value = default(DateOnly);
                then();
            },
        });
    }

    private void HandleAnswer(string answer, int stars)
    {
        if (CupResult.ParsePlace(answer) is not { } place)
        {
            NationalCup.SentStars = stars;
            return;
        }
        CupResult.EndNationalCup(page, place);
        leaderboard.Invalidate();
    }

    private void start_displayIranCup_users() => page.Server.SendRequest(new(Endpoints.displayIranCup_me)
    {
        IsOncePerScene = true,
        // The log must not know what the player is called.
        RecordsReceived = static entries => Log.Info("The entry in the national cup: "
            + string.Join(", ", entries.Select(static entry => $"number {entry.Text(3)}, {entry.Text(4)} stars, level {entry.Text(5)}"))),
    });

    private void OpenLeaderboard()
    {
        start_displayIranCup_users();
        var code = new Image("code", "timer_plate")
        {
            Anchor = Anchor.Top, Offset = (0, 282), Size = (470, 50), ScalesWithHeight = true,
            Children =
            [
                new Label("txt_code_in_iranCup", OwnCodeText + NationalCup.PlayerNumber, TextStyles.Heading with { Size = 24, Outline = 0 })
                {
                    Offset = (0, -1), Size = (420, 38), MinFontSize = 16,
                },
            ],
        };
        var own = leaderboard.CreateOwnRow();
        own.Anchor = Anchor.Bottom;
        own.Offset = (0, -28);
        own.Size = (InnerWidth, userLeader_iranCup_List.OwnRowHeight);
        // A player whose cup has ended may have joined the next from this very window.
        leaderboardWindow.Live()?.Close();
        leaderboardWindow = page.Windows.Open(StageWindow("panel_iranCup_leaderboard", Title, TallHeight, CupStage(), code, Panels.Field(344, 140, leaderboard.CreateList()), own));
    }
}
