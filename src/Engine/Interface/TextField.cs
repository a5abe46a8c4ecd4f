namespace Tarnvik.Engine;

/// <summary>A field to type text into, aligned to the right. Text that is too long for the field scrolls with the cursor.</summary>
public sealed partial class TextField : Panel, IPressHandler, IDragHandler
{
    private static readonly string[] commandKeys = ["A", "C", "X", "V"];

    private readonly TextStyle style;
    private readonly TextStyle hintStyle;
    private readonly string hint;
    private string text = "";
    private int cursor;
    private int selectionAnchor;
    private Point scrollOffset;
    private double blinkStart;

    /// <param name="hint">Shown while the field is empty.</param>
    public TextField(string name, PanelStyle look, string hint = "") : base(name, look)
    {
        style = look.TextStyle;
        hintStyle = style with { Color = style.Color.WithAlpha(0.5f) };
        this.hint = hint;
    }

    public string Text
    {
        get => text;
        set => Set(value ?? "", (value ?? "").Length);
    }

    public int MaxLength { get; set; } = 200;

    /// <summary>Called with the text when the player presses Return.</summary>
    public List<Action<string>> Submitted { get; } = [];

    /// <summary>If true, the cursor stays in the field after Return, so that the player can go on typing.</summary>
    public bool KeepsFocus { get; set; }

    /// <summary>Wraps the text into several lines. Return still submits the text, and adds no line.</summary>
    public bool Wraps { get; init; }

    public bool IsFocused => Screen.Current.Focus == this;

    public void Focus()
    {
        if (IsUsable) Screen.Current.SetFocus(this);
    }

    /// <summary>In Persian text, the left arrow key moves the cursor forward.</summary>
    private int LeftKeyStep => text.Any(PersianText.IsPersian) ? 1 : -1;

    private (int From, int To) Selection => (Math.Min(cursor, selectionAnchor), Math.Max(cursor, selectionAnchor));

    // ---- typing

    internal void FocusChanged()
    {
        World.Current.Input.IsTextInputEnabled = IsFocused;
        blinkStart = World.Current.Clock.RealTime;
        if (IsFocused) return;
        selectionAnchor = cursor;
        scrollOffset = (0, 0);
    }

    internal void Type(Input input)
    {
        // Only these keys are shortcuts. Some keyboard layouts type characters with Ctrl held, such as the half-space.
        if (input.IsCommandHeld && commandKeys.Any(input.KeyTyped)) RunCommand(input);
        else
        {
            if (input.TypedText.Length > 0) Insert(input.TypedText);
            Edit(input);
        }
        if (input.KeyPressed("Return"))
        {
            // Before the handlers run, as one of them may set the focus again.
            if (!KeepsFocus) Screen.Current.SetFocus(null);
            SafeCall.RunAll(Submitted, text);
        }
        if (input.KeyPressed("Escape")) Screen.Current.SetFocus(null);
        input.ConsumeAll();
    }

    private void Edit(Input input)
    {
        var (from, to) = Selection;
        if (input.KeyTyped("Backspace")) Replace(from == to ? Math.Max(from - 1, 0) : from, to, "");
        if (input.KeyTyped("Delete")) Replace(from, from == to ? Math.Min(to + 1, text.Length) : to, "");
        var selects = input.KeyHeld("Left Shift") || input.KeyHeld("Right Shift");
        if (input.KeyTyped("Left")) MoveTo(cursor + LeftKeyStep, selects);
        if (input.KeyTyped("Right")) MoveTo(cursor - LeftKeyStep, selects);
        if (Wraps && input.KeyTyped("Up")) MoveTo(IndexAt(CaretAt(cursor) - (0, LineStep)), selects);
        if (Wraps && input.KeyTyped("Down")) MoveTo(IndexAt(CaretAt(cursor) + (0, LineStep)), selects);
        if (input.KeyTyped("Home")) MoveTo(0, selects);
        if (input.KeyTyped("End")) MoveTo(text.Length, selects);
    }

    private void RunCommand(Input input)
    {
        var platform = World.Current.Platform;
        var (from, to) = Selection;
        if (input.KeyPressed("A")) (selectionAnchor, cursor) = (0, text.Length);
        if (input.KeyTyped("V")) Insert(platform.Clipboard.ReplaceLineEndings(" "));
        if (from == to) return;
        if (input.KeyPressed("C") || input.KeyPressed("X")) platform.Clipboard = text[from..to];
        if (input.KeyPressed("X")) Replace(from, to, "");
    }

    private void MoveTo(int index, bool selects)
    {
        cursor = Math.Clamp(index, 0, text.Length);
        if (!selects) selectionAnchor = cursor;
        blinkStart = World.Current.Clock.RealTime;
    }

    private void Insert(string typed)
    {
        var (from, to) = Selection;
        var room = MaxLength - text.Length + to - from;
        var fitting = string.Concat(typed.Where(static letter => !char.IsControl(letter)).Take(room));
        if (fitting.Length > 0 && char.IsHighSurrogate(fitting[^1])) fitting = fitting[..^1];
        if (fitting.Length > 0) Replace(from, to, fitting);
    }

    private void Replace(int from, int to, string by)
    {
        // Surrogate pairs are replaced as a whole.
        if (from > 0 && from < text.Length && char.IsLowSurrogate(text[from])) from--;
        if (to > 0 && to < text.Length && char.IsLowSurrogate(text[to])) to++;
        Set(text[..from] + by + text[to..], from + by.Length);
    }

    private void Set(string now, int place)
    {
        cursor = selectionAnchor = place;
        blinkStart = World.Current.Clock.RealTime;
        text = now;
    }

    // ---- touches

    void IPressHandler.Down(Touch touch)
    {
        if (!IsUsable) return;
        Focus();
        MoveTo(IndexAt(FromScreen(touch.Position)), selects: false);
    }

    void IDragHandler.Drag(Touch touch)
    {
        if (IsFocused) MoveTo(IndexAt(FromScreen(touch.Position)), selects: true);
    }

    private int IndexAt(Point place)
    {
        var line = Math.Clamp((int)MathF.Floor((place.Y - Top) / LineStep), 0, Layout.Lines.Length - 1);
        var carets = Layout.Carets;
        return Enumerable.Range(0, carets.Count).MinBy(i => (Math.Abs(carets[i].Line - line), MathF.Abs(CaretAt(i).X - place.X)));
    }
}
