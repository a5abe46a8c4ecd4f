using System.Numerics;

namespace Tarnvik.Engine;

public partial class SceneObject
{
    private Vector2 position;
    private Vector2 scale = Vector2.One;
    private float rotation;
    private Matrix3x2 worldMatrix = Matrix3x2.Identity;
    private bool isWorldMatrixValid;

    /// <summary>Relative to the parent or, for an <see cref="Element"/>, to the position from its layout. The y axis points up.</summary>
    public Vector2 Position
    {
        get => position;
        set
        {
            if (position == value) return;
            position = value;
            InvalidateWorldMatrix();
        }
    }

    /// <summary>In degrees, counter-clockwise.</summary>
    public float Rotation
    {
        get => rotation;
        set
        {
            if (rotation == value) return;
            rotation = value;
            InvalidateWorldMatrix();
        }
    }

    public Vector2 Scale
    {
        get => scale;
        set
        {
            if (scale == value) return;
            scale = value;
            InvalidateWorldMatrix();
        }
    }

    public Matrix3x2 WorldMatrix
    {
        get
        {
            if (isWorldMatrixValid) return worldMatrix;
            worldMatrix = ComputeWorldMatrix();
            isWorldMatrixValid = true;
            return worldMatrix;
        }
    }

    /// <summary>The position relative to the parent. <see cref="Element"/> overrides this property to add the position from its layout.</summary>
    private protected virtual Vector2 PositionInParent => position;

    /// <summary>False for interface elements that aren't on a canvas yet.</summary>
    private protected virtual bool HasWorldPosition => true;

    private protected virtual Matrix3x2 ComputeWorldMatrix()
    {
        var matrix = Matrix3x2.CreateScale(scale);
        if (rotation != 0) matrix *= Matrix3x2.CreateRotation(rotation * (MathF.PI / 180));
        matrix.Translation = PositionInParent;
        return Parent == null ? matrix : matrix * Parent.WorldMatrix;
    }

    public virtual Vector2 WorldPosition
    {
        get => WorldMatrix.Translation;
        set => Position = Parent == null ? value : Parent.WorldToLocal(value);
    }

    public float WorldRotation => rotation + (Parent?.WorldRotation ?? 0);
    public Vector2 WorldScale => scale * (Parent?.WorldScale ?? Vector2.One);

    public Vector2 LocalToWorld(Vector2 localPosition) => Vector2.Transform(localPosition, WorldMatrix);

    /// <summary>Converts a world position to local coordinates. Returns (0, 0) if the scale of the object or of a parent is 0.</summary>
    public Vector2 WorldToLocal(Vector2 worldPosition) =>
        Matrix3x2.Invert(WorldMatrix, out var inverse) ? Vector2.Transform(worldPosition, inverse) : Vector2.Zero;

    private void SetWorldTransform(Vector2 worldPosition, float worldRotation, Vector2 worldScale)
    {
        WorldPosition = worldPosition;
        Rotation = worldRotation - Parent!.WorldRotation;
        var parentScale = Parent.WorldScale;
        Scale = new Vector2(parentScale.X == 0 ? worldScale.X : worldScale.X / parentScale.X, parentScale.Y == 0 ? worldScale.Y : worldScale.Y / parentScale.Y);
    }

    private protected void InvalidateWorldMatrix()
    {
        if (!isWorldMatrixValid) return;
        isWorldMatrixValid = false;
        foreach (var child in children) child.InvalidateWorldMatrix();
    }
}
