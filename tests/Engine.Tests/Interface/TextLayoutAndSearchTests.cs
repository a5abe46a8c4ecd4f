/*
 * Tests how Persian and mixed text is prepared, searched, measured and broken into lines. Tests of
 * pure string functions call PersianText directly, while those that lay out text first create a
 * World and enter it. The line-breaking tests go further: they measure sentences with
 * MeasureTextWidth, derive a label width from the result, and let GetSecondToFirstLineWidthRatio
 * draw the label and compare its first two lines by their pixels. Both helpers use largeStyle, so
 * measured and drawn widths are comparable.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine.Tests;

public class TextLayoutAndSearchTests
{
    [Theory]
    [InlineData("حرکت", "+5", "شد")]
    [InlineData("مرحله", "1/50")]
    [InlineData("زمان", "45:7:3", "ماند")]
    [InlineData("Arman", "رفت")]
    [InlineData("کد", "PV3EB1", "است")]
    [InlineData("-1")]
    [InlineData("از", "1 / 50", "تا", "2,450")]
    [InlineData("تخفیف", "50%")]
    [InlineData("سهم", "+7٪")]
    [InlineData("علی-2")]
    [InlineData("علی", "-", "2", "نفر")]
    [InlineData("...salam 2 Ali!")]
    public void Persian_text_runs_from_right_to_left_but_numbers_keep_their_order(params string[] parts)
    {
        using var world = new World();
        using var _ = world.Enter();
        var text = PersianText.PrepareForDisplay(string.Join(" ", parts));
        var field = TextLayout.GetOrCreate(text, TextMode.Typed, 30);
        // Sorting the character indices by their left edges yields the text as the eye meets it
        // from left to right. Spaces, left-to-right marks and non-joiners are left out, since the
        // expected string has none of them.
        var drawn = Enumerable.Range(0, text.Length)
            .Where(i => !char.IsWhiteSpace(text[i]) && text[i] is not ('\u200E' or '\u200C'))
            .OrderBy(i => field.CharacterEdges[i].Left)
            .Select(i => text[i]);
        // Parts appear in reverse order, and a part that starts with a Persian letter is itself
        // reversed. Other parts keep their order, so "1/50" after a Persian word is expected at
        // the left, still as "1/50".
        var expected = parts.Reverse().SelectMany(part => PersianText.IsPersianLetter(part[0]) ? part.Reverse() : part.Replace(" ", ""));
        Assert.Equal(string.Concat(expected), string.Concat(drawn));
    }

    /// <summary>
    /// A bar in the expected text stands for the zero-width non-joiner. The third case holds words
    /// that merely begin or end like an affixed form and must stay unchanged; the last already has
    /// its non-joiner and must not get a second one.
    /// </summary>
    [Theory]
    [InlineData("میشود نمیشود میخواهی", "می|شود نمی|شود می|خواهی")]
    [InlineData("هدفها، کمکیهایت و چالشهای راهراه!", "هدف|ها، کمکی|هایت و\u00A0چالش|های راه|راه!")]
    [InlineData("میدان میوه تنها میلیون بها", "میدان میوه تنها میلیون بها")]
    [InlineData("می\u200Cشود", "می|شود")]
    public void Zero_width_characters_separate_the_parts_of_Persian_words(string text, string expected) =>
        Assert.Equal(expected.Replace('|', '\u200C'), PersianText.PrepareForDisplay(text));

    /// <summary>
    /// Arabic forms of kaf and yeh become the Persian ones, Persian and Arabic digits become ASCII,
    /// and Latin letters become lower case. Vowel signs, elongation strokes, spaces, punctuation
    /// and emoji vanish, so a text of symbols alone ends up empty.
    /// </summary>
    [Theory]
    [InlineData("چشمهٔ ۱۲۳، Ali!", "چشمه123ali")]
    [InlineData("كـــافِه\u200Cي ٤٥", "کافهی45")]
    [InlineData("؟ 🙂", "")]
    public void Text_is_reduced_to_letters_and_digits_for_searching(string text, string expected) =>
        Assert.Equal(expected, PersianText.NormalizeForSearch(text));

    /// <summary>
    /// "★★" has no letters or digits to compare, so it is matched by its symbols. "★ رز" does have
    /// letters, and these are missing from "★★★". A blank term matches nothing here.
    /// </summary>
    [Theory]
    [InlineData("★ کافهی رز ★", "كافه ي", true)]
    [InlineData("★★★", "★★", true)]
    [InlineData("★★★", "★ رز", false)]
    [InlineData("★★★", "  ", false)]
    public void A_text_search_ignores_symbols_unless_the_search_term_has_no_letters(string text, string searchTerm, bool isMatch) =>
        Assert.Equal(isMatch, PersianText.MatchesSearch(text, searchTerm));

    [Fact]
    public void Label_wraps_text_at_its_width_and_grows_in_height()
    {
        using var world = new World();
        using var _ = world.Enter();
        var style = new TextStyle { FontSize = 20, LineHeightRatio = 1.5f };
        const string text = "یک متن بلند که در چند سطر شکسته میشود";
        var label = new Label(text, style);
        var unwrappedWidth = label.Width;
        // One line is 20 * 1.5 = 30 units high, so the range of 60 to 90 below means two or three
        // lines.
        Assert.Equal(30, label.Height, 1);

        label.WrapsLines = true;
        label.Size = (unwrappedWidth / 2, Element.AutoSize);
        Assert.InRange(label.Height, 60, 90);

        // The mode "Shaped" has its own method of wrapping lines. This method, too, must break the text into two or three lines.
        label.Mode = TextMode.Shaped;
        Assert.InRange(label.Height, 60, 90);

        // An empty label keeps the height of one line.
        label.Text = "";
        Assert.Equal(30, label.Height, 1);
        // Equal arguments must return the same layout object, not merely an equal one.
        Assert.Same(TextLayout.GetOrCreate(text, TextMode.Persian, 20), TextLayout.GetOrCreate(text, TextMode.Persian, 20));
    }

    [Theory]
    [InlineData("لا", 300)]
    [InlineData("لا", 47)]
    [InlineData("بّ", 100)]
    [InlineData("🙂", 100)]
    public void Cursor_positions_follow_the_line_breaks_within_a_very_long_word(string syllable, float width)
    {
        using var world = new World();
        using var _ = world.Enter();
        var text = string.Concat(Enumerable.Repeat(syllable, 32));
        var carets = TextLayout.GetOrCreate(text, TextMode.Typed, 30, maxWidth: width).CursorPositions;
        // There is a cursor position before each UTF-16 unit and one after the last: 32 syllables
        // of two units give 65.
        Assert.Equal(text.Length + 1, carets.Count);
        Assert.Equal(Enumerable.Range(0, carets[^1].Line + 1), carets.Select(static caret => caret.Line).Distinct());
        Assert.All(carets, caret => Assert.InRange(caret.X, 0, width));
    }

    /// <summary>
    /// Lines are 40 * 2 = 80 units high, which fixes the pixel rows that are measured for each
    /// line.
    /// </summary>
    private static readonly TextStyle largeStyle = new() { FontSize = 40, LineHeightRatio = 2, Color = Color.White };

    private static float GetSecondToFirstLineWidthRatio(string text, float width)
    {
        using var world = new World();
        using var surface = SKSurface.Create(new SKImageInfo(720, 1280));
        // The scene is built inside the entered world, and the surface must be set before the
        // frame runs, because the snapshot is taken from it afterwards.
        using (world.Enter())
        {
            world.WorldRenderer.SetSurface(surface, null, new Vector2(720, 1280));
            world.Scenes.Add(new Canvas("canvas")
            {
                Children = [new Label(text, largeStyle) { Size = (width, 300), VerticalAlign = 0, WrapsLines = true, Anchor = Anchor.Top }],
            });
        }
        world.RunFrame();
        using var image = surface.Snapshot();
        using var pixels = SKBitmap.FromImage(image);
        // At 720 x 1280 one unit is one pixel and the label starts at the top, so rows 0 to 79
        // hold the first line and rows 80 to 159 the second. A result above 1 means the second
        // line is wider.
        return MeasureInkWidth(80, 160) / MeasureInkWidth(0, 80);

        float MeasureInkWidth(int top, int bottom)
        {
            // A column counts as lit if any pixel in the band is bright. The width runs from the
            // first lit column to the last, gaps between words included. A band without text
            // leaves the array empty, and indexing it throws, which fails the test.
            var lit = Enumerable.Range(0, 720).Where(x => Enumerable.Range(top, bottom - top).Any(y => pixels.GetPixel(x, y).Red > 128)).ToArray();
            return lit[^1] - lit[0];
        }
    }

    private static float MeasureTextWidth(string text)
    {
        using var world = new World();
        using var _ = world.Enter();
        return new Label(text, largeStyle).Width;
    }

    [Theory]
    [InlineData("")]
    [InlineData("\nبازش کن!")]
    public void Last_line_of_a_centred_paragraph_is_not_a_single_word(string nextParagraph)
    {
        const string Text = "این صندوق هر چند مرحله یک بار باز";
        // The extra 10 units let everything but the last word fit on the first line, so filling
        // lines greedily would leave that word alone. The ratio demands lines of similar length
        // instead. A following paragraph starts below the two measured lines.
        Assert.InRange(GetSecondToFirstLineWidthRatio(Text + " میشود." + nextParagraph, MeasureTextWidth(Text) + 10), 0.7f, 1.3f);
    }

    [Theory]
    [InlineData("نسخهٔ تازه آمد.", "هر وقت توانستی آن را بگیر.")]
    [InlineData("اگر بازی را دوست داری،", "به آن امتیاز بده.")]
    [InlineData("آفرین! آماده هستی.", "هر برد یک صندوق دارد.")]
    public void Centred_text_breaks_between_sentences_or_clauses(string first, string second)
    {
        var (candidate, other) = (MeasureTextWidth(first), MeasureTextWidth(second));
        // The width leaves room for the longer sentence plus 30 percent, so other breaks would fit
        // too. With sentences of 200 and 300 units the label is 390 wide, and only a ratio near
        // 1.5 passes.
        Assert.Equal(other / candidate, GetSecondToFirstLineWidthRatio($"{first} {second}", MathF.Max(candidate, other) * 1.3f), 0.05f);
    }

    [Fact]
    public void Label_has_the_same_size_with_formatted_numbers_as_with_plain_text()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (text, clock) = (new Label("12:05", new TextStyle()), new Label("", new TextStyle()));
        clock.SetText($"{9}:{59}");
        // The size is kept from "9:59" so that the next assertion proves the label was measured
        // again after its text changed.
        var earlier = clock.Size;
        // D2 pads the 5 to "05", which makes the text equal to that of the plain label.
        clock.SetText($"{12}:{5:D2}");
        Assert.NotEqual(earlier, clock.Size);
        Assert.Equal((text.Width, text.Height), (clock.Width, clock.Height));
        Assert.Equal("12:05", clock.Text);

        clock.SetText($"{5} / {7}");
        Assert.Equal("5 / 7", clock.Text);
    }
}
