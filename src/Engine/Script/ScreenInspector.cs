using System.Numerics;
using System.Text;

namespace Tarnvik.Engine;

/// <summary>Finds objects by name for scripts and tests, and checks whether a player can see and touch them.</summary>
public static class ScreenInspector
{
    private static World World => World.Current;

    /// <summary>Returns the centre of the object on the screen, in pixels. Null if the object can't be touched there.</summary>
    /// <param name="reason">Why the object can't be touched. Null if it can.</param>
    public static Vector2? FindTouchPoint(string name, out string? reason)
    {
        reason = $"can't find {name}";
        // Several objects can share this name. Check active ones last, so that the final reason explains why an active object can't be touched.
        foreach (var sceneObject in FindByName(name).OrderBy(sceneObject => sceneObject.IsActiveInHierarchy))
        {
            reason = ExplainWhyNotVisible(sceneObject) ?? ExplainWhyCovered(sceneObject);
            if (reason == null) return GetCentreOnScreen(sceneObject);
        }
        return null;
    }

    /// <summary>Returns the centre of the object on the screen, in pixels. Null if the object can't be touched there.</summary>
    public static Vector2? FindTouchPoint(SceneObject sceneObject) =>
        ExplainWhyNotVisible(sceneObject) == null && ExplainWhyCovered(sceneObject) == null ? GetCentreOnScreen(sceneObject) : null;

    /// <summary>Returns one line for each object on the screen that can be tapped or read.</summary>
    public static IEnumerable<string> DescribeTouchableObjects() => World.Scenes.GetAllObjects()
        .Where(sceneObject => sceneObject is IPressHandler or Label { Text.Length: > 0 } || sceneObject.Get<IPressHandler>() != null)
        .Where(sceneObject => ExplainWhyNotVisible(sceneObject) == null && ExplainWhyCovered(sceneObject) == null)
        .Select(sceneObject => $"{sceneObject} at {GetCentreOnScreen(sceneObject)!.Value.X:0} {GetCentreOnScreen(sceneObject)!.Value.Y:0} {(sceneObject as Label)?.Text}");

    public static IEnumerable<Element> GetParentElements(SceneObject sceneObject)
    {
        for (var node = sceneObject.Parent; node != null; node = node.Parent)
        {
            if (node is Element element) yield return element;
        }
    }

    /// <summary>Returns null if at least one object of this name is visible, otherwise the reason why none is.</summary>
    public static string? ExplainWhyNotVisible(string name)
    {
        var reason = $"can't find {name}";
        foreach (var sceneObject in FindByName(name))
        {
            reason = ExplainWhyNotVisible(sceneObject);
            if (reason == null) return null;
        }
        return reason;
    }

    public static List<string> GetVisibleTexts(string name) => [.. FindByName(name)
        .Where(sceneObject => sceneObject.IsActiveInHierarchy)
        .SelectMany(sceneObject => sceneObject.GetSelfAndDescendants())
        .Where(sceneObject => sceneObject.IsActiveInHierarchy)
        .Select(sceneObject => sceneObject is Label label
            ? label.Text
            : sceneObject.Get<TextRenderer>() is { IsActive: true } textRenderer ? textRenderer.Text : "")
        .Where(text => text.Length > 0)];

    /// <summary>
    /// Whether a text contains the searched text. Persian and Latin digits count as equal, and invisible characters such as the zero-width non-joiner are
    /// ignored.
    /// </summary>
    public static bool ContainsText(string visibleText, string textToFind) =>
        Normalize(visibleText).Contains(Normalize(textToFind), StringComparison.Ordinal);

    private static string Normalize(string text)
    {
        var normalized = new StringBuilder(text.Length);
        foreach (var letter in text)
        {
            if (letter is '\u200c' or '\u200e' or '\u200f') continue;
            normalized.Append(char.IsDigit(letter) ? (char)('0' + (int)char.GetNumericValue(letter)) : letter);
        }
        return normalized.ToString();
    }

    /// <summary>Finds all objects with this name. The name can begin with the names of parents, as in "row_3/btn_ok".</summary>
    public static IEnumerable<SceneObject> FindByName(string name)
    {
        var objectName = name[(name.LastIndexOf('/') + 1)..];
        return World.Scenes.GetAllObjects().Where(
            sceneObject => sceneObject.Name == objectName && (objectName == name || sceneObject.ToString().EndsWith("/" + name, StringComparison.Ordinal)));
    }

    public static string? ExplainWhyNotDrawn(SceneObject sceneObject)
    {
        if (!sceneObject.IsActiveInHierarchy) return $"{sceneObject} is hidden";
        if (sceneObject.WorldScale is { X: 0 } or { Y: 0 }) return $"{sceneObject} is scaled to zero";
        return sceneObject is Element { Alpha: <= 0 } || GetParentElements(sceneObject).Any(parentElement => parentElement.Alpha <= 0)
            ? $"{sceneObject} is transparent"
            : null;
    }

    private static string? ExplainWhyNotVisible(SceneObject sceneObject)
    {
        if (ExplainWhyNotDrawn(sceneObject) is { } reason) return reason;
        if (GetCentreOnScreen(sceneObject) is not { } centre) return $"{sceneObject} isn't visible to any camera";
        if (GetParentElements(sceneObject).Any(parentElement => parentElement.ClipsContent && !parentElement.Contains(centre)))
            return $"{sceneObject} is scrolled out of view";
        var size = Screen.Current.SizeInPixels;
        return centre.X >= 0 && centre.Y >= 0 && centre.X < size.X && centre.Y < size.Y ? null : $"{sceneObject} is outside the screen";
    }

    private static string? ExplainWhyCovered(SceneObject sceneObject)
    {
        var topmostElement = Screen.Current.FindElementAt(GetCentreOnScreen(sceneObject)!.Value);
        if (topmostElement == null || IsSelfOrAncestor(topmostElement, sceneObject) || sceneObject is Element && IsSelfOrAncestor(sceneObject, topmostElement))
            return null;
        return $"{sceneObject} is covered by {topmostElement}";
    }

    private static bool IsSelfOrAncestor(SceneObject ancestor, SceneObject? descendant)
    {
        for (; descendant != null; descendant = descendant.Parent)
        {
            if (descendant == ancestor) return true;
        }
        return false;
    }

    private static Vector2? GetCentreOnScreen(SceneObject sceneObject)
    {
        if (sceneObject is Element { Canvas: not null } element) return element.ScreenCentre;
        var sprite = sceneObject.Get<SpriteRenderer>();
        var bounds = sprite?.LocalBounds ?? default;
        var position = sceneObject.LocalToWorld(new Vector2(bounds.MidX, bounds.MidY));
        return Camera.Main?.WorldToScreen(position);
    }
}
