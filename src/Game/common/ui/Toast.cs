namespace Tarnvik.Common;

/// <summary>A word that passes near the top of the picture. It takes no touch, and the game goes on under it.</summary>
public static class Toast
{
    /// <summary>Over the scenes, so that it outlasts the one that said it. It takes the place of an earlier one of its name.</summary>
    public static void Show(string name, string title, string text, float seconds = 4) => ShowReplacing(name, Build(name, title, text, seconds));

    /// <summary>One line in the middle, which says why something can't be done. It takes the place of the last.</summary>
    public static void ShowShort(string name, string text) => ShowReplacing("remark", new Image(name, Skin.Tooltip.SpriteName)
    {
        Size = (620, 112), Touchable = false, Components = [new TimedPopup(2)],
        Children = [new Label("txt", text, TextStyles.Heading with { Size = 28 }) { Offset = (0, -3), Size = (570, 84), Wraps = true, MinFontSize = 20 }],
    });

    private static void ShowReplacing(string name, Element word)
    {
        var lasting = World.Current.Scenes.PersistentRoot;
        var canvas = new Canvas("Canvas_" + name, Layers.Windows, order: short.MaxValue) { Children = [word] };
        lasting.Children.LastOrDefault(earlier => earlier.Name == canvas.Name)?.Destroy();
        lasting.Add(canvas);
    }

    private static Image Build(string name, string title, string text, float seconds) => new(name, Skin.WindowPanel.SpriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 262), Size = (640, 206), Touchable = false,
        Components = [new TimedPopup(seconds)],
        Children =
        [
            new Label("txt_title", title, TextStyles.Title with { Size = 38 }) { Anchor = Anchor.Top, Offset = (0, 30) },
            new Label("txt", text, TextStyles.Heading) { Anchor = Anchor.Top, Offset = (0, 84), Size = (560, 90), Wraps = true, MinFontSize = 16 },
        ],
    };
}
