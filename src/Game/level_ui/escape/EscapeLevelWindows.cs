/*
 * Builds the windows around an escape level and leaves what happens next to the callbacks it is
 * given. Each public method passes its own content to CreateWindow, which adds the shared frame,
 * size and title ribbon, and takes its picture from CreateHeroImage. Nothing is stored here, so
 * each call makes a new window. The amounts in the texts come from EscapeLevelRules and follow a
 * change of the rules.
 */
namespace Tarnvik.LevelUi;

/// <summary>The windows of an escape level: one explains the task, the others appear after a win or a loss.</summary>
internal static class EscapeLevelWindows
{
    /// <summary>
    /// The task sentence is the one that the level view shows, so both places stay in step.
    /// </summary>
    public static Window CreateTaskWindow(int characterIndex, Action onStart, Action onClose) => CreateWindow("Panel_escape_task", "فرار از شربت",
    [
        CreateHeroImage(characterIndex, "scared"),
        new Label("task", EscapeLevelView.TaskText, TextStyles.Heading).WithOffsetFromTopCentre(0, 440),
        new Label("reward", $"تا شربت نرسیده، به در برسانش و {EscapeLevelRules.RewardCoins} سکه بگیر", TextStyles.TextOnViolet).WithOffsetFromTopCentre(0, 494),
        WindowParts.CreateMainButton("btn_escape_start", "شروع", onStart, WindowParts.CreateArrowIcon()),
        WindowParts.CreateCloseButton(onClose),
    ]);

    /// <summary>
    /// There is no close button, so the main button is the one control here that calls onLeave.
    /// </summary>
    public static Window CreateWonWindow(int characterIndex, Action onLeave) => CreateWindow("Panel_payanBazi", "فرار کرد!",
    [
        new Confetti("confetti"),
        WindowParts.CreateLightRays((0, 250), 520, Palette.Gold.WithAlpha(0.5f)),
        CreateHeroImage(characterIndex, "win"),
        new Image("reward", Skin.Row.SpriteName)
        {
            Anchor = Anchor.Top, Offset = (0, 424), Size = (220, 96),
            Children =
            [
                new Image("coin", "coin") { Offset = (44, -3), Size = (72, 72) },
                new Label("amount", $"+{EscapeLevelRules.RewardCoins}", TextStyles.LargeAmount with { FontSize = 48 }) { Offset = (-40, -3) },
            ],
        },
        WindowParts.CreateMainButton("btn_escape_done", "ادامه", onLeave, WindowParts.CreateArrowIcon()),
    ]);

    /// <summary>
    /// Expects the count at the moment of the loss and shows the remainder: 37 collected hearts
    /// leave 13 of 50. A run can't be lost at 50, so the number stays above zero.
    /// </summary>
    public static Window CreateLostWindow(int characterIndex, int collectedHearts, Action onRetry, Action onLeave) =>
        CreateWindow("Panel_timeOver", "در شربت گیر افتاد",
    [
        CreateHeroImage(characterIndex, "lose"),
        new Label("reason", $"{EscapeLevelRules.HeartsToEscape - collectedHearts} مهرهٔ قلبی دیگر لازم بود", TextStyles.Heading)
            .WithOffsetFromTopCentre(0, 440),
        new Label("again", "«دوباره» همین فرار را از نو شروع میکند", TextStyles.TextOnViolet).WithOffsetFromTopCentre(0, 494),
        WindowParts.CreateMainButton("btn_escape_retry", "دوباره", onRetry, WindowParts.CreateArrowIcon()),
        WindowParts.CreateCloseButton(onLeave),
    ], isUnrequestedOffer: true);

    /// <summary>
    /// The ribbon goes in before the caller's children, which keep their order.
    /// </summary>
    private static Window CreateWindow(string name, string title, Element[] children, bool isUnrequestedOffer = false) => new(name, Skin.WindowPanel)
    {
        IsUnrequestedOffer = isUnrequestedOffer, Size = (WindowParts.DefaultWindowWidth, 640), Offset = (0, -20),
        Children = [WindowBuilder.CreateTitleRibbon(title), .. children],
    };

    /// <summary>
    /// The pivot is at the bottom centre, so the picture fills the heights from 108 to 408 and ends
    /// above the labels that start at 440. Its 240 by 300 keeps the proportions of the 88 by 110
    /// hero in the level.
    /// </summary>
    private static Image CreateHeroImage(int characterIndex, string pose) => new("hero", EscapeLevelHero.GetSpriteName(characterIndex, pose))
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (0, 408), Size = (240, 300), Components = [new PulseAnimation()],
    };
}
