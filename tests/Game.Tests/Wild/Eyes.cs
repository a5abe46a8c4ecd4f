namespace Tarnvik.Game.Tests.Wild;

/// <summary>What a player sees of the current world.</summary>
internal static class Eyes
{
    public static Page? Page => World.Current.Scenes.Root.Find("Hub")?.Get<Page>();

    /// <summary>All that is switched on.</summary>
    public static List<SceneObject> Shown()
    {
        var shown = new List<SceneObject> { World.Current.Scenes.Lasting, World.Current.Scenes.Root };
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
        thing is IPress and not Window || thing is IDrag || thing.Get<IPress>() != null || thing.Get<IDrag>() != null;

    /// <summary>A name that is the same for all rows of a list.</summary>
    public static string Kind(SceneObject thing) =>
        string.Concat($"{thing.Parent?.Name}/{thing.Name}".Where(static letter => !char.IsDigit(letter)));
}
