using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The national cup (a competition for stars) on the main page: adds its icon, lets the player join, and uploads the player's stars.</summary>
public sealed class iranCup_mgr
{
    internal const string Title = "جام قهرمانان", OwnCodeLabelText = "کد کاربری شما در جام قهرمانان: ";

    /// <summary>The day on which the player's stars were last sent automatically. Null if this hasn't happened since the game was started.</summary>
    private static readonly PerWorldValue<DateOnly?> lastStarsSentDay = new();

    private readonly MainPageController page;
    private readonly userLeader_iranCup_List leaderboard;
    private Window? leaderboardWindow;

    private iranCup_mgr(MainPageController page, PlayerMenu playerMenu)
    {
        this.page = page;
        leaderboard = new userLeader_iranCup_List(
            page.ServerClient, playerMenu)
        { SendStarsAndThen = startupdateIranCup_users, OnJoinPressed = OpenJoinWindow };
        page.Add(new MainPageIcon("icon_iranCup", IconSlot.NationalCup, "national_cup", "قهرمانان", OnIconPressed)
        {
            SpriteSheetsToPreload = ["stage_cup", "chef", "national_cup_big"],
            IsAvailable = static () => NationalCup.IsRunning,
        });
        page.PlayerDataSync.RefreshCompleted.Add(SendStarsIfDue);
        ContestClock.RunOnEachNewDay(page, SendStarsIfDue);
        // The list contains the player's name.
        page.ServerClient.PlayerRegistered.Add(leaderboard.Invalidate);
    }

    private static DateOnly Today => DateOnly.FromDateTime(World.Current.Clock.LocalTime);

    public static iranCup_mgr AddTo(MainPageController page, PlayerMenu playerMenu) => new(page, playerMenu);

    /// <summary>Creates the list of the best players for another view, such as the leaderboards tab.</summary>
    /// <param name="pinRow">Called with the player's own row, to show it below the list. Called with null to remove the row.</param>
    public Element CreateLeaderboard(Action<Element?> pinRow) => leaderboard.CreateListWithPinnedRow(pinRow);

    internal static Image CreateCupHeader() => CreatePrizeHeader("stage_cup", "chef", CreateTrophyImage("national_cup_big"));

    /// <param name="nameOrNumber">The player's name when joining the cup. In later requests, the player's number in the cup.</param>
    private static ServerRequest CreateCupEntryRequest(Endpoint endpoint, object nameOrNumber) =>
        new(endpoint, ("username1", nameOrNumber), ("round", Player.HighestLevel), ("result1", NationalCup.Stars));

    private void SendStarsIfDue()
    {
        // Send the stars every day, even if there are no new ones: the response says whether the cup has ended.
        if (!NationalCup.IsRunning || lastStarsSentDay.Value == Today && NationalCup.Stars == NationalCup.StarsSentToServer) return;
        lastStarsSentDay.Value = Today;
        startupdateIranCup_users(static () => { });
    }

    private void OnIconPressed()
    {
        if (NationalCup.HasJoined) OpenLeaderboardWindow();
        else OpenJoinWindow();
    }

    private void OpenJoinWindow() => page.Windows.Open(new JoinCupWindow(startCreateNewIranCup_users, OpenLeaderboardWindow).Window);

    /// <summary>Sends the request to join the cup. If the player closes the invitation before the response arrives, they still join.</summary>
    private void startCreateNewIranCup_users(JoinCupWindow joinWindow) =>
        page.ServerClient.SendRequest(CreateCupEntryRequest(Endpoints.addIranCup_users, Player.Name) with
        {
            ButtonToDisable = joinWindow.JoinButton,
            ResponseReceived = response =>
            {
                if (!ServerResponseRecord.TryParseInt(response, out var playerNumber) || playerNumber <= 0)
                    throw new FormatException("it isn't a valid player number in the cup");
                NationalCup.Join(playerNumber);
                World.Current.Storage.TrySave();
                leaderboard.Invalidate();
                if (joinWindow.Window.Exists()) joinWindow.ShowJoinedText();
            },
            Failed = () =>
            {
                if (joinWindow.Window.Exists()) joinWindow.ShowConnectionError();
            },
        });

    /// <summary>Sends the player's stars in the national cup to the server.</summary>
    /// <param name="onCompleted">Always called at the end, even if the request fails.</param>
    private void startupdateIranCup_users(Action onCompleted)
    {
        if (!NationalCup.HasJoined)
        {
            onCompleted();
            return;
        }
        var (number, stars) = (NationalCup.ParticipantId, NationalCup.Stars);
        page.ServerClient.SendRequest(CreateCupEntryRequest(Endpoints.updateIranCup_users, NationalCup.ParticipantId) with
        {
            ResponseReceived = response =>
            {
                // Ignore the response if the cup has ended in the meantime, because another response has already reported its result.
                if (NationalCup.ParticipantId == number) HandleStarsResponse(response, stars);
                onCompleted();
            },
            Failed = () =>
            {
                // The stars haven't arrived. Store a day in the past, so that the next refresh of the page sends them again.
                lastStarsSentDay.Value = default(DateOnly);
                onCompleted();
            },
        });
    }

    private void HandleStarsResponse(string response, int stars)
    {
        if (CupResultHandler.ParseFinalRank(response) is not { } rank)
        {
            NationalCup.StarsSentToServer = stars;
            return;
        }
        CupResultHandler.EndNationalCup(page, rank);
        leaderboard.Invalidate();
    }

    private void start_displayIranCup_users() => page.ServerClient.SendRequest(new(Endpoints.displayIranCup_me)
    {
        IsSentOncePerScene = true,
        // Don't log the player's name, to protect their privacy.
        RecordsReceived = static entries => Log.Info("The entry in the national cup: "
            + string.Join(", ", entries.Select(static entry => $"number {entry.ReadText(3)}, {entry.ReadText(4)} stars, level {entry.ReadText(5)}"))),
    });

    private void OpenLeaderboardWindow()
    {
        start_displayIranCup_users();
        var codePanel = new Image("code", "timer_plate")
        {
            Anchor = Anchor.Top, Offset = (0, 282), Size = (470, 50), ScalesBordersWithHeight = true,
            Children =
            [
                new Label("txt_code_in_iranCup", OwnCodeLabelText + NationalCup.ParticipantId,
                    TextStyles.Heading with { FontSize = 24, OutlineWidth = 0 })
                {
                    Offset = (0, -1), Size = (420, 38), MinFontSize = 16,
                },
            ],
        };
        var ownRow = leaderboard.CreateOwnRow();
        ownRow.Anchor = Anchor.Bottom;
        ownRow.Offset = (0, -28);
        ownRow.Size = (WindowContentWidth, userLeader_iranCup_List.OwnRowHeight);
        // The player may have joined the cup from the leaderboard window, which is then still open. Close it before opening the new one.
        leaderboardWindow.NullIfDestroyed()?.Close();
        leaderboardWindow = page.Windows.Open(
            CreateContestWindow("panel_iranCup_leaderboard", Title, TallWindowHeight, CreateCupHeader(), codePanel,
                WindowBuilder.CreateInnerPanel(344, 140, leaderboard.CreateList()), ownRow));
    }
}
