/*
 * Builds the dialogs that open before an escape and after its end. Each public method supplies its
 * own title, hero pose, texts and buttons, and CreateWindow puts these parts under a ribbon in a
 * frame of one common size. No state is kept here and no window is shown: the caller gets a new
 * window on each call and passes in the actions that the buttons run.
 */
namespace Tarnvik.LevelUi;

/// <summary>What an escape is about, and its two ends.</summary>
internal static class EscapeWindows
{
    /// <summary>
    /// The task line reuses EscapeView.TaskText, so the dialog and the hint above the board can't
    /// disagree.
    /// </summary>
    public static Window TaskWindow(int character, Action start, Action close) => CreateWindow("Panel_escape_task", "فرار از شربت",
    [
        HeroImage(character, "scared"),
        new Label("task", EscapeView.TaskText, TextStyles.Heading).FromTop(0, 440),
        new Label("reward", $"تا شربت نرسیده، به در برسانش و {EscapeRules.RewardCoins} سکه بگیر", TextStyles.Pale).FromTop(0, 494),
        MenuParts.MainButton("btn_escape_start", "شروع", start, MenuParts.ForwardIcon()),
        MenuParts.CloseButton(close),
    ]);

    /// <summary>
    /// The amount is only displayed here; building or closing this window adds no coins.
    /// </summary>
    public static Window WonWindow(int character, Action leave) => CreateWindow("Panel_payanBazi", "فرار کرد!",
    [
        new Confetti("confetti"),
        MenuParts.Rays((0, 250), 520, Palette.Gold.WithAlpha(0.5f)),
        HeroImage(character, "win"),
        new Image("reward", Skin.Row.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, 424), Size = (220, 96),
            Children =
            [
                new Image("coin", "coin") { Offset = (44, -3), Size = (72, 72) },
                new Label("amount", $"+{EscapeRules.RewardCoins}", TextStyles.Amount with { Size = 48 }) { Offset = (-40, -3) },
            ],
        },
        MenuParts.MainButton("btn_escape_done", "ادامه", leave, MenuParts.ForwardIcon()),
    ]);

    /// <summary>
    /// The reason line subtracts the collected hearts from HeartsToEscape, so a count at or above
    /// that goal would show zero or less. The close button runs leave, not retry.
    /// </summary>
    public static Window LostWindow(int character, int hearts, Action retry, Action leave) => CreateWindow("Panel_timeOver", "در شربت گیر افتاد",
    [
        HeroImage(character, "lose"),
        new Label("reason", $"{EscapeRules.HeartsToEscape - hearts} مهرهٔ قلبی دیگر لازم بود", TextStyles.Heading).FromTop(0, 440),
        new Label("again", "«دوباره» همین فرار را از نو شروع میکند", TextStyles.Pale).FromTop(0, 494),
        MenuParts.MainButton("btn_escape_retry", "دوباره", retry, MenuParts.ForwardIcon()),
        MenuParts.CloseButton(leave),
    ], isOffer: true);

    /// <summary>
    /// The parts use fixed offsets from the top, so a change of the height 640 must be checked
    /// against each window.
    /// </summary>
    private static Window CreateWindow(string name, string title, Element[] parts, bool isOffer = false) => new(name, Skin.WindowPanel)
    {
        IsOffer = isOffer, Size = (MenuParts.Width, 640), Offset = (0, -20), Children = [Panels.Ribbon(title), .. parts],
    };

    /// <summary>
    /// The pivot is at the feet, so the picture spans 108 to 408 and ends above the texts at 424 or
    /// lower.
    /// </summary>
    private static Image HeroImage(int character, string pose) => new("hero", EscapeHero.SpriteName(character, pose))
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (0, 408), Size = (240, 300), Components = [new PulseAnimation()],
    };
}
