using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>The interface of a world as a whole: what the pointer and the keys do in it.</summary>
public sealed partial class Screen
{
    /// <summary>The window that everything is laid out for.</summary>
    private static readonly Point referenceSize = (720, 1280);

    private static readonly WorldLocal<Screen> current = new(() => new Screen());

    /// <summary>From front to back.</summary>
    private readonly List<CanvasRenderer> canvases = [];

    private readonly List<TouchArea> touchAreas = [];
    private Point pixelSize = referenceSize;
    private Border safe;

    public static Screen Current => current.Value;

    internal Attention Attention { get; } = new();

    /// <summary>Size of the picture, also when none is drawn.</summary>
    public Point PixelSize
    {
        get => pixelSize;
        set
        {
            if (pixelSize == value) return;
            pixelSize = value;
            InvalidateLayout();
        }
    }

    /// <summary>Pixels for each unit of the interface: it always fits into the picture.</summary>
    public float PixelsPerUnit => MathF.Min(pixelSize.X / referenceSize.X, pixelSize.Y / referenceSize.Y);

    /// <summary>What notches and bars of the device take from the edges, in pixels.</summary>
    public Border SafeInsets
    {
        get => safe;
        set
        {
            if (safe == value) return;
            safe = value;
            InvalidateLayout();
        }
    }

    /// <summary>The pointer is over an element that stops touches.</summary>
    public bool IsPointerOverInterface { get; private set; }

    /// <summary>What lies under the pointer: the topmost element that stops touches, else an object of the world.</summary>
    public SceneObject? UnderPointer { get; private set; }

    /// <summary>The last press counts, or has become a swipe. For all that reads the pointer by itself, like a board.</summary>
    public bool IsPressIntended => Attention.WasMeant;

    /// <summary>The text field that is being typed into.</summary>
    public TextField? Focus { get; private set; }

    /// <summary>The topmost element that stops touches at this place of the picture.</summary>
    public Element? ElementAt(Point pixel)
    {
        Sort();
        foreach (var canvas in canvases)
        {
            if (IsOpen(canvas.Canvas) && Find(canvas.Canvas, pixel, first: true) is { } found) return found;
        }
        return null;
    }

    /// <summary>A press there would count for what lies there now, and not as the rest of earlier ones.</summary>
    public bool AcceptsPressAt(Point pixel) => Attention.IsMeant(TopmostAt(pixel), pixel);

    /// <summary>For what can't be used just now: whoever presses it again at once need not pause.</summary>
    public void ResetDoubleClick() => Attention.Forget();

    /// <summary>For what opens by itself and is no window: an Escape that is on its way isn't meant for it.</summary>
    public void IgnoreEscapeBriefly() => Attention.HoldEscape(mayCost: true);

    internal SceneObject? TopmostAt(Point pixel) => ElementAt(pixel) ?? WorldObjectAt(pixel);

    public void SetFocus(TextField? field)
    {
        if (Focus == field) return;
        var left = Focus;
        Focus = field;
        left?.FocusChanged();
        field?.FocusChanged();
    }

    private static void InvalidateLayout()
    {
        World.Current.Scenes.PersistentRoot.InvalidateLayout();
        World.Current.Scenes.Root.InvalidateLayout();
    }

    // ---- who takes part

    internal void Add(CanvasRenderer canvas) => canvases.Add(canvas);
    internal void Remove(CanvasRenderer canvas) => canvases.Remove(canvas);
    internal void Add(TouchArea area) => touchAreas.Add(area);
    internal void Remove(TouchArea area) => touchAreas.Remove(area);

    /// <summary>By insertion: the order hardly ever changes, and nothing is allocated.</summary>
    private void Sort()
    {
        for (var i = 1; i < canvases.Count; i++)
        {
            var canvas = canvases[i];
            var at = i;
            for (; at > 0 && IsInFront(canvas, canvases[at - 1]); at--) canvases[at] = canvases[at - 1];
            canvases[at] = canvas;
        }
    }

    private static bool IsInFront(CanvasRenderer a, CanvasRenderer b) =>
        a.Layer != b.Layer ? a.Layer > b.Layer : a.Order != b.Order ? a.Order > b.Order : a.Id > b.Id;

    private static bool IsOpen(Canvas canvas)
    {
        for (var node = canvas.Parent; node != null; node = node.Parent)
        {
            if (node is Element { Touchable: false }) return false;
        }
        return true;
    }

    private static Element? Find(SceneObject node, Point pixel, bool first = false)
    {
        // What is about to pop up is scaled to nothing, and would lie under every pixel.
        if (!node.Active || node.Scale is { X: 0 } or { Y: 0 } || node is Canvas { OverridesSorting: true } && !first) return null;
        var element = node as Element;
        if (element is { Touchable: false } || element is { Clips: true } && !element.Contains(pixel)) return null;
        for (var i = node.Children.Count - 1; i >= 0; i--)
        {
            if (Find(node.Children[i], pixel) is { } found) return found;
        }
        return element is { BlocksTouches: true } && element.Contains(pixel) ? element : null;
    }

    private SceneObject? WorldObjectAt(Vector2 pixel)
    {
        if (touchAreas.Count == 0 || Camera.Main is not { } camera) return null;
        var world = camera.ToWorld(pixel);
        TouchArea? best = null;
        foreach (var area in touchAreas)
        {
            if (!area.Contains(world)) continue;
            if (best == null || area.Order > best.Order || area.Order == best.Order && area.Object.Id > best.Object.Id) best = area;
        }
        return best?.Object;
    }
}
