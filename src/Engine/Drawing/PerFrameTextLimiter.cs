namespace Tarnvik.Engine;

/// <summary>Limits how much new text is drawn per frame, because rasterising new letters is slow. Small text may therefore appear a few frames late.</summary>
internal sealed class PerFrameTextLimiter
{
    /// <summary>Normally, each frame draws only about this many new letters, because drawing a letter for the first time is slow.</summary>
    private const float InitialLetterBudgetPerFrame = 8;

    /// <summary>
    /// Each frame draws only a limited number of new letters. If some text is left for later, the next frame's limit is multiplied by this factor.
    /// </summary>
    private const float LetterBudgetGrowthFactor = 2;

    /// <summary>
    /// To keep frames fast, small texts may appear a few frames late. Titles, which have at least this font size (in layout units), always appear at once.
    /// </summary>
    private const float MinFontSizeDrawnImmediately = 34;

    /// <summary>A text that wasn't drawn for this many frames counts as new, because Skia may have removed its letters from the cache.</summary>
    private const int FramesUntilTextIsForgotten = 1000;

    /// <summary>The texts in this frame that weren't in any recent frame.</summary>
    private readonly List<TextLayout> newTextsInFrame = [];

    private int currentFrameNumber = FramesUntilTextIsForgotten;
    private float letterBudgetPerFrame, remainingLetterBudget;
    private bool isAnyTextDelayed;

    /// <param name="canDelayText">False if all text has to be drawn in this frame, as for a screenshot.</param>
    public void BeginFrame(bool canDelayText)
    {
        currentFrameNumber++;
        newTextsInFrame.Clear();
        letterBudgetPerFrame = !canDelayText
            ? float.PositiveInfinity
            : isAnyTextDelayed ? LetterBudgetGrowthFactor * letterBudgetPerFrame : InitialLetterBudgetPerFrame;
        remainingLetterBudget = letterBudgetPerFrame;
        isAnyTextDelayed = false;
    }

    /// <summary>Call this if a scene transition covers all texts that were added to this frame so far.</summary>
    public void IgnoreCoveredTexts()
    {
        // These texts are hidden, for example behind a scene transition, and won't be drawn. So they still count as new.
        foreach (var layout in newTextsInFrame) layout.LastDrawnFrame = 0;
        newTextsInFrame.Clear();
        remainingLetterBudget = letterBudgetPerFrame;
        isAnyTextDelayed = false;
    }

    /// <summary>Returns false if the text is new and has to wait for a later frame.</summary>
    public bool TryAddTextToFrame(TextLayout layout, bool canDelayText)
    {
        if (layout.LastDrawnFrame < currentFrameNumber - FramesUntilTextIsForgotten)
        {
            if (canDelayText && layout.FontSize < MinFontSizeDrawnImmediately && remainingLetterBudget <= 0)
            {
                isAnyTextDelayed = true;
                return false;
            }
            remainingLetterBudget -= layout.Size.X * layout.Size.Y / (layout.FontSize * layout.FontSize);
            newTextsInFrame.Add(layout);
        }
        layout.LastDrawnFrame = currentFrameNumber;
        return true;
    }
}
