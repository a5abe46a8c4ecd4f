/*
 * Builds the challenge window around one body element, which Refresh empties and fills again from
 * the stored state. The header, ribbon and close button are made once, in the constructor. Whether
 * the challenge has ended, and otherwise whether the player is inside (step above 0), decides the
 * panel's height, the ticket row and the main button. Buying, entering, playing and restarting are
 * left to the callbacks in ButtonActions.
 */
using static Tarnvik.Progression.ChallengeUiParts;

namespace Tarnvik.Progression;

/// <summary>The window of the ten steps: the stairs, the tickets of who has not entered, and one button.</summary>
internal sealed class StepsWindow : Window
{
    public const string Title = "چالش ده پله";

    /// <summary>
    /// ListTop is both the header's height and the panel's top offset, so the two move together.
    /// </summary>
    private const float ListTop = 200, ConfettiSeconds = 8;

    /// <summary>Where its buttons lead.</summary>
    public sealed record ButtonActions(Action BuyTickets, Action<StepsWindow, Button> Enter, Action Play, Action<StepsWindow> Restart);

    private readonly Element body = new("body") { Anchor = Anchor.Stretch };
    /// <summary>
    /// Fixed when the window opens: Refresh doesn't read it again, so a new count needs a new
    /// window.
    /// </summary>
    private readonly int ticketCount;
    private readonly ButtonActions buttonActions;

    public StepsWindow(int tickets, ButtonActions ways) : base("Panel_chalesh_big_run", Skin.WindowPanel)
    {
        // Extra tickets are cut to the required count and a negative count becomes 0.
        this.ticketCount = Math.Clamp(tickets, 0, Chalesh_Ticket.RequiredCount);
        this.buttonActions = ways;
        Size = (WindowWidth, 1116);
        Offset = (0, -10);
        this.With(CreateHeader(), body, ShortRibbon(Title), MenuParts.CloseButton(Close));
        // Must come last, as it uses the ticket count and the actions set above.
        Refresh();
    }

    /// <summary>Shows what the store says now.</summary>
    public void Refresh()
    {
        body.ClearChildren();
        var isInside = Player.ChallengeStep > 0;
        // Without the ticket row the panel is 812 high. With it, the panel ends at 200 + 684 =
        // 884, which leaves room for the row at 958.
        var field = new Image("field", Skin.InnerPanel.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, ListTop), Size = (592, isInside || StepProgress.HasEnded ? 812 : 684),
            Children = [StepProgress.HasEnded ? CreateEndedNotice() : StepListView.Build(() => buttonActions.Restart(this))],
        };
        body.Add(field);
        if (!isInside && !StepProgress.HasEnded) body.Add(Chalesh_Ticket.set_Chalesh_Ticket(ticketCount).FromTop(0, 958));
        body.Add(MainButton(isInside));
    }

    public StepsWindow WithConfetti()
    {
        var joy = new Confetti("particle_endStep");
        Add(joy);
        joy.Destroy(afterSeconds: ConfettiSeconds);
        Audio.Play("cups");
        return this;
    }

    private Button MainButton(bool isInside)
    {
        // The end is tested first, so a player who is still inside an ended challenge can only
        // close the window.
        if (StepProgress.HasEnded) return MenuParts.MainButton("btn_ok", "باشه", Close);
        // The combined delegate runs in order: the window closes, then play begins.
        if (isInside) return MenuParts.MainButton("btn_edame", "ادامه", Close + buttonActions.Play, MenuParts.ForwardIcon());
        if (ticketCount < Chalesh_Ticket.RequiredCount) return MenuParts.MainButton("btn_show_shop", "خرید بلیت", Close + buttonActions.BuyTickets);
        // The click handler needs the button that is still being created. It captures the
        // variable, which is filled before anyone can click. Unlike the other buttons, this one
        // doesn't close the window itself.
        Button? enter = null;
        return enter = MenuParts.MainButton("btn_start_inter_to_chalesh", "ورود", () => buttonActions.Enter(this, enter!));
    }

    private static Element CreateHeader()
    {
        var words = TextStyles.Heading with { Size = 33 };
        return new Element("head")
        {
            Anchor = Anchor.Top, Size = (592, ListTop),
            Children =
            [
                UiParts.Icon("crown", "club_crown", 120).FromTop(226, 134),
                CreateFittedLabel("first", "ده پله را بالا برو", words, 290, TextAlign.Right).FromTop(6, 112),
                CreateFittedLabel("second", "و عضو باشگاه شو!", words with { Color = TextStyles.Title.Color }, 290, TextAlign.Right).FromTop(6, 158),
                StepSettings.Current.showsNewYearScore
                    ? noruz_main.Build().FromTop(-216, 140)
                    : UiParts.Icon("mascot", "mascot_encourage_14", 184).FromTop(-212, 142),
            ],
        };
    }

    private static Element CreateEndedNotice() => new("bg_payanChalesh_server")
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            UiParts.Icon("picture", "challenge_big", 200).FromTop(0, 340),
            CreateFittedLabel("txt", "این دورهٔ چالش به پایان رسیده است", TextStyles.Name, 540).FromTop(0, 490),
            CreateFittedLabel("more", "منتظر دورهٔ تازه باش", TextStyles.Secondary, 540).FromTop(0, 542),
        ],
    };
}
