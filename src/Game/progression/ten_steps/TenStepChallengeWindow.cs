/*
 * Builds the window in two layers: the header, title and close button are made once in the
 * constructor, while Refresh empties contentElement and fills it again with the step list or the
 * ended notice, the ticket display and one main button. What it shows depends on the player's
 * step, on whether the challenge has ended and on the ticket count given at construction. Nothing
 * here watches those values, so the owner must call Refresh after the step or the goals change.
 * The buttons only call the actions that the owner passed in.
 */
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>
/// The window of the ten-step challenge. It shows the list of steps. Players who haven't entered the challenge also see how many tickets they need.
/// </summary>
internal sealed class TenStepChallengeWindow : Window
{
    public const string Title = "چالش ده پله";

    /// <summary>
    /// StepListTop is also the height of the header, so the header ends exactly where the step list
    /// begins.
    /// </summary>
    private const float StepListTop = 200, ConfettiSeconds = 8;

    public sealed record ChallengeWindowActions(
        Action BuyTickets, Action<TenStepChallengeWindow, Button> Enter, Action Play, Action<TenStepChallengeWindow> Restart);

    private readonly Element contentElement = new("body") { Anchor = Anchor.Stretch };
    private readonly int ticketCount;
    private readonly ChallengeWindowActions buttonActions;

    public TenStepChallengeWindow(int ticketCount, ChallengeWindowActions buttonActions) : base("Panel_chalesh_big_run", Skin.WindowPanel)
    {
        // Extra tickets are cut off here, so a player with more than enough counts as having
        // exactly the required number. Refresh uses this stored count and doesn't read the tickets
        // again.
        this.ticketCount = Math.Clamp(ticketCount, 0, Chalesh_Ticket.RequiredTicketCount);
        this.buttonActions = buttonActions;
        Size = (ChallengeWindowWidth, 1116);
        Offset = (0, -10);
        this.WithChildren(CreateHeader(), contentElement, CreateNarrowWindowTitle(Title), WindowParts.CreateCloseButton(Close));
        // Must come after the fields are set, because the content is built from ticketCount and
        // buttonActions.
        Refresh();
    }

    public void Refresh()
    {
        // Without this, each further call would put another list and button on top of the old
        // ones.
        contentElement.ClearChildren();
        var hasEntered = Player.TenStepChallengeStep > 0;
        // The short panel ends at 200 + 684 = 884 and leaves room for the tickets at 958. The tall
        // one ends at 1012 and is used when no tickets are shown.
        var field = new Image("field", Skin.InnerPanel.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, StepListTop), Size = (592, hasEntered || TenStepChallengeProgress.HasChallengeEnded ? 812 : 684),
            Children = [TenStepChallengeProgress.HasChallengeEnded ? CreateEndedNotice() : TenStepChallengeList.Build(() => buttonActions.Restart(this))],
        };
        contentElement.Add(field);
        if (!hasEntered && !TenStepChallengeProgress.HasChallengeEnded)
            contentElement.Add(Chalesh_Ticket.set_Chalesh_Ticket(ticketCount).WithOffsetFromTopCentre(0, 958));
        contentElement.Add(CreateMainButton(hasEntered));
    }

    public TenStepChallengeWindow AddConfetti()
    {
        var confetti = new Confetti("particle_endStep");
        // Added to the window and not to contentElement, so a Refresh right afterwards doesn't
        // remove it.
        Add(confetti);
        confetti.Destroy(afterSeconds: ConfettiSeconds);
        Audio.Play("cups");
        return this;
    }

    private Button CreateMainButton(bool hasEntered)
    {
        // Checked first, so even a player who is halfway up can only close the window once the
        // challenge has ended.
        if (TenStepChallengeProgress.HasChallengeEnded) return WindowParts.CreateMainButton("btn_ok", "باشه", Close);
        // Combined delegates run in order: the window closes before the level starts.
        if (hasEntered) return WindowParts.CreateMainButton("btn_edame", "ادامه", Close + buttonActions.Play, WindowParts.CreateArrowIcon());
        if (ticketCount < Chalesh_Ticket.RequiredTicketCount)
            return WindowParts.CreateMainButton("btn_show_shop", "خرید بلیت", Close + buttonActions.BuyTickets);
        // Declared before the button is created, because the click handler passes the button
        // itself to Enter. The variable is set by the time anyone can click.
        Button? enterButton = null;
        return enterButton = WindowParts.CreateMainButton("btn_start_inter_to_chalesh", "ورود", () => buttonActions.Enter(this, enterButton!));
    }

    private static Element CreateHeader()
    {
        var words = TextStyles.Heading with { FontSize = 33 };
        return new Element("head")
        {
            Anchor = Anchor.Top, Size = (592, StepListTop),
            Children =
            [
                UiFactory.CreateIcon("crown", "club_crown", 120).WithOffsetFromTopCentre(226, 134),
                CreateFittedLabel("first", "ده پله را بالا برو", words, 290, TextAlign.Right).WithOffsetFromTopCentre(6, 112),
                CreateFittedLabel("second", "و عضو باشگاه شو!", words with { Color = TextStyles.Title.Color }, 290, TextAlign.Right)
                    .WithOffsetFromTopCentre(6, 158),
                TenStepChallengeSettings.Current.showsNewYearScore
                    ? noruz_main.Build().WithOffsetFromTopCentre(-216, 140)
                    : UiFactory.CreateIcon("mascot", "mascot_encourage_14", 184).WithOffsetFromTopCentre(-212, 142),
            ],
        };
    }

    private static Element CreateEndedNotice() => new("bg_payanChalesh_server")
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            UiFactory.CreateIcon("picture", "challenge_big", 200).WithOffsetFromTopCentre(0, 340),
            CreateFittedLabel("txt", "این دورهٔ چالش به پایان رسیده است", TextStyles.ListRowTitle, 540).WithOffsetFromTopCentre(0, 490),
            CreateFittedLabel("more", "منتظر دورهٔ تازه باش", TextStyles.SecondaryText, 540).WithOffsetFromTopCentre(0, 542),
        ],
    };
}
