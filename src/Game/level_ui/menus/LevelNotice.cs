namespace Tarnvik.LevelUi;

/// <summary>A short message in front of everything, until it is tapped away.</summary>
public static class LevelNotice
{
    private static readonly WorldLocal<Canvas?> last = new();

    public static bool IsShown => last.Value.Exists();

    public static void Show(string text)
    {
        last.Value.Live()?.Destroy();
        var notice = last.Value = new Canvas("LevelNotice", Layers.Windows);
        var ok = new Button("btn_ok", Skin.Green, "باشه") { Anchor = Anchor.Bottom, Offset = (0, -48) };
        var window = new Window("Panel_notice", Skin.Window)
        {
            Size = (560, 320),
            Back = ok.Press,
            Children =
            [
                new Label("txt_notice", text, Type.Title with { Size = 38 })
                {
                    Anchor = Anchor.Top, Offset = (0, 40), Size = (480, 140), Wraps = true, SmallestSize = 22,
                },
                ok,
            ],
            Components = [new Watch { Closed = () => World.Current.Tweens.After(0, notice.Destroy, notice).InRealTime() }],
        };
        ok.Click.Add(window.Close);
        notice.Add(window);
        World.Current.Scenes.Add(notice);
    }
}
