using System.Globalization;

namespace Tarnvik.Engine;

/// <summary>A field to type text into, aligned to the right. Text that is too long for the field scrolls with the cursor.</summary>
public sealed partial class TextField : Panel, IPressHandler, IDragHandler
{
    private static readonly string[] shortcutKeys = ["A", "C", "X", "V"];

    private readonly TextStyle style;
    private readonly TextStyle hintStyle;
    private readonly string hint;
    private string text = "";
    private int cursorIndex;
    private int selectionStartIndex;
    private Point scrollOffset;
    private double cursorBlinkStartTime;

    /// <param name="hint">Shown while the field is empty.</param>
    public TextField(string name, PanelStyle panelStyle, string hint = "") : base(name, panelStyle)
    {
        style = panelStyle.TextStyle;
        hintStyle = style with { Color = style.Color.WithAlpha(0.5f) };
        this.hint = hint;
    }

    public string Text
    {
        get => text;
        set => SetTextAndCursor(value ?? "", (value ?? "").Length);
    }

    public int MaxLength { get; set; } = 200;

    /// <summary>Called with the text when the player presses Return.</summary>
    public List<Action<string>> OnSubmitted { get; } = [];

    public bool KeepsFocusAfterReturn { get; set; }

    /// <summary>Wraps long text into several lines. The Return key still submits the text, and doesn't start a new line.</summary>
    public bool WrapsLines { get; init; }

    public bool IsFocused => Screen.Current.FocusedTextField == this;

    public void Focus()
    {
        if (IsUsable) Screen.Current.SetFocus(this);
    }

    /// <summary>The left arrow key moves the cursor forward in Persian text, which is read from right to left, and back in other text.</summary>
    private int CursorStepForLeftArrow => text.Any(PersianText.IsPersianLetter) ? 1 : -1;

    /// <summary>The indices at which the cursor can stop. There are none inside an emoji, which can consist of several UTF-16 units.</summary>
    private int[] CursorStops => [.. StringInfo.ParseCombiningCharacters(text), text.Length];

    private (int From, int To) SelectedRange => (Math.Min(cursorIndex, selectionStartIndex), Math.Max(cursorIndex, selectionStartIndex));

    // ---- typing

    internal void OnFocusChanged()
    {
        World.Current.Input.IsTextInputEnabled = IsFocused;
        cursorBlinkStartTime = World.Current.Clock.RealTime;
        if (IsFocused) return;
        selectionStartIndex = cursorIndex;
        scrollOffset = (0, 0);
    }

    internal void HandleTyping(Input input)
    {
        // While Ctrl is held, handle only the keys in shortcutKeys as shortcuts. Some keyboard layouts use Ctrl to type characters, such as the half-space
        // (zero-width non-joiner).
        if (input.IsShortcutKeyHeld && shortcutKeys.Any(input.WasKeyPressedOrRepeated)) HandleShortcutKeys(input);
        else
        {
            if (input.TypedText.Length > 0) InsertText(input.TypedText);
            HandleEditingKeys(input);
        }
        if (input.WasKeyPressed("Return"))
        {
            // Remove the focus before the handlers run, as a handler may set it again.
            if (!KeepsFocusAfterReturn) Screen.Current.SetFocus(null);
            SafeCall.RunAll(OnSubmitted, text);
        }
        if (input.WasKeyPressed("Escape")) Screen.Current.SetFocus(null);
        input.ConsumeKeysAndText();
    }

    private void HandleEditingKeys(Input input)
    {
        var (from, to) = SelectedRange;
        if (input.WasKeyPressedOrRepeated("Backspace")) ReplaceText(from == to ? FindBackspaceStart(from) : from, to, "");
        if (input.WasKeyPressedOrRepeated("Delete")) ReplaceText(from, from == to ? FindDeleteEnd(to) : to, "");
        var extendsSelection = input.IsKeyHeld("Left Shift") || input.IsKeyHeld("Right Shift");
        if (input.WasKeyPressedOrRepeated("Left")) MoveCursorBy(CursorStepForLeftArrow, extendsSelection);
        if (input.WasKeyPressedOrRepeated("Right")) MoveCursorBy(-CursorStepForLeftArrow, extendsSelection);
        if (WrapsLines && input.WasKeyPressedOrRepeated("Up"))
            MoveCursorTo(FindCursorIndexAt(GetCursorPosition(cursorIndex) - (0, LineHeight)), extendsSelection);
        if (WrapsLines && input.WasKeyPressedOrRepeated("Down"))
            MoveCursorTo(FindCursorIndexAt(GetCursorPosition(cursorIndex) + (0, LineHeight)), extendsSelection);
        if (input.WasKeyPressedOrRepeated("Home")) MoveCursorTo(0, extendsSelection);
        if (input.WasKeyPressedOrRepeated("End")) MoveCursorTo(text.Length, extendsSelection);
    }

    /// <summary>Returns the start of the text that Backspace deletes: a whole emoji, but an accent or half-space without its letter.</summary>
    private int FindBackspaceStart(int end)
    {
        var start = CursorStops.LastOrDefault(stop => stop < end);
        return start < end && char.IsLetter(text[start]) ? end - 1 : start;
    }

    /// <summary>Returns the end of the text that the Delete key deletes: a whole emoji, but a letter without its accent or half-space.</summary>
    private int FindDeleteEnd(int start) =>
        start < text.Length && char.IsLetter(text[start]) ? start + 1 : CursorStops.FirstOrDefault(stop => stop > start, text.Length);

    private void HandleShortcutKeys(Input input)
    {
        var platform = World.Current.Platform;
        var (from, to) = SelectedRange;
        if (input.WasKeyPressed("A")) (selectionStartIndex, cursorIndex) = (0, text.Length);
        if (input.WasKeyPressedOrRepeated("V")) InsertText(platform.Clipboard.ReplaceLineEndings(" "));
        if (from == to) return;
        if (input.WasKeyPressed("C") || input.WasKeyPressed("X")) platform.Clipboard = text[from..to];
        if (input.WasKeyPressed("X")) ReplaceText(from, to, "");
    }

    /// <param name="step">1 moves the cursor forward by one character, and -1 moves it back.</param>
    private void MoveCursorBy(int step, bool extendsSelection) => MoveCursorTo(
        step > 0 ? CursorStops.FirstOrDefault(stop => stop > cursorIndex, text.Length) : CursorStops.LastOrDefault(stop => stop < cursorIndex),
        extendsSelection);

    private void MoveCursorTo(int index, bool extendsSelection)
    {
        cursorIndex = Math.Clamp(index, 0, text.Length);
        if (!extendsSelection) selectionStartIndex = cursorIndex;
        cursorBlinkStartTime = World.Current.Clock.RealTime;
    }

    private void InsertText(string newText)
    {
        var (from, to) = SelectedRange;
        var freeLength = MaxLength - text.Length + to - from;
        var fittingText = string.Concat(newText.Where(static letter => !char.IsControl(letter)).Take(freeLength));
        if (fittingText.Length > 0 && char.IsHighSurrogate(fittingText[^1])) fittingText = fittingText[..^1];
        if (fittingText.Length > 0) ReplaceText(from, to, fittingText);
    }

    private void ReplaceText(int from, int to, string replacement)
    {
        // Characters such as emojis consist of two UTF-16 units. Always replace both.
        if (from > 0 && from < text.Length && char.IsLowSurrogate(text[from])) from--;
        if (to > 0 && to < text.Length && char.IsLowSurrogate(text[to])) to++;
        SetTextAndCursor(text[..from] + replacement + text[to..], from + replacement.Length);
    }

    private void SetTextAndCursor(string newText, int newCursorIndex)
    {
        cursorIndex = selectionStartIndex = newCursorIndex;
        cursorBlinkStartTime = World.Current.Clock.RealTime;
        text = newText;
    }

    // ---- touches

    void IPressHandler.Down(Touch touch)
    {
        if (!IsUsable) return;
        Focus();
        MoveCursorTo(FindCursorIndexAt(FromScreen(touch.Position)), extendsSelection: false);
    }

    void IDragHandler.Drag(Touch touch)
    {
        if (IsFocused) MoveCursorTo(FindCursorIndexAt(FromScreen(touch.Position)), extendsSelection: true);
    }

    private int FindCursorIndexAt(Point position)
    {
        var line = Math.Clamp((int)MathF.Floor((position.Y - TextTop) / LineHeight), 0, CurrentTextLayout.Lines.Length - 1);
        var carets = CurrentTextLayout.CursorPositions;
        return CursorStops.MinBy(i => (Math.Abs(carets[i].Line - line), MathF.Abs(GetCursorPosition(i).X - position.X)));
    }
}
