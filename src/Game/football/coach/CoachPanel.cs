/*
 * Shows the coach over a shaded game, either with a single message or with an introduction stepped
 * through by one button. Both factory methods build the same panel and differ in the starting
 * counter and in whether there is a callback to hand over to. Each press runs
 * onClick_bashe_btn_morabi_panel, which shows the next message or, once the counter has reached
 * ClosingStep, fades the panel out.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>All but stops the game behind the coach, for as long as he is there.</summary>
internal sealed class morabi() : TimeFreeze("coach");

/// <summary>The coach and what he has to say, one message for each press.</summary>
internal sealed class CoachPanel : Element
{
    /// <summary>Values of the counter at which the next press ends the talk: plainly, or by handing over to the level.</summary>
    private const int ClosingStep = 50, StartLevelStep = 51;

    private const string IntroductionShownKey = "help_morabi_aval_nasb";

    private static readonly (string Words, string Picture)[] str_help_morabi =
    [
        ("سلام قهرمان! مربی تو هستم.\nدر هر مرحله باید پیش از پایان وقت گل بزنی.", "fb_coach_happy"),
        ("روی مدافعها بزن تا از آنها بگذری. هر کدام که بماند، کار گلر را آسانتر میکند.", "fb_coach_talk"),
        ("دو مأموریت بالای زمین ستارهٔ دوم و سوم را میآورند.", "fb_coach_talk"),
        ("حالا یکی از هشت جای دروازه را بزن تا شوت کنی!", "fb_coach_happy"),
    ];

    /// <summary>
    /// Sounds by message index. Messages beyond the end of this array are silent, here the third
    /// and fourth.
    /// </summary>
    private static readonly string[] clip_morabi = ["whistle", "notice"];

    private readonly Label txt_rtl_msg_morabi = UiParts.WrappedLabel("", TextStyles.Name, 380, 170, "txt_rtl_msg_morabi").FromTop(0, 112);
    private readonly Image coach = FootballUi.CharacterImage("fb_coach_talk", 580, 1240, 1.05f);
    private readonly Element stage = FootballUi.DesignArea();
    private readonly Action? onIntroductionEnd;
    /// <summary>
    /// Index of the message on show, or one of the closing values. In the introduction it goes 0,
    /// 1, 2, 3 and jumps from 3 straight to 51, so the fourth press closes the panel.
    /// </summary>
    private int Counter_Rahnam_msg;

    private CoachPanel(Action? handOver) : base("Panel_help_morabi")
    {
        this.onIntroductionEnd = handOver;
        Anchor = Anchor.Stretch;
        var ok = FootballUi.WideButton("btn_bashe", Skin.GreenButton, "باشه", () => onClick_bashe_btn_morabi_panel(1), 230).At(240, 1092);
        Back = ok.Press;
        stage.With(coach, UiParts.Box(Skin.Bubble, 450, 250, "bubble").At(260, 930).With(txt_rtl_msg_morabi).PopIn(), ok);
        this.With(new Cover("shade", Palette.Night.WithAlpha(0.55f)) { Components = [new BackdropFade()] }, stage);
        Add(new morabi());
    }

    public static bool WasIntroductionShown => World.Current.Store.Int(IntroductionShownKey) == 1;

    /// <summary>A single word from the coach.</summary>
    public static CoachPanel CreateMessage(string words)
    {
        var panel = new CoachPanel(null) { Counter_Rahnam_msg = ClosingStep };
        panel.txt_rtl_msg_morabi.Text = words;
        return panel;
    }

    /// <summary>His four messages before the first level.</summary>
    public static CoachPanel CreateIntroduction(Action handOver)
    {
        var panel = new CoachPanel(handOver);
        // Stored before the first message is read, so an introduction left halfway still counts as
        // shown.
        World.Current.Store.Set(IntroductionShownKey, 1);
        World.Current.Store.TrySave();
        // A step of 0 fills in message 0 without advancing the counter.
        panel.onClick_bashe_btn_morabi_panel(0);
        return panel;
    }

    private void onClick_bashe_btn_morabi_panel(int pressed)
    {
        if (Counter_Rahnam_msg >= ClosingStep)
        {
            // The panel lives on during the fade, and another press would enter this branch again
            // and hand over twice.
            Interactable = false;
            // Runs in real time because the panel's own morabi nearly stops game time.
            this.FadeTo(0, 0.16f).InRealTime().Then(Destroy);
            if (Counter_Rahnam_msg == StartLevelStep) onIntroductionEnd?.Invoke();
            return;
        }
        var message = Counter_Rahnam_msg += pressed;
        txt_rtl_msg_morabi.Text = str_help_morabi[message].Words;
        coach.Show(str_help_morabi[message].Picture);
        if (message < clip_morabi.Length) Audio.Play(clip_morabi[message], SoundLevel.Full);
        if (message < str_help_morabi.Length - 1) return;
        stage.Add(LessonSpotlight.Hand().At(604, 556));
        Counter_Rahnam_msg = StartLevelStep;
    }
}
