namespace Tarnvik.Common;

/// <summary>Short messages that disappear by themselves. They don't block touches or pause the game.</summary>
public static class Toast
{
    /// <summary>
    /// Shows a message near the top of the screen. The message stays visible when the scene changes, and replaces an earlier one with the same name.
    /// </summary>
    public static void Show(string name, string title, string text, float seconds = 4) => ShowReplacing(name, Build(name, title, text, seconds));

    /// <summary>Shows a short text in the middle of the screen, usually the reason why something can't be done. Replaces the previous text.</summary>
    public static void ShowShort(string name, string text) => ShowReplacing("remark", new Image(name, Skin.Tooltip.SpriteName)
    {
        Size = (620, 112), IsTouchable = false, Components = [new TimedPopup(2) { UsesRealTime = true }],
        Children = [new Label("txt", text, TextStyles.Heading with { FontSize = 28 })
        {
            Offset = (0, -3), Size = (570, 84), WrapsLines = true, MinFontSize = 20
        }],
    });

    private static void ShowReplacing(string name, Element message)
    {
        var persistentRoot = World.Current.Scenes.PersistentRoot;
        var canvas = new Canvas("Canvas_" + name, Layers.Windows, order: short.MaxValue) { Children = [message] };
        persistentRoot.Children.LastOrDefault(otherCanvas => otherCanvas.Name == canvas.Name)?.Destroy();
        persistentRoot.Add(canvas);
    }

    private static Image Build(string name, string title, string text, float seconds) => new(name, Skin.WindowPanel.SpriteName)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 262), Size = (640, 206), IsTouchable = false,
        Components = [new TimedPopup(seconds) { UsesRealTime = true }],
        Children =
        [
            new Label("txt_title", title, TextStyles.Title with { FontSize = 38 }) { Anchor = Anchor.Top, Offset = (0, 30) },
            new Label("txt", text, TextStyles.Heading) { Anchor = Anchor.Top, Offset = (0, 84), Size = (560, 90), WrapsLines = true, MinFontSize = 16 },
        ],
    };
}
