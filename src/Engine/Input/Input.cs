using System.Numerics;

namespace Tarnvik.Engine;

public enum PointerButton { Primary, Secondary }

/// <summary>
/// The pointer and the keys as they stand in this frame. The window, a script or a test posts what happens;
/// each frame takes it in before anything else. Places are pixels of the picture, y down.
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

    /// <summary>A button went down or up in this frame.</summary>
    private bool buttonsChanged;

    /// <param name="IsKeyOrButton">A button or a key moves, instead of the pointer, the wheel or a text.</param>
    private readonly record struct QueuedEvent(Action Apply, bool IsKeyOrButton);

    public Vector2 Pointer { get; private set; }
    public float Wheel { get; private set; }

    /// <summary>Text typed in this frame.</summary>
    public string TypedText { get; private set; } = "";

    public bool PointerHeld(PointerButton button = PointerButton.Primary) => heldButtons[(int)button];
    public bool PointerPressed(PointerButton button = PointerButton.Primary) => wentDown[(int)button];

    /// <summary>Let go by the player. One that isn't held any more without this was let go because the window lost the focus.</summary>
    public bool PointerReleased(PointerButton button = PointerButton.Primary) => wentUp[(int)button];

    /// <summary>Fingers on the screen: the held button of a mouse is one. The pointer follows the first.</summary>
    public int TouchCount => Math.Max(fingerCount, PointerHeld() ? 1 : 0);

    /// <summary>A key went down in this frame. Names as on the keyboard: "Escape", "Space", "Return", "D".</summary>
    public bool KeyPressed(string key) => pressedKeys.Contains(key);

    public bool KeyHeld(string key) => heldKeys.Contains(key);

    /// <summary>Went down, or repeats because it is held: for keys that edit a text.</summary>
    public bool KeyTyped(string key) => pressedKeys.Contains(key) || repeatedKeys.Contains(key);

    /// <summary>The key that turns letters into commands, such as C into "copy".</summary>
    public bool IsCommandHeld => KeyHeld("Left Ctrl") || KeyHeld("Right Ctrl") || KeyHeld("Left GUI") || KeyHeld("Right GUI");

    /// <summary>Set while a text field has the focus: no text arrives otherwise.</summary>
    public bool IsTextInputEnabled { get; set; }

    /// <summary>Takes a key press away from those who ask later: the window in front has used it.</summary>
    public void Consume(string key) => pressedKeys.Remove(key);

    /// <summary>What was typed into a text must not steer the game as well.</summary>
    public void ConsumeAll()
    {
        pressedKeys.Clear();
        TypedText = "";
    }

    // ---- for the window, scripts and tests

    public void PostPointer(Vector2 place) => Post(() => Pointer = place);

    public void PostButton(PointerButton button, bool isDown) => PostKeyOrButton(() =>
    {
        if (heldButtons[(int)button] == isDown) return;
        heldButtons[(int)button] = isDown;
        (isDown ? wentDown : wentUp)[(int)button] = buttonsChanged = true;
    });

    /// <summary>One of those that touch the screen.</summary>
    public void PostFinger(bool isDown) => Post(() => fingerCount = Math.Max(0, fingerCount + (isDown ? 1 : -1)));

    public void PostWheel(float by) => Post(() => Wheel += by);

    public void PostKey(string key, bool isDown) => PostKeyOrButton(() =>
    {
        if (!isDown) heldKeys.Remove(key);
        else if (heldKeys.Add(key)) pressedKeys.Add(key);
    });

    public void PostKeyRepeat(string key) => PostKeyOrButton(() => repeatedKeys.Add(key));

    /// <summary>Lets go of everything: what is released elsewhere is never told.</summary>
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
    /// What comes after a press or a release waits for the next frame: so each is seen, in its order and at its place. A key still
    /// brings its letter along.
    /// </summary>
    private bool WaitsForNextFrame(QueuedEvent next) => buttonsChanged || next.IsKeyOrButton && (pressedKeys.Count > 0 || repeatedKeys.Count > 0 || TypedText.Length > 0);
}
