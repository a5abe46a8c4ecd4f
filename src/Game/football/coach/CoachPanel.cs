using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>All but stops the game behind the coach, for as long as he is there.</summary>
internal sealed class morabi() : Freeze("coach");

/// <summary>The coach and what he has to say, one message for each press.</summary>
internal sealed class CoachPanel : Element
{
    /// <summary>Values of the counter at which the next press ends the talk: plainly, or by handing over to the level.</summary>
    private const int Closing = 50, HandingOver = 51;

    private const string HeardKey = "help_morabi_aval_nasb";

    private static readonly (string Words, string Picture)[] str_help_morabi =
    [
        ("سلام قهرمان! مربی تو هستم.\nدر هر مرحله باید پیش از پایان وقت گل بزنی.", "fb_coach_happy"),
        ("روی مدافعها بزن تا از آنها بگذری. هر کدام که بماند، کار گلر را آسانتر میکند.", "fb_coach_talk"),
        ("دو مأموریت بالای زمین ستارهٔ دوم و سوم را میآورند.", "fb_coach_talk"),
        ("حالا یکی از هشت جای دروازه را بزن تا شوت کنی!", "fb_coach_happy"),
    ];

    private static readonly string[] clip_morabi = ["whistle", "notice"];

    private readonly Label txt_rtl_msg_morabi = Parts.Lines("", Type.Name, 380, 170, "txt_rtl_msg_morabi").FromTop(0, 112);
    private readonly Image coach = Props.Figure("fb_coach_talk", 580, 1240, 1.05f);
    private readonly Element stage = Props.Stage();
    private readonly Action? handOver;
    private int Counter_Rahnam_msg;

    private CoachPanel(Action? handOver) : base("Panel_help_morabi")
    {
        this.handOver = handOver;
        Anchor = Anchor.Stretch;
        var ok = Props.Wide("btn_bashe", Skin.Green, "باشه", () => onClick_bashe_btn_morabi_panel(1), 230).At(240, 1092);
        Back = ok.Press;
        stage.With(coach, Parts.Box(Skin.Bubble, 450, 250, "bubble").At(260, 930).With(txt_rtl_msg_morabi).Popping(), ok);
        this.With(new Cover("shade", Palette.Night.WithAlpha(0.55f)) { Components = [new Dusk()] }, stage);
        Add(new morabi());
    }

    public static bool HasBeenHeard => World.Current.Store.Int(HeardKey) == 1;

    /// <summary>A single word from the coach.</summary>
    public static CoachPanel Saying(string words)
    {
        var panel = new CoachPanel(null) { Counter_Rahnam_msg = Closing };
        panel.txt_rtl_msg_morabi.Text = words;
        return panel;
    }

    /// <summary>His four messages before the first level.</summary>
    public static CoachPanel Introduction(Action handOver)
    {
        var panel = new CoachPanel(handOver);
        World.Current.Store.Set(HeardKey, 1);
        World.Current.Store.TrySave();
        panel.onClick_bashe_btn_morabi_panel(0);
        return panel;
    }

    private void onClick_bashe_btn_morabi_panel(int pressed)
    {
        if (Counter_Rahnam_msg >= Closing)
        {
            Interactable = false;
            this.FadeTo(0, 0.16f).InRealTime().Then(Destroy);
            if (Counter_Rahnam_msg == HandingOver) handOver?.Invoke();
            return;
        }
        var message = Counter_Rahnam_msg += pressed;
        txt_rtl_msg_morabi.Text = str_help_morabi[message].Words;
        coach.Show(str_help_morabi[message].Picture);
        if (message < clip_morabi.Length) Audio.Play(clip_morabi[message], Strength.Full);
        if (message < str_help_morabi.Length - 1) return;
        stage.Add(Spotlight.Hand().At(604, 556));
        Counter_Rahnam_msg = HandingOver;
    }
}
