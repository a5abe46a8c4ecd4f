using System.Numerics;

namespace Tarnvik.Engine;

public enum PointerButton { Primary, Secondary }

/// <summary>
/// The state of the pointer and the keys in the current frame. Positions are in screen pixels, y down.
/// The app window, scripts and tests post events, which are applied at the start of a frame.
/// </summary>
public sealed class Input
{
    private readonly Queue<QueuedEvent> queuedEvents = new();
    private readonly HashSet<string> heldKeys = [];
    private readonly HashSet<string> pressedKeys = [];
    private readonly HashSet<string> repeatedKeys = [];
    private readonly bool[] heldButtons = new bool[2];
    private readonly bool[] wentDown = new bool[2];
    private readonly bool[] wentUp = new bool[2];

    private int fingerCount;

    /// <summary>A pointer button was pressed or released in this frame.</summary>
    private bool buttonsChanged;

    /// <param name="IsKeyOrButton">True for keys and buttons. False for pointer movement, fingers, the wheel and text.</param>
    private readonly record struct QueuedEvent(Action Apply, bool IsKeyOrButton);

    public Vector2 Pointer { get; private set; }
    public float Wheel { get; private set; }

    /// <summary>Text typed in this frame.</summary>
    public string TypedText { get; private set; } = "";

    public bool PointerHeld(PointerButton button = PointerButton.Primary) => heldButtons[(int)button];
    public bool PointerPressed(PointerButton button = PointerButton.Primary) => wentDown[(int)button];

    /// <summary>
    /// True if the player released the button in this frame. Stays false if the button was released because the app window lost the focus.
    /// </summary>
    public bool PointerReleased(PointerButton button = PointerButton.Primary) => wentUp[(int)button];

    /// <summary>The number of fingers on the screen. A held mouse button counts as one. The pointer follows the first finger.</summary>
    public int TouchCount => Math.Max(fingerCount, PointerHeld() ? 1 : 0);

    /// <summary>Whether the key went down in this frame. Keys are named as on an English keyboard: "Escape", "Space", "Return", "D".</summary>
    public bool KeyPressed(string key) => pressedKeys.Contains(key);

    public bool KeyHeld(string key) => heldKeys.Contains(key);

    /// <summary>Like <see cref="KeyPressed"/>, but also true when a held key repeats. For keys that edit text.</summary>
    public bool KeyTyped(string key) => pressedKeys.Contains(key) || repeatedKeys.Contains(key);

    /// <summary>Whether a modifier key for shortcuts such as Ctrl+C is held.</summary>
    public bool IsCommandHeld => KeyHeld("Left Ctrl") || KeyHeld("Right Ctrl") || KeyHeld("Left GUI") || KeyHeld("Right GUI");

    /// <summary>True while a text field has the focus. The app window sends typed text only then.</summary>
    public bool IsTextInputEnabled { get; set; }

    /// <summary>Marks a key press as handled, so that code that checks the key later in this frame doesn't see it.</summary>
    public void Consume(string key) => pressedKeys.Remove(key);

    /// <summary>Called by a text field, so that typing doesn't also control the game.</summary>
    public void ConsumeAll()
    {
        pressedKeys.Clear();
        TypedText = "";
    }

    // ---- events from the app window, scripts and tests

    public void PostPointer(Vector2 place) => Post(() => Pointer = place);

    public void PostButton(PointerButton button, bool isDown) => PostKeyOrButton(() =>
    {
        if (heldButtons[(int)button] == isDown) return;
        heldButtons[(int)button] = isDown;
        (isDown ? wentDown : wentUp)[(int)button] = buttonsChanged = true;
    });

    /// <summary>Counts the fingers on the screen. Their movement isn't posted here.</summary>
    public void PostFinger(bool isDown) => Post(() => fingerCount = Math.Max(0, fingerCount + (isDown ? 1 : -1)));

    public void PostWheel(float by) => Post(() => Wheel += by);

    public void PostKey(string key, bool isDown) => PostKeyOrButton(() =>
    {
        if (!isDown) heldKeys.Remove(key);
        else if (heldKeys.Add(key)) pressedKeys.Add(key);
    });

    public void PostKeyRepeat(string key) => PostKeyOrButton(() => repeatedKeys.Add(key));

    /// <summary>Releases all keys and buttons when the app window loses the focus, as it isn't told about releases after that.</summary>
    public void PostReleaseAll() => PostKeyOrButton(() =>
    {
        heldKeys.Clear();
        buttonsChanged |= heldButtons[0] || heldButtons[1];
        Array.Clear(heldButtons);
        fingerCount = 0;
    });

    public void PostText(string text) => Post(() => TypedText += text);

    private void Post(Action happen) => queuedEvents.Enqueue(new QueuedEvent(happen, IsKeyOrButton: false));

    private void PostKeyOrButton(Action happen) => queuedEvents.Enqueue(new QueuedEvent(happen, IsKeyOrButton: true));

    internal void Advance()
    {
        pressedKeys.Clear();
        repeatedKeys.Clear();
        Array.Clear(wentDown);
        Array.Clear(wentUp);
        buttonsChanged = false;
        Wheel = 0;
        TypedText = "";
        while (queuedEvents.TryPeek(out var next) && !WaitsForNextFrame(next)) queuedEvents.Dequeue().Apply();
    }

    /// <summary>
    /// Events after a press or release wait for the next frame, so that a quick click isn't missed and has the right pointer position.
    /// The text that a key types still arrives in the same frame as the key.
    /// </summary>
    private bool WaitsForNextFrame(QueuedEvent next) => buttonsChanged || next.IsKeyOrButton && (pressedKeys.Count > 0 || repeatedKeys.Count > 0 || TypedText.Length > 0);
}
