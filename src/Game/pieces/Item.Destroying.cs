namespace Tarnvik.Pieces;

public partial class Item
{
    /// <summary>The only door through which pieces die. Covers, cages and protections may take the hit instead.</summary>
    /// <param name="showScore">Show the floating score.</param>
    /// <param name="particles">Play the piece's own burst.</param>
    /// <param name="explodedItem">The special piece whose effect this is.</param>
    /// <param name="explEffect">Show the replacement effect.</param>
    /// <param name="hit">The event, when the caller has one.</param>
    public void DestroyItem(
        bool showScore = false, bool particles = true, Item? explodedItem = null, bool explEffect = false, MechanicHit hit = default) =>
        throw new NotImplementedException();

    /// <summary>Takes a begun destruction back.</summary>
    public void StopDestroy() => throw new NotImplementedException();

    /// <summary>Fades away instead of exploding.</summary>
    public void SmoothDestroy() => throw new NotImplementedException();
    public void PlayDestroyAnimation(string name) => throw new NotImplementedException();
}
