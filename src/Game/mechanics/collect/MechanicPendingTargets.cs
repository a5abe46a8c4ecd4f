using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Stores which marshmallows are flying to the icon of a goal. A marshmallow counts towards the goal only when it arrives.</summary>
public sealed class MechanicPendingTargets
{
    public sealed record Ticket(SpriteRenderer Renderer, Sprite? Sprite, FieldBoard? Field);

    private readonly List<Ticket> tickets = [];

    /// <summary>Records that a marshmallow has started its flight to a goal. Returns null if the marshmallow is already flying.</summary>
    public Ticket? Reserve(SpriteRenderer? renderer, FieldBoard? field)
    {
        if (renderer == null || Contains(renderer)) return null;
        var ticket = new Ticket(renderer, renderer.Sprite, field);
        tickets.Add(ticket);
        return ticket;
    }

    /// <summary>Records that a marshmallow's flight to a goal has ended. Returns false if this was already recorded.</summary>
    public bool Release(Ticket ticket)
    {
        var ticketIndex = tickets.FindIndex(candidate => ReferenceEquals(candidate, ticket));
        if (ticketIndex < 0) return false;
        tickets.RemoveAt(ticketIndex);
        return true;
    }

    /// <summary>
    /// Returns whether this renderer shows a marshmallow that is flying to a goal. The renderer may show something else by now, so its sprite is compared too.
    /// </summary>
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
