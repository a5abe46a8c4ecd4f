using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Engine;

/// <summary>The base class of scene objects and components, which can be destroyed.</summary>
public abstract class Entity
{
    /// <summary>Unique within its <see cref="World"/>.</summary>
    public int Id { get; } = World.Current.CreateEntityId();

    public bool IsDestroyed { get; private protected set; }
}

/// <summary>
/// Null checks for references to entities that may have been destroyed in the meantime: <c>if (piece.Exists())</c>, or <c>piece.NullIfDestroyed()?.Name</c> to
/// access a member.
/// </summary>
public static class EntityExtensions
{
    public static bool Exists([NotNullWhen(true)] this Entity? entity) => entity is { IsDestroyed: false };

    public static T? NullIfDestroyed<T>(this T? entity) where T : Entity => entity is { IsDestroyed: false } ? entity : null;
}
