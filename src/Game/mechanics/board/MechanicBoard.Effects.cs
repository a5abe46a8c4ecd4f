using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>This part of the class animates collected items, which fly from the board to the icons of their goals.</summary>
public sealed partial class MechanicBoard
{
    private readonly List<MechanicCollectible> collectibles = [];
    private MechanicCollectionFx? collectionFx;

    public MechanicCollectionFx CollectionFx => collectionFx ??= new MechanicCollectionFx(Object);

    /// <summary>Animates a sprite that flies from the board to the icon of its goal.</summary>
    /// <param name="onCancelled">Called instead of <paramref name="onArrived"/> if the flight is cancelled.</param>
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

    private void CancelGoalFlights()
    {
        // Don't remove the cancelled flights from the list here: an arriving item can end the level while UpdateGoalFlights is still iterating over the list.
        foreach (var flight in collectibles.ToArray()) flight.NullIfDestroyed()?.Cancel();
        collectionFx?.Clear();
    }
}
