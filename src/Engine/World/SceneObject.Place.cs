using System.Numerics;

namespace Tarnvik.Engine;

public partial class SceneObject
{
    private Vector2 position;
    private Vector2 scale = Vector2.One;
    private float rotation;
    private Matrix3x2 worldMatrix = Matrix3x2.Identity;
    private bool isWorldMatrixValid;

    /// <summary>Place relative to the parent, y up.</summary>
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

    /// <summary>Degrees, counter-clockwise.</summary>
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

    /// <summary>From the object's own coordinates to those of the world.</summary>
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

    /// <summary>Where the object's origin lies in its parent.</summary>
    private protected virtual Vector2 PositionInParent => position;

    /// <summary>False for what has no place of its own yet that could be kept.</summary>
    private protected virtual bool HasPosition => true;

    private protected virtual Matrix3x2 ComputeWorldMatrix()
    {
        var found = Matrix3x2.CreateScale(scale);
        if (rotation != 0) found *= Matrix3x2.CreateRotation(rotation * (MathF.PI / 180));
        found.Translation = PositionInParent;
        return Parent == null ? found : found * Parent.WorldMatrix;
    }

    public virtual Vector2 WorldPosition
    {
        get => WorldMatrix.Translation;
        set => Position = Parent == null ? value : Parent.ToLocal(value);
    }

    public float WorldRotation => rotation + (Parent?.WorldRotation ?? 0);
    public Vector2 WorldScale => scale * (Parent?.WorldScale ?? Vector2.One);

    public Vector2 ToWorldPoint(Vector2 local) => Vector2.Transform(local, WorldMatrix);

    /// <summary>A world point in the object's own coordinates; the origin when the object is scaled to nothing.</summary>
    public Vector2 ToLocal(Vector2 world) => Matrix3x2.Invert(WorldMatrix, out var inverse) ? Vector2.Transform(world, inverse) : Vector2.Zero;

    /// <summary>Whatever its parent is.</summary>
    private void SetWorldTransform(Vector2 place, float turn, Vector2 size)
    {
        WorldPosition = place;
        Rotation = turn - Parent!.WorldRotation;
        var outer = Parent.WorldScale;
        Scale = new Vector2(outer.X == 0 ? size.X : size.X / outer.X, outer.Y == 0 ? size.Y : size.Y / outer.Y);
    }

    private protected void InvalidateWorldMatrix()
    {
        if (!isWorldMatrixValid) return;
        isWorldMatrixValid = false;
        foreach (var child in children) child.InvalidateWorldMatrix();
    }
}
