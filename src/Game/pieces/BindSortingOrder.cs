namespace Tarnvik.Pieces;

/// <summary>Keeps a picture just in front of another one, and hides it with that one.</summary>
public sealed class BindSortingOrder(Renderer sourceRenderer, Renderer followingRenderer, int sortingOrderOffset) : Component, ILateUpdate
{
    public void LateUpdate()
    {
        followingRenderer.Layer = sourceRenderer.Layer;
        followingRenderer.Enabled = sourceRenderer.Enabled;
        followingRenderer.OrderInLayer = sourceRenderer.OrderInLayer + sortingOrderOffset;
    }
}
