namespace Tarnvik.Mechanics;

/// <summary>A bird that comes down with the pieces and flies to its goal from an exit.</summary>
public sealed class MechanicBird : AnimateItems
{
    /// <summary>Still counts: neither on its way nor gone.</summary>
    public bool IsRequired => false;

    /// <summary>Puts a bird into the placement's cell.</summary>
    public static MechanicBird Spawn(MechanicBoard driver, FieldBoard board, int fieldIndex, MechanicPlacement placement) => throw new NotImplementedException();

    /// <summary>Takes off when it stands on an exit; true when it did.</summary>
    public bool TryCollect() => throw new NotImplementedException();

    public void Tick(float now, bool idleAllowed) => throw new NotImplementedException();

    /// <summary>Cancels a flight, if there is one.</summary>
    public void CancelPendingFlight() => throw new NotImplementedException();
}

/// <summary>The piece that carries a bird: it falls with the others, and nothing destroys it.</summary>
public sealed class MechanicBirdItem : Item;
