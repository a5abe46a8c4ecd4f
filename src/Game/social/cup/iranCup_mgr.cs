using Tarnvik.MainPage;
using Tarnvik.Net;
using static Tarnvik.Social.ContestWindow;

namespace Tarnvik.Social;

/// <summary>The national cup on the main page: its icon, joining, and the stars on their way to the server.</summary>
public sealed class iranCup_mgr
{
    internal const string Title = "جام قهرمانان", OwnCode = "کد کاربری شما در جام قهرمانان: ";

    /// <summary>The day on which the server was last asked. A cup may end at any midnight, so each day asks once even without new stars.</summary>
    private static readonly WorldLocal<DateOnly?> asked = new();

    private readonly Page page;
    private readonly userLeader_iranCup_List board;
    private Window? boardWindow;

    private iranCup_mgr(Page page, PlayerPanel players)
    {
        this.page = page;
        board = new userLeader_iranCup_List(page.Server, players) { SendStars = startupdateIranCup_users, Join = OpenInvitation };
        page.Add(new PageIcon("icon_iranCup", IconPlace.NationalCup, "national_cup", "قهرمانان", Open)
        {
            Needs = ["stage_cup", "chef", "national_cup_big"],
            IsOpen = static () => NationalCup.IsOn,
        });
        page.Profile.Refreshed.Add(LookAfterCup);
        // The game may stand open over night. At its start the refresh comes first.
        page.Add(new Following<DateOnly>(static () => Today, _ =>
        {
            if (asked.Value != null) LookAfterCup();
        }));
    }

    private static DateOnly Today => DateOnly.FromDateTime(World.Current.Clock.LocalNow);

    public static iranCup_mgr AddTo(Page page, PlayerPanel players) => new(page, players);

    /// <summary>The best players above the player's own line, for a light field of somebody else.</summary>
    public Element Board(Action<Element?> pin) => board.Over(pin);

    internal static Image Hall() => Dais("stage_cup", "chef", Trophy("national_cup_big"));

    /// <param name="username1">What the player is called in the cup.</param>
    private static Question Entry(Endpoint endpoint, object username1) =>
        new(endpoint, ("username1", username1), ("round", Player.HighestLevel), ("result1", NationalCup.Stars));

    private void LookAfterCup()
    {
        if (!NationalCup.IsOn || asked.Value == Today && NationalCup.Stars == NationalCup.SentStars) return;
        asked.Value = Today;
        startupdateIranCup_users(static () => { });
    }

    private void Open()
    {
        if (NationalCup.HasJoined) OpenBoard();
        else OpenInvitation();
    }

    private void OpenInvitation() => page.Windows.Open(new CupInvitation(startCreateNewIranCup_users, OpenBoard).Window);

    /// <summary>The window may be closed before the answer; the player has joined all the same.</summary>
    private void startCreateNewIranCup_users(CupInvitation invitation) =>
        page.Server.Ask(Entry(Endpoints.addIranCup_users, Player.Name) with
        {
            Control = invitation.Join,
            Answered = answer =>
            {
                if (!Record.TryInt(answer, out var id) || id <= 0) throw new FormatException("it is no number in the cup");
                NationalCup.Join(id);
                World.Current.Store.TrySave();
                board.Forget();
                if (invitation.Window.Exists()) invitation.Welcome();
            },
            Failed = () =>
            {
                if (invitation.Window.Exists()) invitation.Excuse();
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
        var (number, stars) = (NationalCup.Id, NationalCup.Stars);
        page.Server.Ask(Entry(Endpoints.updateIranCup_users, NationalCup.Id) with
        {
            Answered = answer =>
            {
                // Another answer may have told the end already.
                if (NationalCup.Id == number) Hear(answer, stars);
                then();
            },
            Failed = () =>
            {
                // The next visit of the page asks again.
                asked.Value = default(DateOnly);
                then();
            },
        });
    }

    private void Hear(string answer, int stars)
    {
        if (CupVerdict.Read(answer) is not { } place)
        {
            NationalCup.SentStars = stars;
            return;
        }
        CupVerdict.Settle(page, place);
        board.Forget();
    }

    private void start_displayIranCup_users() => page.Server.Ask(new(Endpoints.displayIranCup_me)
    {
        Once = true,
        // The log must not know what the player is called.
        Listed = static entries => Log.Info("The entry in the national cup: "
            + string.Join(", ", entries.Select(static entry => $"number {entry.Text(3)}, {entry.Text(4)} stars, level {entry.Text(5)}"))),
    });

    private void OpenBoard()
    {
        start_displayIranCup_users();
        var code = new Image("code", "timer_plate")
        {
            Anchor = Anchor.Top, Offset = (0, 282), Size = (470, 50), KeepsHeight = true,
            Children =
            [
                new Label("txt_code_in_iranCup", OwnCode + NationalCup.Id, Type.Heading with { Size = 24, Outline = 0 })
                {
                    Offset = (0, -1), Size = (420, 38), SmallestSize = 16,
                },
            ],
        };
        var own = board.Own();
        own.Anchor = Anchor.Bottom;
        own.Offset = (0, -28);
        own.Size = (Inner, userLeader_iranCup_List.OwnHeight);
        // A player whose cup has ended may have joined the next from this very window.
        boardWindow.Live()?.Close();
        boardWindow = page.Windows.Open(Frame("panel_iranCup_leaderboard", Title, Tall, Hall(), code, Panels.Field(344, 140, board.List()), own));
    }
}
