using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>The whole interface of a running game. Passes touches to the object under the pointer, and typed text to the focused text field.</summary>
public sealed partial class Screen
{
    /// <summary>The size of the app window that the interface is designed for.</summary>
    private static readonly Point referenceWindowSize = (720, 1280);

    private static readonly PerWorldValue<Screen> current = new(() => new Screen());

    /// <summary>Sorted from front to back by <see cref="SortCanvases"/>.</summary>
    private readonly List<CanvasRenderer> canvases = [];

    private readonly List<TouchArea> touchAreas = [];
    private Point sizeInPixels = referenceWindowSize;
    private Border safe;

    public static Screen Current => current.Value;

    internal AccidentalPressFilter PressFilter { get; } = new();

    /// <summary>The size of the app window in pixels. Tests and headless runs, which have no window, can set any size.</summary>
    public Point SizeInPixels
    {
        get => sizeInPixels;
        set
        {
            if (sizeInPixels == value) return;
            sizeInPixels = value;
            InvalidateLayout();
        }
    }

    /// <summary>Screen pixels per interface unit, chosen so that <see cref="referenceWindowSize"/> fits into the app window.</summary>
    public float PixelsPerUnit => MathF.Min(sizeInPixels.X / referenceWindowSize.X, sizeInPixels.Y / referenceWindowSize.Y);

    /// <summary>The space at the edges of the screen that the device's notches and system bars cover, in pixels.</summary>
    public Border SafeAreaInsets
    {
        get => safe;
        set
        {
            if (safe == value) return;
            safe = value;
            InvalidateLayout();
        }
    }

    /// <summary>True if the pointer is over an element that blocks touches.</summary>
    public bool IsPointerOverInterface { get; private set; }

    /// <summary>
    /// The object under the pointer: the topmost element that blocks touches, or else an object of the world. Null if there is neither.
    /// </summary>
    public SceneObject? ObjectUnderPointer { get; private set; }

    /// <summary>False if the last press was probably accidental. Code that reads the pointer directly, such as the board, has to check this.</summary>
    public bool WasLastPressIntended => PressFilter.WasLastPressIntended;

    public TextField? FocusedTextField { get; private set; }

    /// <summary>Returns the topmost element that blocks touches at this position. Null if there is none.</summary>
    public Element? FindElementAt(Point pixel)
    {
        SortCanvases();
        foreach (var canvas in canvases)
        {
            if (AcceptsTouches(canvas.Canvas) && FindElementIn(canvas.Canvas, pixel, isRoot: true) is { } element) return element;
        }
        return null;
    }

    /// <summary>Whether a press at this position would count now, instead of being ignored as part of a double click or of quick tapping.</summary>
    public bool AcceptsPressAt(Point pixel) => PressFilter.IsIntended(FindTopmostObjectAt(pixel), pixel);

    /// <summary>Call this when a control refuses a press. The next press then counts at once, instead of being ignored as part of a double click.</summary>
    public void ResetDoubleClickDetection() => PressFilter.ResetDoubleClick();

    /// <summary>
    /// Ignores Escape for a moment, so that the player doesn't close a tutorial message that has only just appeared. Windows do the same automatically when
    /// they open.
    /// </summary>
    public void IgnoreEscapeBriefly() => PressFilter.IgnoreEscapeBriefly(isMistakeCostly: true);

    internal SceneObject? FindTopmostObjectAt(Point pixel) => FindElementAt(pixel) ?? FindWorldObjectAt(pixel);

    public void SetFocus(TextField? field)
    {
        if (FocusedTextField == field) return;
        var oldField = FocusedTextField;
        FocusedTextField = field;
        oldField?.OnFocusChanged();
        field?.OnFocusChanged();
    }

    private static void InvalidateLayout()
    {
        World.Current.Scenes.PersistentRoot.InvalidateLayout();
        World.Current.Scenes.Root.InvalidateLayout();
    }

    // ---- canvases and touch areas

    internal void Add(CanvasRenderer canvas) => canvases.Add(canvas);
    internal void Remove(CanvasRenderer canvas) => canvases.Remove(canvas);
    internal void Add(TouchArea area) => touchAreas.Add(area);
    internal void Remove(TouchArea area) => touchAreas.Remove(area);

    /// <summary>Sorts the canvases from front to back. Insertion sort allocates no memory, and is fast here because the order rarely changes.</summary>
    private void SortCanvases()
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
        a.Layer != b.Layer ? a.Layer > b.Layer : a.OrderInLayer != b.OrderInLayer ? a.OrderInLayer > b.OrderInLayer : a.Id > b.Id;

    private static bool AcceptsTouches(Canvas canvas)
    {
        for (var node = canvas.Parent; node != null; node = node.Parent)
        {
            if (node is Element { IsTouchable: false }) return false;
        }
        return true;
    }

    private static Element? FindElementIn(SceneObject node, Point pixel, bool isRoot = false)
    {
        // Skip elements with a scale of 0, as at the start of a pop-up animation: Contains could return true for every pixel.
        if (!node.Active || node.Scale is { X: 0 } or { Y: 0 } || node is Canvas { HasOwnDrawOrder: true } && !isRoot) return null;
        var element = node as Element;
        if (element is { IsTouchable: false } || element is { ClipsContent: true } && !element.Contains(pixel)) return null;
        for (var i = node.Children.Count - 1; i >= 0; i--)
        {
            if (FindElementIn(node.Children[i], pixel) is { } childElement) return childElement;
        }
        return element is { BlocksTouches: true } && element.Contains(pixel) ? element : null;
    }

    private SceneObject? FindWorldObjectAt(Vector2 pixel)
    {
        if (touchAreas.Count == 0 || Camera.Main is not { } camera) return null;
        var worldPosition = camera.ScreenToWorld(pixel);
        TouchArea? best = null;
        foreach (var area in touchAreas)
        {
            if (!area.Contains(worldPosition)) continue;
            if (best == null || area.TouchOrder > best.TouchOrder || area.TouchOrder == best.TouchOrder && area.Object.Id > best.Object.Id) best = area;
        }
        return best?.Object;
    }
}
