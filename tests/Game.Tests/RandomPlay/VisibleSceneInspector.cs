/*
 * Finds the active objects of the current world's scenes and tells which of them react to presses
 * or drags, so the right world has to be current first.
 */
namespace Tarnvik.Game.Tests.RandomPlay;

internal static class VisibleSceneInspector
{
    public static MainPageController? CurrentPage => World.Current.Scenes.Root.Find("Hub")?.Get<MainPageController>();

    public static List<SceneObject> FindActiveObjects()
    {
        // The list is both result and queue, so the loop also visits children added on the way. An
        // inactive child is skipped with everything below it.
        var activeObjects = new List<SceneObject> { World.Current.Scenes.PersistentRoot, World.Current.Scenes.Root };
        for (var i = 0; i < activeObjects.Count; i++)
        {
            var children = activeObjects[i].Children;
            for (var child = 0; child < children.Count; child++)
            {
                if (children[child].Active) activeObjects.Add(children[child]);
            }
        }
        return activeObjects;
    }

    /// <summary>
    /// For a Window, handling presses itself isn't enough.
    /// </summary>
    public static bool IsInteractive(SceneObject sceneObject) =>
        sceneObject is IPressHandler and not Window || sceneObject is IDragHandler || sceneObject.Get<IPressHandler>() != null
            || sceneObject.Get<IDragHandler>() != null;

    /// <summary>Returns the names of an object and its parent without digits, so that all rows of a list have the same name.</summary>
    public static string GetNameWithoutDigits(SceneObject sceneObject) =>
        string.Concat($"{sceneObject.Parent?.Name}/{sceneObject.Name}".Where(static letter => !char.IsDigit(letter)));
}
