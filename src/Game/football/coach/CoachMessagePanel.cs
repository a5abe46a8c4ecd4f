/*
 * Shows the coach either with one given message or with the introduction, a fixed series of
 * messages. Both factory methods use the private constructor, and a single counter decides what
 * the button does: below the closing codes it is an index into the messages, otherwise the press
 * fades the panel out. The introduction also runs a callback when it closes. While the panel
 * exists, its morabi component slows the game's time.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>Almost stops the game's time while the coach is talking.</summary>
internal sealed class morabi() : TimeFreeze("coach");

/// <summary>Shows the football coach with a speech bubble. The button shows the next message, or closes the panel after the last one.</summary>
internal sealed class CoachMessagePanel : Element
{
    /// <summary>The message counter has one of these values while the last message is shown. The next press of the button then closes the panel.</summary>
    private const int ClosePanelActionCode = 50, EndIntroductionActionCode = 51;

    private const string IntroductionShownKey = "help_morabi_aval_nasb";

    private static readonly (string Text, string SpriteName)[] str_help_morabi =
    [
        ("سلام قهرمان! مربی تو هستم.\nدر هر مرحله باید پیش از پایان وقت گل بزنی.", "fb_coach_happy"),
        ("روی مدافعها بزن تا از آنها بگذری. هر کدام که بماند، کار گلر را آسانتر میکند.", "fb_coach_talk"),
        ("دو مأموریت بالای زمین ستارهٔ دوم و سوم را میآورند.", "fb_coach_talk"),
        ("حالا یکی از هشت جای دروازه را بزن تا شوت کنی!", "fb_coach_happy"),
    ];

    /// <summary>
    /// Matched to the messages by index. Only the first two messages have a sound, so the length is
    /// checked before playing.
    /// </summary>
    private static readonly string[] clip_morabi = ["whistle", "notice"];

    private readonly Label txt_rtl_msg_morabi = UiFactory.CreateWrappedLabel("", TextStyles.ListRowTitle, 380, 170, "txt_rtl_msg_morabi")
        .WithOffsetFromTopCentre(0, 112);
    private readonly Image coachImage = FootballUi.CreateCharacterImage("fb_coach_talk", 580, 1240, 1.05f);
    private readonly Element stage = FootballUi.CreateLayoutArea();
    /// <summary>
    /// Null for a single message, which has nothing to continue with.
    /// </summary>
    private readonly Action? onIntroductionEnd;
    private int Counter_Rahnam_msg;

    private CoachMessagePanel(Action? onFinished) : base("Panel_help_morabi")
    {
        this.onIntroductionEnd = onFinished;
        Anchor = Anchor.Stretch;
        var okButton = FootballUi.CreateWideButton("btn_bashe", Skin.GreenButton, "باشه", () => onClick_bashe_btn_morabi_panel(1), 230).At(240, 1092);
        // The Back key acts as a press of the button, so it also steps through the introduction
        // instead of skipping it.
        BackKeyAction = okButton.ClickIfUsable;
        stage.WithChildren(coachImage, UiFactory.CreatePanelImage(Skin.SpeechBubble, 450, 250, "bubble").At(260, 930).WithChildren(txt_rtl_msg_morabi).PopIn(),
            okButton);
        this.WithChildren(new FullScreenCover("shade", Palette.DarkBackdrop.WithAlpha(0.55f)) { Components = [new BackdropFadeIn()] }, stage);
        Add(new morabi());
    }

    public static bool WasIntroductionShown => World.Current.Storage.GetInt(IntroductionShownKey) == 1;

    public static CoachMessagePanel CreateMessage(string text)
    {
        // Starting at the closing code makes the first press close the panel, so the message list
        // is never read.
        var panel = new CoachMessagePanel(null) { Counter_Rahnam_msg = ClosePanelActionCode };
        panel.txt_rtl_msg_morabi.Text = text;
        return panel;
    }

    /// <summary>Creates the panel in which the coach explains the game before the player's first football level.</summary>
    public static CoachMessagePanel CreateIntroduction(Action onFinished)
    {
        var panel = new CoachMessagePanel(onFinished);
        // Saved when the panel is created, not when the last message is confirmed, so leaving
        // halfway still counts as shown.
        World.Current.Storage.Set(IntroductionShownKey, 1);
        World.Current.Storage.TrySave();
        // Adding 0 shows the message at index 0 without moving on.
        panel.onClick_bashe_btn_morabi_panel(0);
        return panel;
    }

    /// <summary>
    /// Presses take the counter from 0 through 1 and 2 to 3. Showing message 3 also adds the
    /// pointing hand and sets the counter to 51, so the following press closes the panel and runs
    /// the callback.
    /// </summary>
    private void onClick_bashe_btn_morabi_panel(int pressed)
    {
        if (Counter_Rahnam_msg >= ClosePanelActionCode)
        {
            // Blocks further presses during the fade, which could otherwise run the callback
            // again.
            IsInteractable = false;
            // The fade uses real time because the panel itself slows the game's time.
            this.FadeTo(0, 0.16f).UseRealTime().OnCompleted(Destroy);
            // Runs as the fade starts, so the panel is still on the screen at that moment.
            if (Counter_Rahnam_msg == EndIntroductionActionCode) onIntroductionEnd?.Invoke();
            return;
        }
        var message = Counter_Rahnam_msg += pressed;
        txt_rtl_msg_morabi.Text = str_help_morabi[message].Text;
        coachImage.ShowSprite(str_help_morabi[message].SpriteName);
        if (message < clip_morabi.Length) Audio.Play(clip_morabi[message], SoundLevel.Full);
        if (message < str_help_morabi.Length - 1) return;
        stage.Add(LessonSpotlight.CreatePointingHand().At(604, 556));
        Counter_Rahnam_msg = EndIntroductionActionCode;
    }
}
