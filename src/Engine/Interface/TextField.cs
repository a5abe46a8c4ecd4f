using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>One line of typed text, written from the right.</summary>
public sealed class TextField : Panel, IPress, IDrag
{
    private const float Side = 24;

    private readonly TextStyle style;
    private readonly TextStyle hintStyle;
    private string text = "";
    private int cursor;
    private int anchor;
    private float shift;
    private double blinkFrom;

    public TextField(string name, Look look, string hint = "") : base(name, look)
    {
        style = look.Text;
        hintStyle = style with { Color = style.Color.WithAlpha(0.5f) };
        Hint = hint;
    }

    /// <summary>Shown while nothing has been typed.</summary>
    public string Hint { get; set; }

    public string Text
    {
        get => text;
        set => Set(value ?? "", (value ?? "").Length);
    }

    public int MaxLength { get; set; } = 200;

    /// <summary>Characters that may be typed; all that have a shape unless set.</summary>
    public Func<char, bool>? Allows { get; set; }

    /// <summary>Hears each change of the text.</summary>
    public List<Action<string>> Changed { get; } = [];

    /// <summary>The player pressed Return.</summary>
    public List<Action<string>> Entered { get; } = [];

    /// <summary>Return leaves the cursor in the field, for the next line.</summary>
    public bool KeepsFocus { get; set; }

    public bool IsFocused => Screen.Current.Focus == this;

    public void Focus()
    {
        if (IsUsable) Screen.Current.SetFocus(this);
    }

    /// <summary>In a Persian text the left is further on.</summary>
    private int Leftwards => text.Any(Persian.IsPersian) ? 1 : -1;

    private (int From, int To) Selection => (Math.Min(cursor, anchor), Math.Max(cursor, anchor));

    private TextLayout Layout => TextLayout.Of(text, TextMode.Typed, style.Size, style.LineHeight);

    // ---- typing

    internal void FocusChanged()
    {
        World.Current.Input.TextWanted = IsFocused;
        blinkFrom = World.Current.Clock.RealTime;
        if (IsFocused) return;
        anchor = cursor;
        shift = 0;
    }

    internal void Type(Input input)
    {
        if (input.Command) Command(input);
        else
        {
            if (input.Typed.Length > 0) Insert(input.Typed);
            Edit(input);
        }
        if (input.KeyPressed("Return"))
        {
            Guard.RunAll(Entered, text);
            if (!KeepsFocus) Screen.Current.SetFocus(null);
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
        if (input.KeyTyped("Left")) MoveTo(cursor + Leftwards, selects);
        if (input.KeyTyped("Right")) MoveTo(cursor - Leftwards, selects);
        if (input.KeyTyped("Home")) MoveTo(0, selects);
        if (input.KeyTyped("End")) MoveTo(text.Length, selects);
    }

    private void Command(Input input)
    {
        var platform = World.Current.Platform;
        var (from, to) = Selection;
        if (input.KeyPressed("A")) (anchor, cursor) = (0, text.Length);
        if (input.KeyTyped("V")) Insert(platform.Clipboard.ReplaceLineEndings(" "));
        if (from == to) return;
        if (input.KeyPressed("C") || input.KeyPressed("X")) platform.Clipboard = text[from..to];
        if (input.KeyPressed("X")) Replace(from, to, "");
    }

    private void MoveTo(int index, bool selects)
    {
        cursor = Math.Clamp(index, 0, text.Length);
        if (!selects) anchor = cursor;
        blinkFrom = World.Current.Clock.RealTime;
    }

    private void Insert(string typed)
    {
        var (from, to) = Selection;
        var room = MaxLength - text.Length + to - from;
        var fitting = string.Concat(typed.Where(letter => !char.IsControl(letter) && (Allows?.Invoke(letter) ?? true)).Take(room));
        if (fitting.Length > 0 && char.IsHighSurrogate(fitting[^1])) fitting = fitting[..^1];
        if (fitting.Length > 0) Replace(from, to, fitting);
    }

    private void Replace(int from, int to, string by)
    {
        // Half of a character that takes two must not stay behind.
        if (from > 0 && from < text.Length && char.IsLowSurrogate(text[from])) from--;
        if (to > 0 && to < text.Length && char.IsLowSurrogate(text[to])) to++;
        Set(text[..from] + by + text[to..], from + by.Length);
    }

    private void Set(string now, int place)
    {
        cursor = anchor = place;
        blinkFrom = World.Current.Clock.RealTime;
        if (now == text) return;
        text = now;
        Guard.RunAll(Changed, now);
    }

    // ---- touches

    void IPress.Down(Touch touch)
    {
        if (!IsUsable) return;
        Focus();
        MoveTo(IndexAt(touch), selects: false);
    }

    void IDrag.Drag(Touch touch)
    {
        if (IsFocused) MoveTo(IndexAt(touch), selects: true);
    }

    private int IndexAt(Touch touch)
    {
        var carets = Layout.Carets;
        var x = FromScreen(touch.Place).X - Start;
        var best = 0;
        for (var i = 1; i < carets.Count; i++)
        {
            if (MathF.Abs(carets[i] - x) < MathF.Abs(carets[best] - x)) best = i;
        }
        return best;
    }

    // ---- looks

    /// <summary>Where the text's own left edge stands.</summary>
    private float Start => Width - Side - Layout.Size.X + shift;

    protected internal override void Paint(Painter painter)
    {
        base.Paint(painter);
        var inner = new SKRect(Side, 0, Width - Side, Height);
        using var _ = painter.Save();
        painter.Clip(new SKRect(Side - 4, 0, Width - Side + 4, Height));
        if (text.Length == 0 && !IsFocused)
        {
            var hint = TextLayout.Of(Hint, TextMode.Persian, style.Size, style.LineHeight);
            TextPainter.Current.Draw(painter, hint, hintStyle, hintStyle.Color, inner, TextAlign.Right, 0.5f);
            return;
        }
        var layout = Layout;
        var caret = layout.Carets[cursor];
        if (!IsFocused) shift = 0;
        else KeepInside(Start + caret);
        var (from, to) = Selection;
        if (IsFocused && from != to) Mark(painter, layout, from, to);
        TextPainter.Current.Draw(painter, layout, style, style.Color, inner with { Left = inner.Left + shift, Right = inner.Right + shift }, TextAlign.Right, 0.5f);
        if (IsFocused && (World.Current.Clock.RealTime - blinkFrom) % 1 < 0.5) Upright(painter, Start + caret - 1, 2.5f, style.Color);
    }

    private void KeepInside(float caret)
    {
        if (caret < Side) shift += Side - caret;
        if (caret > Width - Side) shift -= caret - (Width - Side);
    }

    private void Mark(Painter painter, TextLayout layout, int from, int to)
    {
        for (var i = from; i < to; i++)
        {
            var (left, right) = layout.Extents[i];
            Upright(painter, Start + left, right - left, style.Color.WithAlpha(0.2f));
        }
    }

    private void Upright(Painter painter, float x, float width, Color color) =>
        painter.Rect(SKRect.Create(x, (Height - style.Size * 1.2f) / 2, width, style.Size * 1.2f), color);
}
