/*
 * Holds the controls of one reusable window that starts hidden. The caller fills it with Show,
 * which also makes it visible, and hides it again through Active. The main button runs whatever
 * action the latest Show passed in, while the back button runs the fixed onBack action.
 */
using static Tarnvik.Minigames.MinigameUi;

namespace Tarnvik.Minigames;

/// <summary>The window that is shown before a stage of the pin minigame starts, while it is paused and after it ends.</summary>
public sealed class PinPuzzleMessageWindow : Window
{
    private readonly Label titleLabel, bodyLabel, rewardLabel;
    private readonly Button primaryButton;
    private readonly Image duckImage = Picture("Duck", 0, 398, 150, 200, (Sprite?)null).WithPivot(0.5f, 1);
    private readonly Image lightRaysImage = UiFactory.CreateLightRays(520);
    /// <summary>
    /// The button's handler looks this up at the time of the press, so Show can replace the action
    /// without building a new button. It is null before the first Show, and a press then has no
    /// effect.
    /// </summary>
    private Action? onPrimaryButtonPressed;

    public PinPuzzleMessageWindow(string backButtonText, Action onBack) : base("Pin Overlay", Skin.WindowPanel)
    {
        Position = new(0, -10);
        Size = (850, 720);
        Active = false;
        lightRaysImage.Position = new(0, 480);
        this.WithChildren(
            lightRaysImage,
            duckImage,
            CreateTitlePlaque(titleLabel = Label("Message Title", 0, 4, 520, 86, 52, TextStyles.Title)),
            Panel("Message Field", 0, 98, 770, 310, Skin.InnerPanel),
            bodyLabel = Label("Message Body", 0, 138, 720, 200, 36, TextStyles.BodyText),
            rewardLabel = Label("Reward", 0, -8, 720, 71, 36, TextStyles.BodyText with { Color = Color.FromHex("#B81C66") }),
            primaryButton = Button("Primary", 0, -133, 688, 104, Skin.GreenButton, "", () => onPrimaryButtonPressed?.Invoke()),
            Button("Secondary", 0, -248, 688, 88, Skin.BlueButton, backButtonText, onBack));
    }

    /// <summary>
    /// Each call sets all the changeable parts, so nothing remains from the previous message.
    /// Without a duckPose both the duck and the rays are hidden, and the rays appear only with a
    /// happy duck.
    /// </summary>
    public void Show(string heading, string text, string rewardText, string buttonText, Action onButtonPressed, DuckPose? duckPose = null)
    {
        duckImage.Active = duckPose != null;
        duckImage.Sprite = duckPose is { } visiblePose ? RescueUi.FindDuckSprite(visiblePose) : null;
        lightRaysImage.Active = duckPose == DuckPose.Happy;
        titleLabel.Text = heading;
        bodyLabel.Text = text;
        rewardLabel.Text = rewardText;
        primaryButton.Text = buttonText;
        onPrimaryButtonPressed = onButtonPressed;
        // This comes last, when the window already has its new content.
        Active = true;
    }
}
