/*
 * Reuses a single card for the introduction, the pause and the result. Each public Show method
 * maps its occasion to wording keys and hands them to the private Show, which fills the card,
 * stores what the primary button does and plays the opening motion. The card stays up after a
 * press until Hide is called, so that is left to the callbacks or their owner.
 */
namespace Tarnvik.Minigames;

/// <summary>The message over the board, before an attempt, in its pause and after it. Its second button always leaves.</summary>
internal sealed class RescueCard
{
    private readonly Wording words;
    private readonly Label title = UiKit.Label("Message Title", 0, 4, 540, 86, 48, Type.Title);
    private readonly Label message = UiKit.Label("Message", 0, 0, 650, 200, 40, Type.Body);
    private readonly Label reward = UiKit.Label("Reward", 0, -38, 680, 73, 36, Type.Title);
    private readonly Button primary;
    private readonly Button secondary;
    private readonly Element card;
    /// <summary>
    /// The primary button looks this up when it is pressed, so one button can begin, resume or
    /// retry, depending on the last Show.
    /// </summary>
    private Action? goOn;

    public RescueCard(Wording words, Action leave)
    {
        this.words = words;
        primary = UiKit.Button("Primary", 0, -130, 644, 100, Skin.Green, "", () => goOn?.Invoke());
        secondary = UiKit.Button("Secondary", 0, -228, 644, 84, Skin.Blue, "", leave);
        card = UiKit.Panel("Message Card", 0, RescueBoard.Place.Y, 800, 660, Skin.Window).With(
            UiKit.Plaque(title),
            UiKit.Panel("Card", 0, 115, 676, 220, Skin.Inner).With(message),
            reward,
            primary,
            secondary);
        var shade = UiKit.Panel("Overlay Shade", 0, RescueBoard.Place.Y, 850, 850, Color.Hex("#1E0A4A99"));
        // The shade comes first among the root's children, so the card is drawn over it.
        shade.IsTarget = true;
        Root = new Element("Rescue Overlay") { Anchor = Anchor.Stretch, Children = [shade, card] };
    }

    public Element Root { get; }

    public void ShowIntro(string rewardLine, Action begin) => Show("introTitle", "intro", rewardLine, "start", begin);

    /// <summary>
    /// The reward's place holds the retry text here, and the second button is labelled differently
    /// from the default.
    /// </summary>
    public void ShowPause(Action resume) => Show("pause", "pauseBody", words.T("freeRetry"), "resume", resume, "leave");

    public void ShowResult(bool won, string rewardLine, Action retry) =>
        Show(won ? "win" : "lose", won ? "winBody" : "loseBody", rewardLine, "retry", retry);

    public void Hide() => Root.Active = false;

    /// <summary>
    /// The reward line is shown as given, whereas the other texts are keys to look up.
    /// </summary>
    private void Show(string titleKey, string messageKey, string rewardLine, string primaryKey, Action action, string secondaryKey = "back")
    {
        title.Text = words.T(titleKey);
        message.Text = words.T(messageKey);
        reward.Text = rewardLine;
        primary.Text = words.T(primaryKey);
        secondary.Text = words.T(secondaryKey);
        goOn = action;
        Root.Active = true;
        Audio.Play("panel_open");
        // The first picture may come before the first step of the motion.
        Pose(0);
        card.Animate(0.25f, Pose).InRealTime();

        void Pose(float share)
        {
            // The scale starts at 0.8 and passes 1 shortly before the end, because OutBack
            // overshoots and float.Lerp doesn't clamp.
            card.Scale = new(float.Lerp(0.8f, 1, Eases.OutBack(share)));
            // Full opacity is reached at a share of 0.3, since 0.4 + 2 * 0.3 = 1.
            card.Alpha = MathF.Min(1, 0.4f + 2 * share);
        }
    }
}
