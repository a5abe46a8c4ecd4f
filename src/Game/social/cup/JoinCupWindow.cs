using Tarnvik.MainPage;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>The window for joining the national cup. After the player has joined, it shows their new participant ID and a button for the leaderboard.</summary>
internal sealed class JoinCupWindow
{
    private readonly Image textPanel = CreateTextPanel("با بهترینهای کشور رقابت کن!",
        "در جام شرکت کن؛ از آن پس ستارههای هر مرحلهٔ تازه برایت شمرده میشوند.");

    private readonly Button btn_leaderboard_iranCup;

    /// <param name="join">Sends the request to the server, then calls <see cref="ShowJoinedText"/> or <see cref="ShowConnectionError"/>.</param>
    public JoinCupWindow(Action<JoinCupWindow> join, Action openLeaderboard)
    {
        Window = CreateContestWindow("panel_iranCup", iranCup_mgr.Title, ShortWindowHeight, iranCup_mgr.CreateCupHeader(), textPanel);
        JoinButton = WindowBuilder.CreateMainButton("btn_inter_inter_to_iranCup", "شرکت میکنم", () => join(this));
        btn_leaderboard_iranCup = WindowBuilder.CreateMainButton("btn_leaderboard_iranCup", "جدول جام", Window.Close);
        btn_leaderboard_iranCup.OnClicked.Add(openLeaderboard);
        btn_leaderboard_iranCup.Active = false;
        Window.WithChildren(JoinButton, btn_leaderboard_iranCup);
    }

    public Window Window { get; }

    public Button JoinButton { get; }

    public void ShowJoinedText()
    {
        SetText("به جام خوش آمدی!", iranCup_mgr.OwnCodeLabelText + NationalCup.ParticipantId);
        JoinButton.Active = false;
        btn_leaderboard_iranCup.Active = true;
        AddCelebration(Window);
    }

    public void ShowConnectionError() => SetText(ServerConnectionNotices.ServerNotReachedText, "کمی بعد دوباره امتحان کن.");

    private void SetText(string heading, string text)
    {
        ((Label)textPanel.Find("heading")!).Text = heading;
        ((Label)textPanel.Find("txt")!).Text = text;
    }
}
