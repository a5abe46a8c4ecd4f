using System.Numerics;

namespace Tarnvik.Engine;

public enum PointerButton { Primary, Secondary }

/// <summary>
/// The pointer and the keys as they stand in this frame. The window, a script or a test posts what happens;
/// each frame takes it in before anything else. Places are pixels of the picture, y down.
/// </summary>
public sealed class Input
{
    private readonly Queue<Posted> posted = new();
    private readonly HashSet<string> held = [];
    private readonly HashSet<string> pressed = [];
    private readonly HashSet<string> repeated = [];
    private readonly bool[] down = new bool[2];
    private readonly bool[] wentDown = new bool[2];
    private readonly bool[] wentUp = new bool[2];

    private int fingers;

    /// <summary>A button went down or up in this frame.</summary>
    private bool buttonsChanged;

    /// <param name="IsStroke">A button or a key moves, instead of the pointer, the wheel or a text.</param>
    private readonly record struct Posted(Action Happen, bool IsStroke);

    public Vector2 Pointer { get; private set; }
    public float Wheel { get; private set; }

    /// <summary>Text typed in this frame.</summary>
    public string Typed { get; private set; } = "";

    public bool Held(PointerButton button = PointerButton.Primary) => down[(int)button];
    public bool Pressed(PointerButton button = PointerButton.Primary) => wentDown[(int)button];

    /// <summary>Let go by the player. One that isn't held any more without this was let go because the window lost the focus.</summary>
    public bool Released(PointerButton button = PointerButton.Primary) => wentUp[(int)button];

    /// <summary>Fingers on the screen: the held button of a mouse is one. The pointer follows the first.</summary>
    public int Touches => Math.Max(fingers, Held() ? 1 : 0);

    /// <summary>A key went down in this frame. Names as on the keyboard: "Escape", "Space", "Return", "D".</summary>
    public bool KeyPressed(string key) => pressed.Contains(key);

    public bool KeyHeld(string key) => held.Contains(key);

    /// <summary>Went down, or repeats because it is held: for keys that edit a text.</summary>
    public bool KeyTyped(string key) => pressed.Contains(key) || repeated.Contains(key);

    /// <summary>The key that turns letters into commands, such as C into "copy".</summary>
    public bool Command => KeyHeld("Left Ctrl") || KeyHeld("Right Ctrl") || KeyHeld("Left GUI") || KeyHeld("Right GUI");

    /// <summary>Set while a text field has the focus: no text arrives otherwise.</summary>
    public bool TextWanted { get; set; }

    /// <summary>Takes a key press away from those who ask later: the window in front has used it.</summary>
    public void Consume(string key) => pressed.Remove(key);

    /// <summary>What was typed into a text must not steer the game as well.</summary>
    public void ConsumeAll()
    {
        pressed.Clear();
        Typed = "";
    }

    // ---- for the window, scripts and tests

    public void PostPointer(Vector2 place) => Post(() => Pointer = place);

    public void PostButton(PointerButton button, bool isDown) => PostStroke(() =>
    {
        if (down[(int)button] == isDown) return;
        down[(int)button] = isDown;
        (isDown ? wentDown : wentUp)[(int)button] = buttonsChanged = true;
    });

    /// <summary>One of those that touch the screen.</summary>
    public void PostFinger(bool isDown) => Post(() => fingers = Math.Max(0, fingers + (isDown ? 1 : -1)));

    public void PostWheel(float by) => Post(() => Wheel += by);

    public void PostKey(string key, bool isDown) => PostStroke(() =>
    {
        if (!isDown) held.Remove(key);
        else if (held.Add(key)) pressed.Add(key);
    });

    public void PostRepeat(string key) => PostStroke(() => repeated.Add(key));

    /// <summary>Lets go of everything: what is released elsewhere is never told.</summary>
    public void PostRelease() => PostStroke(() =>
    {
        held.Clear();
        buttonsChanged |= down[0] || down[1];
        Array.Clear(down);
        fingers = 0;
    });

    public void PostText(string text) => Post(() => Typed += text);

    private void Post(Action happen) => posted.Enqueue(new Posted(happen, IsStroke: false));

    private void PostStroke(Action happen) => posted.Enqueue(new Posted(happen, IsStroke: true));

    internal void Advance()
    {
        pressed.Clear();
        repeated.Clear();
        Array.Clear(wentDown);
        Array.Clear(wentUp);
        buttonsChanged = false;
        Wheel = 0;
        Typed = "";
        while (posted.TryPeek(out var next) && !Waits(next)) posted.Dequeue().Happen();
    }

    /// <summary>
    /// What comes after a press or a release waits for the next frame: so each is seen, in its order and at its place. A key still
    /// brings its letter along.
    /// </summary>
    private bool Waits(Posted next) => buttonsChanged || next.IsStroke && (pressed.Count > 0 || repeated.Count > 0 || Typed.Length > 0);
}
