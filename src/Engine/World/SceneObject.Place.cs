using System.Numerics;

namespace Tarnvik.Engine;

public partial class SceneObject
{
    private Vector2 position;
    private Vector2 scale = Vector2.One;
    private float rotation;
    private Matrix3x2 worldMatrix = Matrix3x2.Identity;
    private bool isWorldMatrixValid;

    /// <summary>Relative to the parent. The y axis points up.</summary>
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

    /// <summary>Converts the object's local coordinates to world coordinates.</summary>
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

    /// <summary>The final position relative to the parent. Interface elements add the position that their layout gives them.</summary>
    private protected virtual Vector2 PositionInParent => position;

    /// <summary>False for an interface element that isn't on a canvas yet and so has no world position to keep.</summary>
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

    /// <summary>Converts a world position to local coordinates. Returns (0, 0) if the object's scale is 0.</summary>
    public Vector2 ToLocal(Vector2 world) => Matrix3x2.Invert(WorldMatrix, out var inverse) ? Vector2.Transform(world, inverse) : Vector2.Zero;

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
