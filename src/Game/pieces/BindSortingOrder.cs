namespace Tarnvik.Pieces;

/// <summary>Keeps an image or text directly in front of another image, for example the number on a time bomb. Both are shown and hidden together.</summary>
public sealed class BindSortingOrder(Renderer sourceRenderer, Renderer followingRenderer, int sortingOrderOffset) : Component, ILateUpdate
{
    public void LateUpdate()
    {
        followingRenderer.Layer = sourceRenderer.Layer;
        followingRenderer.Enabled = sourceRenderer.Enabled;
        followingRenderer.OrderInLayer = sourceRenderer.OrderInLayer + sortingOrderOffset;
    }
}
