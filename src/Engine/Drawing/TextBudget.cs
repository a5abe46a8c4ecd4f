namespace Tarnvik.Engine;

/// <summary>
/// Limits how much new text is drawn per frame. In its first frame, a text costs ten times what it costs later, because Skia has to
/// rasterise its letters, and a window can bring dozens of texts. So small text may appear a few frames late, before anybody could read it.
/// </summary>
internal sealed class TextBudget
{
    /// <summary>The approximate number of new letters per frame, as long as no text is waiting.</summary>
    private const float InitialLetters = 8;

    /// <summary>The limit grows by this factor per frame while text is waiting, so that none waits long.</summary>
    private const float Growth = 2;

    /// <summary>In layout units. Only smaller text can be deferred: titles are larger, and players see them first.</summary>
    private const float SmallFontSize = 34;

    /// <summary>A text that wasn't drawn for this many frames counts as new, because Skia may have dropped its letters.</summary>
    private const int GlyphCacheFrames = 1000;

    /// <summary>The texts in this frame that weren't drawn recently.</summary>
    private readonly List<TextLayout> reservedLayouts = [];

    private int frameNumber = GlyphCacheFrames;
    private float lettersPerFrame, lettersLeft;
    private bool isAnyDeferred;

    /// <param name="mayWait">False if all text has to be drawn in this frame, as for a screenshot.</param>
    public void Begin(bool mayWait)
    {
        frameNumber++;
        reservedLayouts.Clear();
        lettersPerFrame = !mayWait ? float.PositiveInfinity : isAnyDeferred ? Growth * lettersPerFrame : InitialLetters;
        lettersLeft = lettersPerFrame;
        isAnyDeferred = false;
    }

    /// <summary>
    /// Call this if a scene transition covers everything drawn so far in this frame. The covered texts cost nothing, and stay new for later.
    /// </summary>
    public void Refund()
    {
        foreach (var layout in reservedLayouts) layout.LastDrawnFrame = 0;
        reservedLayouts.Clear();
        lettersLeft = lettersPerFrame;
        isAnyDeferred = false;
    }

    /// <summary>Returns false if the text is new and has to wait for a later frame.</summary>
    public bool TryReserve(TextLayout layout, bool mayWait)
    {
        if (layout.LastDrawnFrame < frameNumber - GlyphCacheFrames)
        {
            if (mayWait && layout.FontSize < SmallFontSize && lettersLeft <= 0)
            {
                isAnyDeferred = true;
                return false;
            }
            lettersLeft -= layout.Size.X * layout.Size.Y / (layout.FontSize * layout.FontSize);
            reservedLayouts.Add(layout);
        }
        layout.LastDrawnFrame = frameNumber;
        return true;
    }
}
