namespace Tarnvik.Engine;

/// <summary>
/// On their first picture, words cost ten times what they cost later, as each of their letters has to be made. A window brings dozens.
/// So what is small print may come a few pictures after the rest, sooner than anybody could read it.
/// </summary>
internal sealed class TextBudget
{
    /// <summary>About so many letters may come at once.</summary>
    private const float InitialLetters = 8;

    /// <summary>From picture to picture, so that none waits long.</summary>
    private const float Growth = 2;

    /// <summary>In units. Titles are larger: they are seen first, and never wait, as the words on buttons.</summary>
    private const float SmallFontSize = 34;

    /// <summary>So many pictures later, Skia may have forgotten the letters.</summary>
    private const int GlyphCacheFrames = 1000;

    /// <summary>What would be fresh, but for this picture.</summary>
    private readonly List<TextLayout> reservedLayouts = [];

    private int frameNumber = GlyphCacheFrames;
    private float lettersPerFrame, lettersLeft;
    private bool isAnyDeferred;

    /// <param name="mayWait">Else nothing may be missing on this picture.</param>
    public void Begin(bool mayWait)
    {
        frameNumber++;
        reservedLayouts.Clear();
        lettersPerFrame = !mayWait ? float.PositiveInfinity : isAnyDeferred ? Growth * lettersPerFrame : InitialLetters;
        lettersLeft = lettersPerFrame;
        isAnyDeferred = false;
    }

    /// <summary>All that was taken lies behind a curtain: it needs no room, and will be as fresh as before when that rises.</summary>
    public void Refund()
    {
        foreach (var layout in reservedLayouts) layout.LastDrawnFrame = 0;
        reservedLayouts.Clear();
        lettersLeft = lettersPerFrame;
        isAnyDeferred = false;
    }

    /// <summary>False: they are fresh and have to wait.</summary>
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
