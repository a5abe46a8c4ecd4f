namespace Tarnvik.Pieces;

/// <summary>Keeps a picture just in front of another one.</summary>
public sealed class BindSortingOrder(Renderer sourceObject, Renderer destObject, int offset) : Component, ILateUpdate
{
    public void LateUpdate()
    {
        destObject.Layer = sourceObject.Layer;
        destObject.Order = sourceObject.Order + offset;
    }
}
