/*
 * Shows one message at a time on its own canvas: Show destroys a notice that is still open, keeps
 * the new canvas in lastNotice, from which IsShown reads, and adds it to the scenes.
 */
namespace Tarnvik.LevelUi;

/// <summary>A short message in front of everything, until it is tapped away.</summary>
public static class LevelNotice
{
    private static readonly WorldLocal<Canvas?> lastNotice = new();

    public static bool IsShown => lastNotice.Value.Exists();

    public static void Show(string text)
    {
        lastNotice.Value.Live()?.Destroy();
        var notice = lastNotice.Value = new Canvas("LevelNotice", Layers.Windows);
        var ok = new Button("btn_ok", Skin.GreenButton, "باشه") { Anchor = Anchor.Bottom, Offset = (0, -48) };
        var window = new Window("Panel_notice", Skin.WindowPanel)
        {
            Size = (560, 320),
            Back = ok.Press,
            Children =
            [
                new Label("txt_notice", text, TextStyles.Title with { Size = 38 })
                {
                    Anchor = Anchor.Top, Offset = (0, 40), Size = (480, 140), Wraps = true, MinFontSize = 22,
                },
                ok,
            ],
            Components = [new VisibilityEvents { Closed = () => World.Current.Tweens.CallAfter(0, notice.Destroy, notice).InRealTime() }],
        };
        // Back presses this button too, so both ways end in Close. The Closed event then schedules
        // the destruction of the whole canvas, not just of the window.
        ok.Clicked.Add(window.Close);
        notice.Add(window);
        World.Current.Scenes.Add(notice);
    }
}
