namespace Tarnvik.Football;

/// <summary>The eight phrases to choose from, and a bubble under each side's face.</summary>
internal sealed class MatchChat : Element
{
    private const float BubbleSeconds = 4;

    private readonly Panel Panel_payam_for_send = new Panel("Panel_payam_for_send", Skin.InnerPanel) { Active = false, Size = (540, 348) }
        .At(296, 980);

    public MatchChat() : base("chat")
    {
        Size = (720, 1280);
        var phrases = OpponentChat.Phrases.Select((phrase, index) =>
            new Button($"btn_payam{index + 1}", Skin.Card with { TextStyle = TextStyles.Body with { Size = 25 }, ContentLift = 3 }, phrase)
            {
                Clicked = { () => onClick_send_payam(index + 1) },
            });
        Panel_payam_for_send.Back = () => Panel_payam_for_send.Active = false;
        Panel_payam_for_send.Add(new Grid { Columns = 2, Cell = (244, 72), Gap = 6, FromRight = true }.With(phrases));
        var open = UiParts.IconButton("btn_payam", Skin.RoundBlueButton, "chat", 92, onClick_show_dialog_payam).At(68, 1214);
        open.IsSwitch = true;
        this.With(open, Panel_payam_for_send);
    }

    public void AnswerShot(ShotResult end, bool isOpponents)
    {
        var (phrase, seconds) = OpponentChat.payam_hQevi_Gen(OpponentChat.EventKeyOf(end, isOpponents), World.Current.CosmeticRandom);
        if (phrase != 0) World.Current.Tweens.CallAfter(seconds, () => show_payam("bg_payam_recive", phrase, side: -1), this);
    }

    private void onClick_show_dialog_payam() => Panel_payam_for_send.PopIn().Active ^= true;

    private void onClick_send_payam(int phrase)
    {
        Panel_payam_for_send.Active = false;
        show_payam("bg_payam_send", phrase, side: 1);
    }

    private void show_payam(string name, int phrase, int side)
    {
        Find(name)?.Destroy();
        // The drawing's tail is at the lower right.
        var bubble = new Image("bubble", Skin.Bubble.SpriteName) { Size = (280, 116), Scale = new Vector2(side, -1) };
        var words = FootballUi.TextLine(OpponentChat.Phrases[phrase - 1], TextStyles.Body with { Size = 27 }, 240).FromTop(0, 68);
        Add(new Element(name) { Size = (280, 116), Touchable = false }.With(bubble, words).At(360 + side * 150, 228).PopIn())
            .Destroy(BubbleSeconds);
        Audio.Play("notice");
    }
}
