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
    private readonly HashSet<string> keysPressedInFrame = [];
    private readonly HashSet<string> keysRepeatedInFrame = [];
    private readonly bool[] heldButtons = new bool[2];
    private readonly bool[] buttonsPressedInFrame = new bool[2];
    private readonly bool[] buttonsReleasedInFrame = new bool[2];

    private int fingerCount;

    /// <summary>True if a pointer button was pressed or released in this frame. Later events then wait for the next frame.</summary>
    private bool hasButtonChangedInFrame;

    /// <param name="IsKeyOrButton">True for keys and buttons. False for pointer movement, fingers, the wheel and text.</param>
    private readonly record struct QueuedEvent(Action Apply, bool IsKeyOrButton);

    public Vector2 PointerPosition { get; private set; }
    public float WheelMovement { get; private set; }

    public string TypedText { get; private set; } = "";

    public bool IsPointerHeld(PointerButton button = PointerButton.Primary) => heldButtons[(int)button];
    public bool WasPointerPressed(PointerButton button = PointerButton.Primary) => buttonsPressedInFrame[(int)button];

    /// <summary>
    /// True if the player released the button in this frame. Stays false if the button was released because the app window lost the focus.
    /// </summary>
    public bool WasPointerReleased(PointerButton button = PointerButton.Primary) => buttonsReleasedInFrame[(int)button];

    /// <summary>The number of fingers on the screen. The left mouse button counts as a finger while it is held. The pointer follows the first finger.</summary>
    public int TouchCount => Math.Max(fingerCount, IsPointerHeld() ? 1 : 0);

    /// <summary>Whether the key went down in this frame. Keys are named as on an English keyboard: "Escape", "Space", "Return", "D".</summary>
    public bool WasKeyPressed(string key) => keysPressedInFrame.Contains(key);

    public bool IsKeyHeld(string key) => heldKeys.Contains(key);

    /// <summary>Like <see cref="WasKeyPressed"/>, but also true when a held key repeats. For keys that edit text.</summary>
    public bool WasKeyPressedOrRepeated(string key) => keysPressedInFrame.Contains(key) || keysRepeatedInFrame.Contains(key);

    /// <summary>True while Ctrl, Command or the Windows key is held, as for the shortcut Ctrl+C.</summary>
    public bool IsShortcutKeyHeld => IsKeyHeld("Left Ctrl") || IsKeyHeld("Right Ctrl") || IsKeyHeld("Left GUI") || IsKeyHeld("Right GUI");

    /// <summary>True while a text field has the focus. The app window sends typed text only then.</summary>
    public bool IsTextInputEnabled { get; set; }

    /// <summary>Marks a key press as handled. For the rest of this frame, <see cref="WasKeyPressed"/> returns false for this key.</summary>
    public void ConsumeKey(string key) => keysPressedInFrame.Remove(key);

    /// <summary>Marks all key presses and typed text of this frame as handled. Text fields call this, so that typing doesn't also control the game.</summary>
    public void ConsumeKeysAndText()
    {
        keysPressedInFrame.Clear();
        TypedText = "";
    }

    // ---- events from the app window, scripts and tests

    public void PostPointerPosition(Vector2 position) => QueueEvent(() => PointerPosition = position);

    public void PostButton(PointerButton button, bool isDown) => QueueKeyOrButtonEvent(() =>
    {
        if (heldButtons[(int)button] == isDown) return;
        heldButtons[(int)button] = isDown;
        (isDown ? buttonsPressedInFrame : buttonsReleasedInFrame)[(int)button] = hasButtonChangedInFrame = true;
    });

    /// <summary>
    /// Call this when a finger touches or leaves the screen, so that <see cref="TouchCount"/> is correct. Pass the position of the first finger to
    /// <see cref="PostPointerPosition"/>.
    /// </summary>
    public void PostTouchEvent(bool isDown) => QueueEvent(() => fingerCount = Math.Max(0, fingerCount + (isDown ? 1 : -1)));

    public void PostWheelMovement(float steps) => QueueEvent(() => WheelMovement += steps);

    public void PostKey(string key, bool isDown) => QueueKeyOrButtonEvent(() =>
    {
        if (!isDown) heldKeys.Remove(key);
        else if (heldKeys.Add(key)) keysPressedInFrame.Add(key);
    });

    public void PostKeyRepeat(string key) => QueueKeyOrButtonEvent(() => keysRepeatedInFrame.Add(key));

    /// <summary>Releases all keys and buttons when the app window loses the focus, as the system doesn't report their release after that.</summary>
    public void PostReleaseOfAllKeys() => QueueKeyOrButtonEvent(() =>
    {
        heldKeys.Clear();
        hasButtonChangedInFrame |= heldButtons[0] || heldButtons[1];
        Array.Clear(heldButtons);
        fingerCount = 0;
    });

    public void PostTypedText(string text) => QueueEvent(() => TypedText += text);

    private void QueueEvent(Action apply) => queuedEvents.Enqueue(new QueuedEvent(apply, IsKeyOrButton: false));

    private void QueueKeyOrButtonEvent(Action apply) => queuedEvents.Enqueue(new QueuedEvent(apply, IsKeyOrButton: true));

    internal void ApplyQueuedEvents()
    {
        keysPressedInFrame.Clear();
        keysRepeatedInFrame.Clear();
        Array.Clear(buttonsPressedInFrame);
        Array.Clear(buttonsReleasedInFrame);
        hasButtonChangedInFrame = false;
        WheelMovement = 0;
        TypedText = "";
        while (queuedEvents.TryPeek(out var next) && !MustWaitForNextFrame(next)) queuedEvents.Dequeue().Apply();
    }

    /// <summary>
    /// True if the event has to wait for the next frame. If a press and its release were applied in the same frame, the game would miss the click.
    /// </summary>
    private bool MustWaitForNextFrame(QueuedEvent next) =>
        hasButtonChangedInFrame || next.IsKeyOrButton && (keysPressedInFrame.Count > 0 || keysRepeatedInFrame.Count > 0 || TypedText.Length > 0);
}
