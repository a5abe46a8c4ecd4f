namespace Tarnvik.Engine;

/// <summary>
/// On their first picture, words cost ten times what they cost later, as each of their letters has to be made. A window brings dozens.
/// So what is small print may come a few pictures after the rest, sooner than anybody could read it.
/// </summary>
internal sealed class FreshWords
{
    /// <summary>About so many letters may come at once.</summary>
    private const float FirstRoom = 8;

    /// <summary>From picture to picture, so that none waits long.</summary>
    private const float Growth = 2;

    /// <summary>In units. Titles are larger: they are seen first, and never wait, as the words on buttons.</summary>
    private const float SmallPrint = 34;

    /// <summary>So many pictures later, Skia may have forgotten the letters.</summary>
    private const int Memory = 1000;

    /// <summary>What would be fresh, but for this picture.</summary>
    private readonly List<TextLayout> taken = [];

    private int picture = Memory;
    private float whole, room;
    private bool isAnyLate;

    /// <param name="mayWait">Else nothing may be missing on this picture.</param>
    public void Begin(bool mayWait)
    {
        picture++;
        taken.Clear();
        whole = !mayWait ? float.PositiveInfinity : isAnyLate ? Growth * whole : FirstRoom;
        room = whole;
        isAnyLate = false;
    }

    /// <summary>All that was taken lies behind a curtain: it needs no room, and will be as fresh as before when that rises.</summary>
    public void Forget()
    {
        foreach (var layout in taken) layout.SeenOn = 0;
        taken.Clear();
        room = whole;
        isAnyLate = false;
    }

    /// <summary>False: they are fresh and have to wait.</summary>
    public bool Take(TextLayout layout, bool mayWait)
    {
        if (layout.SeenOn < picture - Memory)
        {
            if (mayWait && layout.FontSize < SmallPrint && room <= 0)
            {
                isAnyLate = true;
                return false;
            }
            room -= layout.Size.X * layout.Size.Y / (layout.FontSize * layout.FontSize);
            taken.Add(layout);
        }
        layout.SeenOn = picture;
        return true;
    }
}
