namespace Tarnvik.Pieces;

/// <summary>Keeps an image or text in front of the image that it belongs to, such as the number on a time bomb, and hides both together.</summary>
public sealed class BindSortingOrder(Renderer sourceRenderer, Renderer followingRenderer, int sortingOrderOffset) : Component, ILateUpdate
{
    public void LateUpdate()
    {
        followingRenderer.Layer = sourceRenderer.Layer;
        followingRenderer.Enabled = sourceRenderer.Enabled;
        followingRenderer.OrderInLayer = sourceRenderer.OrderInLayer + sortingOrderOffset;
    }
}
