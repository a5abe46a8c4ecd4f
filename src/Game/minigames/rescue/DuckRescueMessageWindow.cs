/*
 * Shows one reusable panel whose texts and primary action change with the occasion. The public
 * Show methods choose text keys and pass them to the private Show, which fills the labels, stores
 * the action, activates the root and starts the opening animation. The leave button keeps the
 * action given to the constructor. Pressing a button doesn't hide the window, so the callbacks or
 * their owner must call Hide.
 */
namespace Tarnvik.Minigames;

/// <summary>The window that is shown before the duck rescue starts, while it is paused and after it ends.</summary>
internal sealed class DuckRescueMessageWindow
{
    private readonly LocalizedTexts texts;
    private readonly Label titleLabel = MinigameUi.Label("Message Title", 0, 4, 540, 86, 48, TextStyles.Title);
    private readonly Label messageLabel = MinigameUi.Label("Message", 0, 0, 650, 200, 40, TextStyles.BodyText);
    private readonly Label rewardLabel = MinigameUi.Label("Reward", 0, -38, 680, 73, 36, TextStyles.Title);
    private readonly Button primaryButton;
    private readonly Button leaveButton;
    private readonly Element messagePanel;
    /// <summary>
    /// Replaced by each call of Show. The primary button is created once and reads this field when
    /// pressed, so it runs the latest action, or nothing before the first Show.
    /// </summary>
    private Action? onPrimaryButtonPressed;

    public DuckRescueMessageWindow(LocalizedTexts texts, Action onLeave)
    {
        this.texts = texts;
        primaryButton = MinigameUi.Button("Primary", 0, -130, 644, 100, Skin.GreenButton, "", () => onPrimaryButtonPressed?.Invoke());
        leaveButton = MinigameUi.Button("Secondary", 0, -228, 644, 84, Skin.BlueButton, "", onLeave);
        messagePanel = MinigameUi.Panel("Message Card", 0, DuckRescueBoardView.Position.Y, 800, 660, Skin.WindowPanel).WithChildren(
            MinigameUi.CreateTitlePlaque(titleLabel),
            MinigameUi.Panel("Card", 0, 115, 676, 220, Skin.InnerPanel).WithChildren(messageLabel),
            rewardLabel,
            primaryButton,
            leaveButton);
        var shade = MinigameUi.Panel("Overlay Shade", 0, DuckRescueBoardView.Position.Y, 850, 850, Color.FromHex("#1E0A4A99"));
        // Keeps touches from reaching the board's cells below. The shade comes before the panel
        // among the root's children, so the panel and its buttons lie above it.
        shade.BlocksTouches = true;
        Root = new Element("Rescue Overlay") { Anchor = Anchor.Stretch, Children = [shade, messagePanel] };
    }

    public Element Root { get; }

    public void ShowIntroMessage(string rewardText, Action onBegin) => Show("introTitle", "intro", rewardText, "start", onBegin);

    /// <summary>
    /// A pause has no reward to announce, so the reward line carries the text about retrying, and
    /// the second button gets its own caption.
    /// </summary>
    public void ShowPause(Action resume) => Show("pause", "pauseBody", texts.Get("freeRetry"), "resume", resume, "leave");

    public void ShowResult(bool won, string rewardText, Action retry) =>
        Show(won ? "win" : "lose", won ? "winBody" : "loseBody", rewardText, "retry", retry);

    public void Hide() => Root.Active = false;

    private void Show(string titleKey, string messageKey, string rewardText, string primaryKey, Action action, string secondaryKey = "back")
    {
        titleLabel.Text = texts.Get(titleKey);
        messageLabel.Text = texts.Get(messageKey);
        rewardLabel.Text = rewardText;
        primaryButton.Text = texts.Get(primaryKey);
        leaveButton.Text = texts.Get(secondaryKey);
        onPrimaryButtonPressed = action;
        Root.Active = true;
        Audio.Play("panel_open");
        // The message may be drawn before the animation's first step, so set its starting size and opacity here.
        Pose(0);
        // Real time keeps the opening independent of the game's clock.
        messagePanel.Animate(0.25f, Pose).UseRealTime();

        void Pose(float progress)
        {
            // OutBack overshoots 1 before it settles, and float.Lerp doesn't clamp, so the panel
            // briefly grows beyond full size. The opacity starts at 0.4 and is full at a progress
            // of 0.3.
            messagePanel.Scale = new(float.Lerp(0.8f, 1, Easings.OutBack(progress)));
            messagePanel.Alpha = MathF.Min(1, 0.4f + 2 * progress);
        }
    }
}
