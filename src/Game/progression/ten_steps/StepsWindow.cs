using static Tarnvik.Progression.ChallengeParts;

namespace Tarnvik.Progression;

/// <summary>The window of the ten steps: the stairs, the tickets of who has not entered, and one button.</summary>
internal sealed class StepsWindow : Window
{
    public const string Title = "چالش ده پله";

    private const float ListTop = 200, JoySeconds = 8;

    /// <summary>Where its buttons lead.</summary>
    public sealed record Ways(Action BuyTickets, Action<StepsWindow, Button> Enter, Action Play, Action<StepsWindow> Restart);

    private readonly Element body = new("body") { Anchor = Anchor.Stretch };
    private readonly int tickets;
    private readonly Ways ways;

    public StepsWindow(int tickets, Ways ways) : base("Panel_chalesh_big_run", Skin.Window)
    {
        this.tickets = Math.Clamp(tickets, 0, Chalesh_Ticket.Needed);
        this.ways = ways;
        Size = (WindowWidth, 1116);
        Offset = (0, -10);
        this.With(Head(), body, ShortRibbon(Title), MenuParts.CloseButton(Close));
        Show();
    }

    /// <summary>Shows what the store says now.</summary>
    public void Show()
    {
        body.Emptied();
        var isInside = Player.ChallengeStep > 0;
        var field = new Image("field", Skin.Inner.Picture)
        {
            Anchor = Anchor.Top, Offset = (0, ListTop), Size = (592, isInside || StepBook.HasEnded ? 812 : 684),
            Children = [StepBook.HasEnded ? Ended() : StepList.Build(() => ways.Restart(this))],
        };
        body.Add(field);
        if (!isInside && !StepBook.HasEnded) body.Add(Chalesh_Ticket.set_Chalesh_Ticket(tickets).FromTop(0, 958));
        body.Add(MainButton(isInside));
    }

    public StepsWindow Celebrating()
    {
        var joy = new Confetti("particle_endStep");
        Add(joy);
        joy.Destroy(afterSeconds: JoySeconds);
        Audio.Play("cups");
        return this;
    }

    private Button MainButton(bool isInside)
    {
        if (StepBook.HasEnded) return MenuParts.MainButton("btn_ok", "باشه", Close);
        if (isInside) return MenuParts.MainButton("btn_edame", "ادامه", Close + ways.Play, MenuParts.Forward());
        if (tickets < Chalesh_Ticket.Needed) return MenuParts.MainButton("btn_show_shop", "خرید بلیت", Close + ways.BuyTickets);
        Button? enter = null;
        return enter = MenuParts.MainButton("btn_start_inter_to_chalesh", "ورود", () => ways.Enter(this, enter!));
    }

    private static Element Head()
    {
        var words = Type.Heading with { Size = 33 };
        return new Element("head")
        {
            Anchor = Anchor.Top, Size = (592, ListTop),
            Children =
            [
                Parts.Icon("crown", "club_crown", 120).FromTop(226, 134),
                Line("first", "ده پله را بالا برو", words, 290, TextAlign.Right).FromTop(6, 112),
                Line("second", "و عضو باشگاه شو!", words with { Color = Type.Title.Color }, 290, TextAlign.Right).FromTop(6, 158),
                StepSettings.Current.showsNewYearScore
                    ? noruz_main.Build().FromTop(-216, 140)
                    : Parts.Icon("mascot", "mascot_encourage_14", 184).FromTop(-212, 142),
            ],
        };
    }

    private static Element Ended() => new("bg_payanChalesh_server")
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            Parts.Icon("picture", "challenge_big", 200).FromTop(0, 340),
            Line("txt", "این دورهٔ چالش به پایان رسیده است", Type.Name, 540).FromTop(0, 490),
            Line("more", "منتظر دورهٔ تازه باش", Type.Second, 540).FromTop(0, 542),
        ],
    };
}
