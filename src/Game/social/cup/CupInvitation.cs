using Tarnvik.MainPage;
using static Tarnvik.Social.ContestWindow;

namespace Tarnvik.Social;

/// <summary>Invites into the national cup. Who joins finds their number in its place, and the way to the board.</summary>
internal sealed class CupInvitation
{
    private readonly Image words = Words("با بهترینهای کشور رقابت کن!",
        "در جام شرکت کن؛ از آن پس ستارههای هر مرحلهٔ تازه برایت شمرده میشوند.");

    private readonly Button btn_leaderboard_iranCup;

    /// <param name="join">Asks the server, and then calls <see cref="Welcome"/> or <see cref="Excuse"/>.</param>
    public CupInvitation(Action<CupInvitation> join, Action openBoard)
    {
        Window = Frame("panel_iranCup", iranCup_mgr.Title, Short, iranCup_mgr.Hall(), words);
        Join = Panels.Action("btn_inter_inter_to_iranCup", "شرکت میکنم", () => join(this));
        btn_leaderboard_iranCup = Panels.Action("btn_leaderboard_iranCup", "جدول جام", Window.Close);
        btn_leaderboard_iranCup.Click.Add(openBoard);
        btn_leaderboard_iranCup.Active = false;
        Window.With(Join, btn_leaderboard_iranCup);
    }

    public Window Window { get; }

    public Button Join { get; }

    public void Welcome()
    {
        Say("به جام خوش آمدی!", iranCup_mgr.OwnCode + NationalCup.Id);
        Join.Active = false;
        btn_leaderboard_iranCup.Active = true;
        Celebrate(Window);
    }

    public void Excuse() => Say(ServerWords.NotReached, "کمی بعد دوباره امتحان کن.");

    private void Say(string heading, string text)
    {
        ((Label)words.Find("heading")!).Text = heading;
        ((Label)words.Find("txt")!).Text = text;
    }
}
