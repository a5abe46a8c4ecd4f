using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// The goal pieces that are flying to the icon of one goal: no longer on the board, not yet counted,
/// and still to be done until they land.
/// </summary>
public sealed class MechanicPendingTargets
{
    public sealed record Ticket(SpriteRenderer Renderer, Sprite? Sprite, FieldBoard? Field);

    private readonly List<Ticket> tickets = [];

    /// <summary>Null when the piece flies already.</summary>
    public Ticket? Reserve(SpriteRenderer? renderer, FieldBoard? field)
    {
        if (renderer == null || Contains(renderer)) return null;
        var ticket = new Ticket(renderer, renderer.Sprite, field);
        tickets.Add(ticket);
        return ticket;
    }

    /// <summary>False when it was given back before.</summary>
    public bool Release(Ticket ticket)
    {
        var ticketIndex = tickets.FindIndex(candidate => ReferenceEquals(candidate, ticket));
        if (ticketIndex < 0) return false;
        tickets.RemoveAt(ticketIndex);
        return true;
    }

    /// <summary>A renderer that shows another sprite by now belongs to another piece.</summary>
    public bool Contains(SpriteRenderer renderer)
    {
        foreach (var ticket in tickets)
        {
            if (ticket.Renderer == renderer && ticket.Sprite == renderer.Sprite) return true;
        }
        return false;
    }

    public int Count(FieldBoard? field, bool thisBoardOnly) => thisBoardOnly ? tickets.Count(ticket => ticket.Field == field) : tickets.Count;
}
