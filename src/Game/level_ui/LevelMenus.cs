/*
 * Builds the windows for a won and a lost level; the button in each passes a level number to Play,
 * which stores it and restarts.
 */
namespace Tarnvik.LevelUi;

/// <summary>The windows that end a level: they say what happened, and lead on.</summary>
public static class LevelMenus
{
    public static Canvas Build()
    {
        var won = Menu("MenuComplete", "بردی!", "مرحله بعد", static () => Play(LevelManager.THIS.currentLevel + 1));
        var lost = Menu("MenuFailed", "این بار نشد", "دوباره", static () => Play(LevelManager.THIS.currentLevel));
        // One window serves as both MenuFailed and PreFailed, so a change to it affects both
        // cases.
        return new Canvas("CanvasGlobal", Layers.Windows)
        {
            Components = [new MenuReference { MenuComplete = won, MenuFailed = lost, PreFailed = lost }],
            Children = [won, lost],
        };
    }

    private static void Play(int level)
    {
        var world = World.Current;
        // If the next level has no text, as after the last level, OpenLevel keeps its former
        // value, but the restart still follows.
        if (world.Assets.Text($"Levels/Level_{level}") != null) world.Store.Set("OpenLevel", level);
        LevelManager.THIS.RestartLevel();
    }

    private static Window Menu(string name, string title, string button, Action go) => new(name, Skin.Window)
    {
        Active = false, Size = (560, 380),
        Children =
        [
            new Label("title", title, Type.Title) { Anchor = Anchor.Top, Offset = (0, 70) },
            new Button("btn_play", Skin.Main, button) { Anchor = Anchor.Bottom, Offset = (0, 30), Click = { go } },
        ],
    };
}
