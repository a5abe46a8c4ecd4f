using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Lifts the pictures of a power-up above the objects of a board.</summary>
public static class MechanicPowerUpVisuals
{
    private const int SortingOffset = 128;
    private const int MaxSortingRange = 48;

    /// <summary>Its parts stay in their order. Without objects on the board nothing changes.</summary>
    public static void Raise(SceneObject? effect, FieldBoard? board)
    {
        if (!effect.Exists() || board is not { fieldData.mechanics.Count: > 0 }) return;
        if (Array.Find(board.squaresArray, static cell => !cell.IsNone() && cell.mainRenderer != null)?.mainRenderer is not { } ground) return;
        var parts = effect.GetAllInChildren<Renderer>();
        if (parts.Count == 0) return;
        var lowest = parts.Min(static part => part.Order);
        foreach (var part in parts)
        {
            part.Layer = Math.Max(part.Layer, ground.Layer);
            part.Order = ground.Order + SortingOffset + Math.Clamp(part.Order - lowest, 0, MaxSortingRange);
        }
    }
}
