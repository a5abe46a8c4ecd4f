namespace Tarnvik.Common;

/// <summary>A word that passes near the top of the picture. It takes no touch, and the game goes on under it.</summary>
public static class Toast
{
    /// <summary>Over the scenes, so that it outlasts the one that said it. It takes the place of an earlier one of its name.</summary>
    public static void Show(string name, string title, string text, float seconds = 4) => Pass(name, Build(name, title, text, seconds));

    /// <summary>One line in the middle, which says why something can't be done. It takes the place of the last.</summary>
    public static void Remark(string name, string text) => Pass("remark", new Image(name, Skin.Tooltip.Picture)
    {
        Size = (620, 112), Touchable = false, Components = [new Passing(2)],
        Children = [new Label("txt", text, Type.Heading with { Size = 28 }) { Offset = (0, -3), Size = (570, 84), Wraps = true, SmallestSize = 20 }],
    });

    private static void Pass(string name, Element word)
    {
        var lasting = World.Current.Scenes.Lasting;
        var canvas = new Canvas("Canvas_" + name, Layers.Windows, order: short.MaxValue) { Children = [word] };
        lasting.Children.LastOrDefault(earlier => earlier.Name == canvas.Name)?.Destroy();
        lasting.Add(canvas);
    }

    private static Image Build(string name, string title, string text, float seconds) => new(name, Skin.Window.Picture)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 262), Size = (640, 206), Touchable = false,
        Components = [new Passing(seconds)],
        Children =
        [
            new Label("txt_title", title, Type.Title with { Size = 38 }) { Anchor = Anchor.Top, Offset = (0, 30) },
            new Label("txt", text, Type.Heading) { Anchor = Anchor.Top, Offset = (0, 84), Size = (560, 90), Wraps = true, SmallestSize = 16 },
        ],
    };
}
