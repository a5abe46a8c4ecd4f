using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Engine;

/// <summary>Base class of everything in a world that can be destroyed: scene objects and components.</summary>
public abstract class Entity
{
    /// <summary>Unique in its world. Larger than any colour number, because pieces without a colour use their id as one.</summary>
    public int Id { get; } = World.Current.CreateEntityId();

    public bool IsDestroyed { get; private protected set; }
}

/// <summary>
/// Null checks for references to entities that may have been destroyed in the meantime:
/// <c>if (piece.Exists())</c>, or <c>piece.Live()?.Name</c> to access a member.
/// </summary>
public static class EntityExtensions
{
    public static bool Exists([NotNullWhen(true)] this Entity? entity) => entity is { IsDestroyed: false };

    public static T? NullIfDestroyed<T>(this T? entity) where T : Entity => entity is { IsDestroyed: false } ? entity : null;
}
