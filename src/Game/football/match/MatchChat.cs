namespace Tarnvik.Football;

/// <summary>What the opponent says, and when.</summary>
public static class Banter
{
    public static readonly string[] Phrases =
    [
        "من بهترم!", "چه خوش میگذرد!", "آفرین، چه گلی!", "ای وای!", "عیبی ندارد!", "شانس آوردی!", "بعدی را میگیرم!", "بازی خوبی بود!",
    ];

    /// <summary>For each event a number below the first is drawn; where it is a phrase's, that is said after its seconds.</summary>
    private static readonly Dictionary<string, (int Below, (int Phrase, int Seconds)[] Answers)> events = new()
    {
        ["QV_this_goal_shodan"] = (9, [(1, 2), (2, 2)]),
        ["QV_khordan_zamin"] = (9, [(4, 2), (6, 1)]),
        ["QV_this_goal_nashodan"] = (9, [(4, 2), (6, 1)]),
        ["karbar_this_goal_shodan"] = (9, [(3, 2), (7, 2)]),
        ["karbar_khordan_zamin"] = (12, [(1, 2), (2, 1), (5, 1)]),
        ["karbar_this_goal_nashodan"] = (12, [(1, 2), (2, 1), (5, 1)]),
    };

    public static string EventOf(ShotEnd end, bool isOpponents) => (isOpponents ? "QV_" : "karbar_") + end switch
    {
        ShotEnd.Goal => "this_goal_shodan",
        ShotEnd.Fell => "khordan_zamin",
        _ => "this_goal_nashodan",
    };

    /// <summary>Phrase 0 for silence.</summary>
    public static (int Phrase, int Seconds) payam_hQevi_Gen(string key, RandomStream random)
    {
        var drawn = random.Range(1, events[key].Below);
        return events[key].Answers.FirstOrDefault(answer => answer.Phrase == drawn);
    }
}

/// <summary>The eight phrases to choose from, and a bubble under each side's face.</summary>
internal sealed class MatchChat : Element
{
    private const float BubbleSeconds = 4;

    private readonly Panel Panel_payam_for_send = new Panel("Panel_payam_for_send", Skin.Inner) { Active = false, Size = (540, 348) }
        .At(296, 980);

    public MatchChat() : base("chat")
    {
        Size = (720, 1280);
        var phrases = Banter.Phrases.Select((phrase, index) =>
            new Button($"btn_payam{index + 1}", Skin.Card with { Text = Type.Body with { Size = 25 }, Lift = 3 }, phrase)
            {
                Click = { () => onClick_send_payam(index + 1) },
            });
        Panel_payam_for_send.Add(new Grid { Columns = 2, Cell = (244, 72), Gap = 6, FromRight = true }.With(phrases));
        this.With(Parts.Round("btn_payam", Skin.RoundBlue, "chat", 92, onClick_show_dialog_payam).At(68, 1214), Panel_payam_for_send);
    }

    public void Hear(ShotEnd end, bool isOpponents)
    {
        var (phrase, seconds) = Banter.payam_hQevi_Gen(Banter.EventOf(end, isOpponents), World.Current.Decoration);
        if (phrase != 0) World.Current.Tweens.After(seconds, () => Say("bg_payam_recive", phrase, side: -1), this);
    }

    private void onClick_show_dialog_payam() => Panel_payam_for_send.Popping().Active ^= true;

    private void onClick_send_payam(int phrase)
    {
        Panel_payam_for_send.Active = false;
        Say("bg_payam_send", phrase, side: 1);
    }

    private void Say(string name, int phrase, int side)
    {
        Find(name)?.Destroy();
        // The drawing's tail is at the lower right.
        var bubble = new Image("bubble", Skin.Bubble.Picture) { Size = (280, 116), Scale = new Vector2(side, -1) };
        var words = Props.Line(Banter.Phrases[phrase - 1], Type.Body with { Size = 27 }, 240).FromTop(0, 68);
        Add(new Element(name) { Size = (280, 116), Touchable = false }.With(bubble, words).At(360 + side * 150, 228).Popping())
            .Destroy(BubbleSeconds);
        Props.Sound("notice", 0.5f);
    }
}
