/*
 * Builds one window that serves both before and after joining, by swapping its texts and buttons
 * instead of opening another. The join button hands this object to the join callback, which
 * reports the outcome through ShowJoined or ShowFailure. No request is sent from here.
 */
using Tarnvik.MainPage;
using static Tarnvik.Social.ContestWindowParts;

namespace Tarnvik.Social;

/// <summary>Invites into the national cup. Who joins finds their number in its place, and the way to the board.</summary>
internal sealed class CupInvitation
{
    private readonly Image textPanel = TextPanel("با بهترینهای کشور رقابت کن!",
        "در جام شرکت کن؛ از آن پس ستارههای هر مرحلهٔ تازه برایت شمرده میشوند.");

    private readonly Button btn_leaderboard_iranCup;

    /// <param name="join">Asks the server, and then calls <see cref="ShowJoined"/> or <see cref="ShowFailure"/>.</param>
    public CupInvitation(Action<CupInvitation> join, Action openBoard)
    {
        Window = StageWindow("panel_iranCup", iranCup_mgr.Title, ShortHeight, iranCup_mgr.CupStage(), textPanel);
        JoinButton = Panels.MainButton("btn_inter_inter_to_iranCup", "شرکت میکنم", () => join(this));
        // Needs Window to be set already, since its Close method is bound here.
        btn_leaderboard_iranCup = Panels.MainButton("btn_leaderboard_iranCup", "جدول جام", Window.Close);
        btn_leaderboard_iranCup.Clicked.Add(openBoard);
        btn_leaderboard_iranCup.Active = false;
        Window.With(JoinButton, btn_leaderboard_iranCup);
    }

    public Window Window { get; }

    public Button JoinButton { get; }

    /// <summary>
    /// The player number must be stored before this call, because the text reads it from
    /// NationalCup.
    /// </summary>
    public void ShowJoined()
    {
        SetText("به جام خوش آمدی!", iranCup_mgr.OwnCodeText + NationalCup.PlayerNumber);
        JoinButton.Active = false;
        btn_leaderboard_iranCup.Active = true;
        Celebrate(Window);
    }

    /// <summary>
    /// Leaves the join button active, so the player can try again.
    /// </summary>
    public void ShowFailure() => SetText(ServerMessages.NotReachedText, "کمی بعد دوباره امتحان کن.");

    /// <summary>
    /// Looks up the labels by the names they have in the text panel; renaming one there breaks
    /// this.
    /// </summary>
    private void SetText(string heading, string text)
    {
        ((Label)textPanel.Find("heading")!).Text = heading;
        ((Label)textPanel.Find("txt")!).Text = text;
    }
}
