using System.Numerics;
using System.Text;

namespace Tarnvik.Engine;

/// <summary>Finds objects by name for scripts and tests, and checks that a player can see them: shown, on the screen and not covered.</summary>
public static class ScreenInspector
{
    private static World World => World.Current;

    /// <summary>The centre of the object on the screen, in pixels. Null if it can't be touched there: <paramref name="reason"/> says why.</summary>
    public static Vector2? TouchPointOf(string name, out string? reason)
    {
        reason = $"there is no {name}";
        // Inactive objects first: if none can be touched, the reason that remains is that of an active one, which helps more.
        foreach (var thing in FindByName(name).OrderBy(thing => thing.ActiveInHierarchy))
        {
            reason = WhyNotVisible(thing) ?? WhyCovered(thing);
            if (reason == null) return ScreenCentre(thing);
        }
        return null;
    }

    /// <summary>The centre of the object on the screen, in pixels. Null if it can't be touched there.</summary>
    public static Vector2? TouchPointOf(SceneObject thing) => WhyNotVisible(thing) == null && WhyCovered(thing) == null ? ScreenCentre(thing) : null;

    /// <summary>One line for each object on the screen that can be tapped or read.</summary>
    public static IEnumerable<string> DescribeVisible() => World.Scenes.AllObjects()
        .Where(thing => thing is IPressHandler or Label { Text.Length: > 0 } || thing.Get<IPressHandler>() != null)
        .Where(thing => WhyNotVisible(thing) == null && WhyCovered(thing) == null)
        .Select(thing => $"{thing} at {ScreenCentre(thing)!.Value.X:0} {ScreenCentre(thing)!.Value.Y:0} {(thing as Label)?.Text}");

    /// <summary>All interface elements that contain the object, innermost first.</summary>
    public static IEnumerable<Element> ParentElements(SceneObject thing)
    {
        for (var node = thing.Parent; node != null; node = node.Parent)
        {
            if (node is Element element) yield return element;
        }
    }

    /// <summary>Null if at least one object of this name is visible.</summary>
    public static string? WhyNotVisible(string name)
    {
        var reason = $"there is no {name}";
        foreach (var thing in FindByName(name))
        {
            reason = WhyNotVisible(thing);
            if (reason == null) return null;
        }
        return reason;
    }

    /// <summary>All texts that the objects of this name and their descendants show.</summary>
    public static List<string> TextsOf(string name) => [.. FindByName(name)
        .Where(thing => thing.ActiveInHierarchy)
        .SelectMany(thing => thing.SelfAndDescendants())
        .Where(thing => thing.ActiveInHierarchy)
        .Select(thing => thing is Label label ? label.Text : thing.Get<TextRenderer>() is { IsActive: true } writing ? writing.Text : "")
        .Where(text => text.Length > 0)];

    /// <summary>Treats Persian and Latin digits as equal, and ignores invisible characters such as the zero-width non-joiner.</summary>
    public static bool ContainsText(string text, string wanted) => Normalize(text).Contains(Normalize(wanted), StringComparison.Ordinal);

    private static string Normalize(string text)
    {
        var plain = new StringBuilder(text.Length);
        foreach (var letter in text)
        {
            if (letter is '\u200c' or '\u200e' or '\u200f') continue;
            plain.Append(char.IsDigit(letter) ? (char)('0' + (int)char.GetNumericValue(letter)) : letter);
        }
        return plain.ToString();
    }

    /// <summary>Takes a name, or the end of a path such as "row_3/btn_ok".</summary>
    public static IEnumerable<SceneObject> FindByName(string name)
    {
        var last = name[(name.LastIndexOf('/') + 1)..];
        return World.Scenes.AllObjects().Where(
            thing => thing.Name == last && (last == name || thing.ToString().EndsWith("/" + name, StringComparison.Ordinal)));
    }

    public static string? WhyNotDrawn(SceneObject thing)
    {
        if (!thing.ActiveInHierarchy) return $"{thing} is hidden";
        if (thing.WorldScale is { X: 0 } or { Y: 0 }) return $"{thing} has no size";
        return thing is Element { Alpha: <= 0 } || ParentElements(thing).Any(outer => outer.Alpha <= 0) ? $"{thing} is transparent" : null;
    }

    private static string? WhyNotVisible(SceneObject thing)
    {
        if (WhyNotDrawn(thing) is { } reason) return reason;
        if (ScreenCentre(thing) is not { } middle) return $"{thing} is seen by no camera";
        if (ParentElements(thing).Any(outer => outer.Clips && !outer.Contains(middle))) return $"{thing} is scrolled out of view";
        var size = Screen.Current.PixelSize;
        return middle.X >= 0 && middle.Y >= 0 && middle.X < size.X && middle.Y < size.Y ? null : $"{thing} is outside the picture";
    }

    private static string? WhyCovered(SceneObject thing)
    {
        var top = Screen.Current.ElementAt(ScreenCentre(thing)!.Value);
        if (top == null || IsSelfOrAncestor(top, thing) || thing is Element && IsSelfOrAncestor(thing, top)) return null;
        return $"{thing} is covered by {top}";
    }

    private static bool IsSelfOrAncestor(SceneObject outer, SceneObject? inner)
    {
        for (; inner != null; inner = inner.Parent)
        {
            if (inner == outer) return true;
        }
        return false;
    }

    private static Vector2? ScreenCentre(SceneObject thing)
    {
        if (thing is Element { Canvas: not null } element) return element.ScreenCentre;
        var sprite = thing.Get<SpriteRenderer>();
        var bounds = sprite?.LocalBounds ?? default;
        var place = thing.ToWorldPoint(new Vector2(bounds.MidX, bounds.MidY));
        return Camera.Main?.ToScreen(place);
    }
}
