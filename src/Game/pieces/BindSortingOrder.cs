namespace Tarnvik.Pieces;

/// <summary>Draws an image or text directly in front of another image, such as the number on a time bomb, and hides both together.</summary>
public sealed class BindSortingOrder(Renderer sourceRenderer, Renderer followingRenderer, int sortingOrderOffset) : Component, ILateUpdate
{
    public void LateUpdate()
    {
        followingRenderer.Layer = sourceRenderer.Layer;
        followingRenderer.Enabled = sourceRenderer.Enabled;
        followingRenderer.OrderInLayer = sourceRenderer.OrderInLayer + sortingOrderOffset;
    }
}
