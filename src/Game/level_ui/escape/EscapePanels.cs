/*
 * Builds the windows that open an escape and close it, each from a hero picture, some texts and
 * buttons. Task, Escaped and Lost differ in their content and callbacks, while Make gives them the
 * same size, place and ribbon. The class keeps no state: the caller supplies the character and the
 * heart count, and the callbacks decide what follows.
 */
namespace Tarnvik.LevelUi;

/// <summary>What an escape is about, and its two ends.</summary>
internal static class EscapePanels
{
    public static Window Task(int character, Action start, Action close) => Make("Panel_escape_task", "فرار از شربت",
    [
        Hero(character, "scared"),
        new Label("task", EscapeView.Task, Type.Heading).FromTop(0, 440),
        new Label("reward", $"تا شربت نرسیده، به در برسانش و {EscapeRules.Coins} سکه بگیر", Type.Pale).FromTop(0, 494),
        MenuParts.MainButton("btn_escape_start", "شروع", start, MenuParts.Forward()),
        MenuParts.CloseButton(close),
    ]);

    /// <summary>
    /// Offers a single button, so leave is the one callback that this window can trigger.
    /// </summary>
    public static Window Escaped(int character, Action leave) => Make("Panel_payanBazi", "فرار کرد!",
    [
        new Confetti("confetti"),
        MenuParts.Rays((0, 250), 520, Palette.Gold.WithAlpha(0.5f)),
        Hero(character, "win"),
        new Image("reward", Skin.Row.Picture)
        {
            Anchor = Anchor.Top, Offset = (0, 424), Size = (220, 96),
            Children =
            [
                new Image("coin", "coin") { Offset = (44, -3), Size = (72, 72) },
                new Label("amount", $"+{EscapeRules.Coins}", Type.Amount with { Size = 48 }) { Offset = (-40, -3) },
            ],
        },
        MenuParts.MainButton("btn_escape_done", "ادامه", leave, MenuParts.Forward()),
    ]);

    /// <summary>
    /// The hearts argument is the number collected so far. The label subtracts it from the number
    /// required, so the player reads how many were missing.
    /// </summary>
    public static Window Lost(int character, int hearts, Action retry, Action leave) => Make("Panel_timeOver", "در شربت گیر افتاد",
    [
        Hero(character, "lose"),
        new Label("reason", $"{EscapeRules.Hearts - hearts} مهرهٔ قلبی دیگر لازم بود", Type.Heading).FromTop(0, 440),
        new Label("again", "«دوباره» همین فرار را از نو شروع میکند", Type.Pale).FromTop(0, 494),
        MenuParts.MainButton("btn_escape_retry", "دوباره", retry, MenuParts.Forward()),
        MenuParts.CloseButton(leave),
    ], isOffer: true);

    /// <summary>
    /// Only Lost passes true for isOffer; the other two windows rely on the default.
    /// </summary>
    private static Window Make(string name, string title, Element[] parts, bool isOffer = false) => new(name, Skin.Window)
    {
        IsOffer = isOffer, Size = (MenuParts.Width, 640), Offset = (0, -20), Children = [Panels.Ribbon(title), .. parts],
    };

    /// <summary>
    /// Offset places the bottom centre of the picture, so a change of height moves the head and
    /// leaves the feet at 408, above the text at 440.
    /// </summary>
    private static Image Hero(int character, string pose) => new("hero", EscapeHero.Picture(character, pose))
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 1), Offset = (0, 408), Size = (240, 300), Components = [new Breathing()],
    };
}
