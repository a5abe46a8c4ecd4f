namespace Tarnvik.Game.Tests.Wild;

/// <summary>What a player sees of the current world.</summary>
internal static class VisibleScene
{
    public static Page? Page => World.Current.Scenes.Root.Find("Hub")?.Get<Page>();

    /// <summary>All that is switched on.</summary>
    public static List<SceneObject> FindActiveObjects()
    {
        var shown = new List<SceneObject> { World.Current.Scenes.PersistentRoot, World.Current.Scenes.Root };
        for (var i = 0; i < shown.Count; i++)
        {
            var children = shown[i].Children;
            for (var child = 0; child < children.Count; child++)
            {
                if (children[child].Active) shown.Add(children[child]);
            }
        }
        return shown;
    }

    public static bool IsControl(SceneObject thing) =>
        thing is IPressHandler and not Window || thing is IDragHandler || thing.Get<IPressHandler>() != null || thing.Get<IDragHandler>() != null;

    /// <summary>A name that is the same for all rows of a list.</summary>
    public static string KindOf(SceneObject thing) =>
        string.Concat($"{thing.Parent?.Name}/{thing.Name}".Where(static letter => !char.IsDigit(letter)));
}
