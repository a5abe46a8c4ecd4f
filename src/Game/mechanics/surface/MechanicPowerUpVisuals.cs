using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Lifts the pictures of a power-up above the objects of a board.</summary>
public static class MechanicPowerUpVisuals
{
    private const int SortingOffset = 128;
    private const int MaxSortingOrderRange = 48;

    /// <summary>Its parts stay in their order. Without objects on the board nothing changes.</summary>
    public static void Raise(SceneObject? effect, FieldBoard? board)
    {
        if (!effect.Exists() || board is not { fieldData.mechanics.Count: > 0 }) return;
        if (Array.Find(board.squaresArray, static cell => !cell.IsNone() && cell.mainRenderer != null)?.mainRenderer is not { } boardRenderer) return;
        var renderers = effect.GetAllInChildren<Renderer>();
        if (renderers.Count == 0) return;
        var lowestOrder = renderers.Min(static renderer => renderer.OrderInLayer);
        foreach (var renderer in renderers)
        {
            renderer.Layer = Math.Max(renderer.Layer, boardRenderer.Layer);
            renderer.OrderInLayer = boardRenderer.OrderInLayer + SortingOffset + Math.Clamp(renderer.OrderInLayer - lowestOrder, 0, MaxSortingOrderRange);
        }
    }
}
