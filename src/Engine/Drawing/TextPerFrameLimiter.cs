namespace Tarnvik.Engine;

/// <summary>Limits how much new text is drawn per frame, because rasterising new letters is slow. Small text may therefore appear a few frames late.</summary>
internal sealed class TextPerFrameLimiter
{
    /// <summary>About this many letters may be drawn for the first time in each frame. The limit rises while texts are waiting.</summary>
    private const float InitialLettersPerFrame = 8;

    /// <summary>
    /// Each frame draws only a limited number of new letters. If some text is left for later, the next frame's limit is multiplied by this factor.
    /// </summary>
    private const float LettersPerFrameGrowthFactor = 2;

    /// <summary>
    /// To keep frames fast, small texts may appear a few frames late. Titles, which have at least this font size (in layout units), always appear at once.
    /// </summary>
    private const float MinUndelayedFontSize = 34;

    /// <summary>A text that wasn't drawn for this many frames counts as new, because Skia may have removed its letters from the cache.</summary>
    private const int FramesUntilTextIsForgotten = 1000;

    /// <summary>The texts in this frame that weren't in any recent frame.</summary>
    private readonly List<TextLayout> newTextsInFrame = [];

    private int currentFrameNumber = FramesUntilTextIsForgotten;
    private float lettersPerFrame, lettersLeftInFrame;
    private bool isAnyTextDelayed;

    /// <param name="canDefer">False if all text has to be drawn in this frame, as for a screenshot.</param>
    public void BeginFrame(bool canDefer)
    {
        currentFrameNumber++;
        newTextsInFrame.Clear();
        lettersPerFrame = !canDefer ? float.PositiveInfinity : isAnyTextDelayed ? LettersPerFrameGrowthFactor * lettersPerFrame : InitialLettersPerFrame;
        lettersLeftInFrame = lettersPerFrame;
        isAnyTextDelayed = false;
    }

    /// <summary>
    /// Call this when a scene transition hides everything drawn so far in this frame. The hidden texts then don't count towards the limit for new letters.
    /// </summary>
    public void IgnoreCoveredTexts()
    {
        // These texts won't be drawn in this frame after all, so mark them as never drawn.
        foreach (var layout in newTextsInFrame) layout.LastDrawnFrame = 0;
        newTextsInFrame.Clear();
        lettersLeftInFrame = lettersPerFrame;
        isAnyTextDelayed = false;
    }

    /// <summary>Returns false if the text is new and has to wait for a later frame.</summary>
    public bool TryAddTextToFrame(TextLayout layout, bool canDefer)
    {
        if (layout.LastDrawnFrame < currentFrameNumber - FramesUntilTextIsForgotten)
        {
            if (canDefer && layout.FontSize < MinUndelayedFontSize && lettersLeftInFrame <= 0)
            {
                isAnyTextDelayed = true;
                return false;
            }
            lettersLeftInFrame -= layout.Size.X * layout.Size.Y / (layout.FontSize * layout.FontSize);
            newTextsInFrame.Add(layout);
        }
        layout.LastDrawnFrame = currentFrameNumber;
        return true;
    }
}
