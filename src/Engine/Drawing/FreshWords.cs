namespace Tarnvik.Engine;

/// <summary>
/// On their first picture, words cost ten times what they cost later, as each of their letters has to be made. A window brings dozens.
/// So some come a few pictures after the others, sooner than anybody could read them.
/// </summary>
internal sealed class FreshWords
{
    /// <summary>In square pixels.</summary>
    private const float FirstRoom = 8000;

    /// <summary>From picture to picture, so that none waits long.</summary>
    private const float Growth = 1.5f;

    /// <summary>Numbers of this picture and of the last.</summary>
    private int now, last;

    private float whole, room;
    private bool isAnyLate;

    /// <param name="isHurried">Nothing may be missing on this picture.</param>
    public void Begin(bool isHurried)
    {
        last = now++;
        whole = isHurried ? float.PositiveInfinity : isAnyLate ? Growth * whole : FirstRoom;
        room = whole;
        isAnyLate = false;
    }

    /// <summary>All that was taken lies behind a curtain: it needs no room, and will be as fresh as before when that rises.</summary>
    public void Forget()
    {
        now++;
        room = whole;
        isAnyLate = false;
    }

    /// <summary>False: they are fresh and have to wait.</summary>
    /// <param name="scale">Pixels for each unit of the layout.</param>
    public bool Take(TextLayout layout, float scale)
    {
        if (layout.SeenOn < last)
        {
            if (room <= 0)
            {
                isAnyLate = true;
                return false;
            }
            room -= layout.Size.X * layout.Size.Y * scale * scale;
        }
        layout.SeenOn = now;
        return true;
    }
}
