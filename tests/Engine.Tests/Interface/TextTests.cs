/*
 * Covers the path of a Persian text from its raw string to drawn lines: adding non-joiners,
 * reducing it for search, ordering it on a line, placing cursors and choosing line breaks. Layout
 * tests work inside an entered World, whereas the string tests need none. Where the choice of a
 * break matters, WidthOf supplies natural widths and ExtraWidthOfSecondLine renders a label of a
 * width derived from them, then reads the result back from the pixels. The two share largeStyle,
 * without which their widths could not be compared.
 */
using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine.Tests;

public class TextTests
{
    /// <summary>
    /// Each argument is one run that should stay together on screen; the test joins them with
    /// spaces. "1 / 50" is a single argument because its spaces must not let its numbers change
    /// places.
    /// </summary>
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
    public void Parts_are_read_from_the_right_and_figures_keep_their_order(params string[] parts)
    {
        using var world = new World();
        using var _ = world.Enter();
        var text = PersianText.ForDrawing(string.Join(" ", parts));
        var field = TextLayout.Of(text, TextMode.Typed, 30);
        // The indices follow reading order, the left edges follow the screen. Ordering one by the
        // other reveals where each character was really placed; invisible characters are dropped
        // from the comparison.
        var drawn = Enumerable.Range(0, text.Length)
            .Where(i => !char.IsWhiteSpace(text[i]) && text[i] is not ('\u200E' or '\u200C'))
            .OrderBy(i => field.Extents[i].Left)
            .Select(i => text[i]);
        // For "کد", "PV3EB1", "است" the expected screen order from the left is the last word
        // reversed, then "PV3EB1" as written, then the first word reversed.
        var expected = parts.Reverse().SelectMany(part => PersianText.IsPersian(part[0]) ? part.Reverse() : part.Replace(" ", ""));
        Assert.Equal(string.Concat(expected), string.Concat(drawn));
    }

    /// <summary>
    /// Besides the bars, which stand for non-joiners, the second case expects a no-break space
    /// after the lone "و", tying it to the word that follows.
    /// </summary>
    [Theory]
    [InlineData("میشود نمیشود میخواهی", "می|شود نمی|شود می|خواهی")]
    [InlineData("هدفها، کمکیهایت و چالشهای راهراه!", "هدف|ها، کمکی|هایت و\u00A0چالش|های راه|راه!")]
    [InlineData("میدان میوه تنها میلیون بها", "میدان میوه تنها میلیون بها")]
    [InlineData("می\u200Cشود", "می|شود")]
    public void Words_get_the_non_joiners_they_are_written_with(string text, string expected) =>
        Assert.Equal(expected.Replace('|', '\u200C'), PersianText.ForDrawing(text));

    /// <summary>
    /// Both sides of a search can differ in keyboard layout, digits, case or vowel signs, so the
    /// cases check that such variants collapse into one spelling.
    /// </summary>
    [Theory]
    [InlineData("چشمهٔ ۱۲۳، Ali!", "چشمه123ali")]
    [InlineData("كـــافِه\u200Cي ٤٥", "کافهی45")]
    [InlineData("؟ 🙂", "")]
    public void A_text_is_looked_for_by_its_letters_and_figures(string text, string expected) => Assert.Equal(expected, PersianText.ForSearching(text));

    /// <summary>
    /// The first term is typed with Arabic letters and a space where the text has neither, yet both
    /// reduce to the same letters. Once a term contains letters, its star no longer counts.
    /// </summary>
    [Theory]
    [InlineData("★ کافهی رز ★", "كافه ي", true)]
    [InlineData("★★★", "★★", true)]
    [InlineData("★★★", "★ رز", false)]
    [InlineData("★★★", "  ", false)]
    public void Only_what_has_no_letters_is_found_by_its_signs(string text, string words, bool found) => Assert.Equal(found, PersianText.MatchesSearch(text, words));

    [Fact]
    public void Lines_break_where_the_label_ends_and_its_height_follows()
    {
        using var world = new World();
        using var _ = world.Enter();
        var style = new TextStyle { Size = 20, LineHeight = 1.5f };
        const string text = "یک متن بلند که در چند سطر شکسته میشود";
        var label = new Label(text, style);
        var wide = label.Width;
        Assert.Equal(30, label.Height, 1);

        label.Wraps = true;
        // Half of the natural width cannot hold the text on one line, so at least two lines of 30
        // units are needed; the automatic height has to follow.
        label.Size = (wide / 2, Element.Auto);
        Assert.InRange(label.Height, 60, 90);

        // Shaped texts begin at the right, so their first line is their end.
        label.Mode = TextMode.Shaped;
        Assert.InRange(label.Height, 60, 90);

        label.Text = "";
        Assert.Equal(30, label.Height, 1);
        // Asking twice with the same text, mode and size has to give one shared instance.
        Assert.Same(TextLayout.Of(text, TextMode.Persian, 20), TextLayout.Of(text, TextMode.Persian, 20));
    }

    [Theory]
    [InlineData("لا", 300)]
    [InlineData("لا", 47)]
    [InlineData("بّ", 100)]
    [InlineData("🙂", 100)]
    public void Through_a_word_that_no_line_can_hold_the_cursor_goes_line_by_line(string syllable, float width)
    {
        // The repeated syllable contains no space, so the lines can only break inside the word.
        using var world = new World();
        using var _ = world.Enter();
        var text = string.Concat(Enumerable.Repeat(syllable, 32));
        var carets = TextLayout.Of(text, TextMode.Typed, 30, width: width).Carets;
        // Positions are counted by UTF-16 units, not by visible signs: each emoji takes two units,
        // so 32 of them need 65 positions.
        Assert.Equal(text.Length + 1, carets.Count);
        Assert.Equal(Enumerable.Range(0, carets[^1].Line + 1), carets.Select(static caret => caret.Line).Distinct());
        // No cursor may stand outside the line, even where a break splits the word.
        Assert.All(carets, caret => Assert.InRange(caret.X, 0, width));
    }

    private static readonly TextStyle largeStyle = new() { Size = 40, LineHeight = 2, Color = Color.White };

    /// <summary>How much longer the second of its centred lines is drawn than the first.</summary>
    private static float ExtraWidthOfSecondLine(string text, float width)
    {
        using var world = new World();
        using var surface = SKSurface.Create(new SKImageInfo(720, 1280));
        // The world is entered only while the scene is set up. Step then draws into the surface,
        // so the picture has to be taken after it.
        using (world.Enter())
        {
            world.Stage.SetTarget(surface, null, new Vector2(720, 1280));
            world.Scenes.Add(new Canvas("canvas")
            {
                Children = [new Label(text, largeStyle) { Size = (width, 300), VerticalAlign = 0, Wraps = true, Anchor = Anchor.Top }],
            });
        }
        world.Step();
        using var picture = surface.Snapshot();
        using var pixels = SKBitmap.FromImage(picture);
        // Each line is 40 * 2 = 80 pixels high, starting from the top edge. The result is a ratio,
        // not a difference: 1 means equally long lines.
        return Ink(80, 160) / Ink(0, 80);

        float Ink(int top, int bottom)
        {
            // Red above 128 picks out the white letters. If a band has no such pixel, the index
            // below throws, so a text that stays on one line fails instead of giving a false
            // ratio.
            var lit = Enumerable.Range(0, 720).Where(x => Enumerable.Range(top, bottom - top).Any(y => pixels.GetPixel(x, y).Red > 128)).ToArray();
            return lit[^1] - lit[0];
        }
    }

    private static float WidthOf(string text)
    {
        using var world = new World();
        using var _ = world.Enter();
        // The label has no set size and does not wrap, so its width is that of the text on one
        // line.
        return new Label(text, largeStyle).Width;
    }

    [Theory]
    [InlineData("")]
    [InlineData("\nبازش کن!")]
    public void No_word_stands_alone_under_the_lines_of_its_paragraph(string next)
    {
        const string Text = "این صندوق هر چند مرحله یک بار باز";
        // Just 10 units are added to the width of all words but the last, too little for that word
        // to fit. Passing therefore requires moving earlier words down until neither line is much
        // longer than the other.
        Assert.InRange(ExtraWidthOfSecondLine(Text + " میشود." + next, WidthOf(Text) + 10), 0.7f, 1.3f);
    }

    [Theory]
    [InlineData("نسخهٔ تازه آمد.", "هر وقت توانستی آن را بگیر.")]
    [InlineData("اگر بازی را دوست داری،", "به آن امتیاز بده.")]
    [InlineData("آفرین! آماده هستی.", "هر برد یک صندوق دارد.")]
    public void Centred_lines_break_where_a_reader_pauses(string first, string second)
    {
        var (one, other) = (WidthOf(first), WidthOf(second));
        // If the break falls exactly between the two parts, the drawn lines have the proportion of
        // the separately measured parts. Moving a word across the break shifts the ratio, and the
        // tolerance is only 0.05.
        Assert.Equal(other / one, ExtraWidthOfSecondLine($"{first} {second}", MathF.Max(one, other) * 1.3f), 0.05f);
    }

    [Fact]
    public void Figures_that_are_written_over_stand_like_any_text()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (text, clock) = (new Label("12:05", new TextStyle()), new Label("", new TextStyle()));
        // The same label is written three times, so remains of an earlier text or size would show
        // in the assertions.
        clock.SetText($"{9}:{59}");
        var earlier = clock.Size;
        clock.SetText($"{12}:{5:D2}");
        Assert.NotEqual(earlier, clock.Size);
        // Text set through formatted numbers must measure exactly like the same characters given
        // to the constructor.
        Assert.Equal((text.Width, text.Height), (clock.Width, clock.Height));
        Assert.Equal("12:05", clock.Text);

        clock.SetText($"{5} / {7}");
        Assert.Equal("5 / 7", clock.Text);
    }
}
