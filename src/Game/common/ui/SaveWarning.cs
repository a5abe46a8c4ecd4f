namespace Tarnvik.Common;

/// <summary>Tells the player, once in a run, that the game can't be saved. It takes no touch, and the game goes on under it.</summary>
public static class SaveWarning
{
    private const float Seconds = 8;

    public static void Watch(World world)
    {
        world.Store.Failed += Tell;

        void Tell(StoreException error)
        {
            world.Store.Failed -= Tell;
            world.Do(() =>
            {
                Log.Warning(error.Message);
                // Over the scenes: the save that fails may be the one with which a scene ends.
                world.Scenes.Lasting.Add(new Canvas("Canvas_save_warning", Layers.Windows, order: short.MaxValue) { Children = [Build()] });
            });
        }
    }

    private static Image Build() => new("panel_save_failed", Skin.Window.Picture)
    {
        Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 270), Size = (640, 230), Touchable = false,
        Components = [new Passing(Seconds)],
        Children =
        [
            new Label("txt_title", "بازی ذخیره نشد", Type.Title with { Size = 38 }) { Anchor = Anchor.Top, Offset = (0, 34) },
            new Label("txt", "شاید حافظه دستگاه پر است. کمی جا باز کن تا پیشرفتت از دست نرود.", Type.Heading)
            {
                Anchor = Anchor.Top, Offset = (0, 96), Size = (560, 90), Wraps = true, SmallestSize = 22,
            },
        ],
    };
}
