/*
 * Shows speech bubbles for both sides of a match: the player's phrase after a tap in the phrase
 * panel, and the opponent's reaction to a shot, which ReactToShot shows after a delay. Both paths
 * end in show_payam, which expects a phrase number counted from 1.
 */
namespace Tarnvik.Football;

/// <summary>The chat during a football match. The player chooses from a list of phrases.</summary>
internal sealed class MatchChat : Element
{
    private const float BubbleDisplaySeconds = 4;

    private readonly Panel Panel_payam_for_send = new Panel("Panel_payam_for_send", Skin.InnerPanel) { Active = false, Size = (540, 348) }
        .At(296, 980);

    public MatchChat() : base("chat")
    {
        Size = (720, 1280);
        var phrases = OpponentChat.Phrases.Select((phrase, index) =>
            new Button($"btn_payam{index + 1}", Skin.Card with { TextStyle = TextStyles.BodyText with { FontSize = 25 }, TextUpwardOffset = 3 }, phrase)
            {
                // The index belongs to this call of the lambda, so each button keeps its own
                // number: index 0 sends phrase 1.
                OnClicked = { () => onClick_send_payam(index + 1) },
            });
        Panel_payam_for_send.BackKeyAction = () => Panel_payam_for_send.Active = false;
        Panel_payam_for_send.Add(new Grid { ColumnCount = 2, CellSize = (244, 72), ChildSpacing = 6, IsRightToLeft = true }.WithChildren(phrases));
        var openButton = UiFactory.CreateIconButton("btn_payam", Skin.RoundBlueButton, "chat", 92, onClick_show_dialog_payam).At(68, 1214);
        openButton.IsToggleButton = true;
        this.WithChildren(openButton, Panel_payam_for_send);
    }

    public void ReactToShot(ShotResult shotResult, bool isOpponentShot)
    {
        var (phraseNumber, seconds) = OpponentChat.payam_hQevi_Gen(OpponentChat.GetShotEventName(shotResult, isOpponentShot), World.Current.EffectsRandom);
        // Phrase number 0 means that the opponent stays silent. It must stop here, because
        // show_payam would turn it into index -1.
        if (phraseNumber != 0) World.Current.Tweens.CallAfter(seconds, () => show_payam("bg_payam_recive", phraseNumber, direction: -1), this);
    }

    private void onClick_show_dialog_payam() => Panel_payam_for_send.PopIn().Active ^= true;

    private void onClick_send_payam(int phraseNumber)
    {
        Panel_payam_for_send.Active = false;
        show_payam("bg_payam_send", phraseNumber, direction: 1);
    }

    private void show_payam(string name, int phraseNumber, int direction)
    {
        // Sent and received bubbles have different names, so a new phrase replaces only the
        // earlier bubble of the same side.
        Find(name)?.Destroy();
        // Flip the image, so that the tail of the speech bubble points up to the speaker's portrait.
        var bubble = new Image("bubble", Skin.SpeechBubble.SpriteName) { Size = (280, 116), Scale = new Vector2(direction, -1) };
        var phraseLabel = FootballUi.CreateTextLine(OpponentChat.Phrases[phraseNumber - 1], TextStyles.BodyText with { FontSize = 27 }, 240)
            .WithOffsetFromTopCentre(0, 68);
        // Direction 1 puts the bubble at x = 510, and -1 puts it at 210, equally far from 360.
        Add(new Element(name) { Size = (280, 116), IsTouchable = false }.WithChildren(bubble, phraseLabel).At(360 + direction * 150, 228).PopIn())
            .Destroy(BubbleDisplaySeconds);
        Audio.Play("notice");
    }
}
