using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Flights to the icons of goals, and their sparkles.</summary>
public sealed partial class MechanicBoard
{
    private readonly List<MechanicCollectible> collectibles = [];
    private MechanicCollectionFx? collectionFx;

    /// <summary>Sparkles and pulses of collecting.</summary>
    public MechanicCollectionFx CollectionFx => collectionFx ??= new MechanicCollectionFx(Object);

    /// <summary>Sends a picture to the icon of its goal.</summary>
    /// <param name="commit">Run when it lands.</param>
    /// <param name="cancelled">Run instead when it never does.</param>
    public MechanicCollectible FlySprite(
        Sprite sprite, Vector2 place, Vector2 scale, TargetCounter? goal, int column, Action commit, Action? cancelled = null)
    {
        var flight = MechanicCollectible.Create(field, sprite, place, scale, goal, column, commit, cancelled);
        collectibles.Add(flight);
        return flight;
    }

    private void TickFlights(float now)
    {
        for (var i = collectibles.Count - 1; i >= 0; i--)
        {
            if (collectibles[i].Exists()) collectibles[i].Tick(now);
            else collectibles.RemoveAt(i);
        }
    }

    /// <summary>The list itself stays: a flight that lands may have ended the level while <see cref="TickFlights"/> goes through it.</summary>
    private void ClearFlights()
    {
        foreach (var flight in collectibles.ToArray()) flight.Live()?.Cancel();
        collectionFx?.Clear();
    }
}
