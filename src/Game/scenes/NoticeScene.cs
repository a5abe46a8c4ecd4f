namespace Tarnvik;

/// <summary>Shows a message if the game can't be opened or saved. The message closes when the player confirms it.</summary>
public static class NoticeScene
{
    public static void Start(World world, string title, string text)
    {
        using var _ = world.Enter();
        world.Scenes.DefineScene(SceneIndex.Loading, "notice", root => Build(root, title, text));
        world.Scenes.LoadScene(SceneIndex.Loading);
    }

    private static void Build(SceneObject root, string title, string text)
    {
        World.Current.Assets.ReplaceLoadedSpriteSheets("loading", "ui");
        var ok = new Button("btn_ok", Skin.GreenButton, "باشه") { OnClicked = { static () => World.Current.Platform.RequestQuit() } };
        root.Add(new Canvas("Canvas_notice")
        {
            Children = [
            new BackgroundImage("loading", "loading"), WindowBuilder.CreateQuestionWindow("panel_notice", title, text, ok)]
        });
    }
}
