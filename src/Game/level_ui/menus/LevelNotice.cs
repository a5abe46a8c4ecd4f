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
        notice.Add(new Cover("shade", Palette.Night.WithAlpha(0.6f)));
        notice.Add(new Panel("Panel_notice", Skin.Window)
        {
            Size = (560, 320),
            Back = notice.Destroy,
            Children =
            [
                new Label("txt_notice", text, Type.Title with { Size = 38 })
                {
                    Anchor = Anchor.Top, Offset = (0, 40), Size = (480, 140), Wraps = true, SmallestSize = 22,
                },
                new Button("btn_ok", Skin.Green, "باشه") { Anchor = Anchor.Bottom, Offset = (0, -48), Click = { notice.Destroy } },
            ],
        });
        World.Current.Scenes.Add(notice);
    }
}
