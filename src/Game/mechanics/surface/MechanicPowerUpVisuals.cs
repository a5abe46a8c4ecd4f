using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Draws the effects of special pieces in front of the objects on a board, such as vases.</summary>
public static class MechanicPowerUpVisuals
{
    private const int SortingOffset = 128;
    private const int MaxSortingOrderRange = 48;

    /// <summary>Moves all parts of an effect in front of the board's objects and keeps their order. Does nothing if the board has no objects.</summary>
    public static void Raise(SceneObject? effect, FieldBoard? board)
    {
        if (!effect.Exists() || board is not { fieldData.mechanics.Count: > 0 }) return;
        if (Array.Find(board.squaresArray, static cell => !cell.IsNone() && cell.mainRenderer != null)?.mainRenderer is not { } boardRenderer) return;
        var renderers = effect.GetAllComponents<Renderer>();
        if (renderers.Count == 0) return;
        var lowestOrder = renderers.Min(static renderer => renderer.OrderInLayer);
        foreach (var renderer in renderers)
        {
            renderer.Layer = Math.Max(renderer.Layer, boardRenderer.Layer);
            renderer.OrderInLayer = boardRenderer.OrderInLayer + SortingOffset + Math.Clamp(renderer.OrderInLayer - lowestOrder, 0, MaxSortingOrderRange);
        }
    }
}
