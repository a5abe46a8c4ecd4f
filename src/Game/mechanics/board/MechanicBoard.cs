namespace Tarnvik.Mechanics;

/// <summary>Drives what stands on one board besides its pieces, and the flights of what is collected there.</summary>
public partial class MechanicBoard : Component, ILateUpdate
{
    private readonly List<MechanicCollectible> collectibles = [];
    private MechanicCollectionFx? collectionFx;

    public FieldBoard field { get; private set; } = null!;

    /// <summary>Sparkles and pulses of collecting.</summary>
    public MechanicCollectionFx CollectionFx => collectionFx ??= new MechanicCollectionFx(Object);

    public static MechanicBoard Ensure(FieldBoard board)
    {
        var mechanics = board.Object.GetOrAdd<MechanicBoard>();
        mechanics.field = board;
        return mechanics;
    }

    /// <summary>Places the objects of the level's file, before the pieces.</summary>
    public static void Build(FieldBoard board)
    {
    }

    /// <summary>A cell has lost its piece: what waits above it may come down.</summary>
    public static void CellVacated(Square cell)
    {
    }

    /// <summary>Sends a picture to the icon of its goal.</summary>
    public MechanicCollectible FlySprite(Sprite sprite, Vector2 place, Vector2 scale, TargetCounter? goal, int column, Action commit)
    {
        var flight = MechanicCollectible.Create(field, sprite, place, scale, goal, column, commit);
        collectibles.Add(flight);
        return flight;
    }

    public void LateUpdate()
    {
        var now = (float)World.Current.Clock.Time;
        collectionFx?.Tick(now);
        for (var i = collectibles.Count - 1; i >= 0; i--)
        {
            if (collectibles[i].Exists()) collectibles[i].Tick(now);
            else collectibles.RemoveAt(i);
        }
    }

    protected override void OnDisabled()
    {
        foreach (var flight in collectibles.ToArray()) flight.Live()?.Cancel();
        collectibles.Clear();
        collectionFx?.Clear();
    }
}
