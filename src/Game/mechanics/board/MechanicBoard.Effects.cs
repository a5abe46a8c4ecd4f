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
    /// <param name="onArrived">Run when it lands.</param>
    /// <param name="onCancelled">Run instead when it never does.</param>
    public MechanicCollectible FlySprite(
        Sprite sprite, Vector2 position, Vector2 scale, TargetCounter? goal, int column, Action onArrived, Action? onCancelled = null)
    {
        var flight = MechanicCollectible.Create(field, sprite, position, scale, goal, column, onArrived, onCancelled);
        collectibles.Add(flight);
        return flight;
    }

    private void UpdateGoalFlights(float now)
    {
        for (var i = collectibles.Count - 1; i >= 0; i--)
        {
            if (collectibles[i].Exists()) collectibles[i].Tick(now);
            else collectibles.RemoveAt(i);
        }
    }

    /// <summary>The list itself stays: a flight that lands may have ended the level while <see cref="UpdateGoalFlights"/> goes through it.</summary>
    private void CancelGoalFlights()
    {
        foreach (var flight in collectibles.ToArray()) flight.NullIfDestroyed()?.Cancel();
        collectionFx?.Clear();
    }
}
