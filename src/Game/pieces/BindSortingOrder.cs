namespace Tarnvik.Pieces;

/// <summary>Keeps a picture just in front of another one, and hides it with that one.</summary>
public sealed class BindSortingOrder(Renderer sourceObject, Renderer destObject, int offset) : Component, ILateUpdate
{
    public void LateUpdate()
    {
        destObject.Layer = sourceObject.Layer;
        destObject.Enabled = sourceObject.Enabled;
        destObject.Order = sourceObject.Order + offset;
    }
}
