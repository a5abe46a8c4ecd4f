/*
 * Builds a new canvas with one window for each message and destroys it after the window has
 * closed. The canvas, kept per world, is the only state: IsOpen is true as long as it exists,
 * which includes the time the window takes to close.
 */
namespace Tarnvik.LevelUi;

/// <summary>Shows a short message until the player closes it. The message appears in front of all other windows except the coin shop.</summary>
public static class MessageWindow
{
    private static readonly PerWorldValue<Canvas?> openMessageCanvas = new();

    public static bool IsOpen => openMessageCanvas.Value.Exists();

    public static void Show(string text)
    {
        // A second message replaces the first instead of piling up on it.
        openMessageCanvas.Value.NullIfDestroyed()?.Destroy();
        var notice = openMessageCanvas.Value = new Canvas("LevelNotice", Layers.Windows);
        var ok = new Button("btn_ok", Skin.GreenButton, "باشه") { Anchor = Anchor.Bottom, Offset = (0, -48) };
        var window = new Window("Panel_notice", Skin.WindowPanel)
        {
            Size = (560, 320),
            BackKeyAction = ok.ClickIfUsable,
            Children =
            [
                new Label("txt_notice", text, TextStyles.Title with { FontSize = 38 })
                {
                    Anchor = Anchor.Top, Offset = (0, 40), Size = (480, 140), WrapsLines = true, MinFontSize = 22,
                },
                ok,
            ],
            Components = [new VisibilityEvents { Closed = () => World.Current.Tweens.CallAfter(0, notice.Destroy, notice).UseRealTime() }],
        };
        // The button only closes the window; the Closed event then schedules the destruction of
        // the canvas.
        ok.OnClicked.Add(window.Close);
        notice.Add(window);
        World.Current.Scenes.Add(notice);
    }
}
