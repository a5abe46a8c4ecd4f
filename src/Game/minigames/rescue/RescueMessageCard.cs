/*
 * Presents the messages around an attempt on one card that is filled anew each time. The public
 * Show methods differ in their text keys and in the action they pass on; the private Show applies
 * these, activates the root and animates the card. Leaving is wired once in the constructor, while
 * the primary action is swapped with each message. Neither button closes the card here, so whoever
 * handles the press must call Hide.
 */
namespace Tarnvik.Minigames;

/// <summary>The message over the board, before an attempt, in its pause and after it. Its second button always leaves.</summary>
internal sealed class RescueMessageCard
{
    private readonly LocalizedTexts texts;
    private readonly Label titleLabel = UiKit.Label("Message Title", 0, 4, 540, 86, 48, TextStyles.Title);
    private readonly Label messageLabel = UiKit.Label("Message", 0, 0, 650, 200, 40, TextStyles.Body);
    private readonly Label rewardLabel = UiKit.Label("Reward", 0, -38, 680, 73, 36, TextStyles.Title);
    private readonly Button primaryButton;
    private readonly Button secondaryButton;
    private readonly Element cardPanel;
    /// <summary>
    /// Null until the first Show, in which case a press does nothing. Afterwards it holds the
    /// action of the latest message.
    /// </summary>
    private Action? primaryAction;

    public RescueMessageCard(LocalizedTexts words, Action leave)
    {
        this.texts = words;
        primaryButton = UiKit.Button("Primary", 0, -130, 644, 100, Skin.GreenButton, "", () => primaryAction?.Invoke());
        secondaryButton = UiKit.Button("Secondary", 0, -228, 644, 84, Skin.BlueButton, "", leave);
        cardPanel = UiKit.Panel("Message Card", 0, RescueBoard.Position.Y, 800, 660, Skin.WindowPanel).With(
            UiKit.TitlePlaque(titleLabel),
            UiKit.Panel("Card", 0, 115, 676, 220, Skin.InnerPanel).With(messageLabel),
            rewardLabel,
            primaryButton,
            secondaryButton);
        var shade = UiKit.Panel("Overlay Shade", 0, RescueBoard.Position.Y, 850, 850, Color.Hex("#1E0A4A99"));
        // Stops taps and swipes from reaching the board while a message is up.
        shade.BlocksTouches = true;
        Root = new Element("Rescue Overlay") { Anchor = Anchor.Stretch, Children = [shade, cardPanel] };
    }

    public Element Root { get; }

    public void ShowIntro(string rewardLine, Action begin) => Show("introTitle", "intro", rewardLine, "start", begin);

    /// <summary>
    /// The second button says "leave" instead of the default "back", but runs the same callback.
    /// </summary>
    public void ShowPause(Action resume) => Show("pause", "pauseBody", texts.Get("freeRetry"), "resume", resume, "leave");

    /// <summary>
    /// The caller supplies the finished reward line for a win as well as for a loss; the flag
    /// selects just the title and the message.
    /// </summary>
    public void ShowResult(bool won, string rewardLine, Action retry) =>
        Show(won ? "win" : "lose", won ? "winBody" : "loseBody", rewardLine, "retry", retry);

    public void Hide() => Root.Active = false;

    private void Show(string titleKey, string messageKey, string rewardLine, string primaryKey, Action action, string secondaryKey = "back")
    {
        titleLabel.Text = texts.Get(titleKey);
        messageLabel.Text = texts.Get(messageKey);
        rewardLabel.Text = rewardLine;
        primaryButton.Text = texts.Get(primaryKey);
        secondaryButton.Text = texts.Get(secondaryKey);
        primaryAction = action;
        Root.Active = true;
        Audio.Play("panel_open");
        // The first picture may come before the first step of the motion.
        Pose(0);
        // Running in real time makes the 0.25 seconds independent of the game's clock.
        cardPanel.Animate(0.25f, Pose).InRealTime();

        void Pose(float share)
        {
            // At a share of 0 the card has a scale of 0.8 and an opacity of 0.4. OutBack rises
            // above 1 before it settles, so the card swells slightly past its full size.
            cardPanel.Scale = new(float.Lerp(0.8f, 1, Eases.OutBack(share)));
            cardPanel.Alpha = MathF.Min(1, 0.4f + 2 * share);
        }
    }
}
