using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Engine;

/// <summary>What lives in a world and can be destroyed: scene objects and components.</summary>
public abstract class Entity
{
    /// <summary>Unique in its world and fixed for life. Starts far above the small numbers that games use as colours.</summary>
    public int Id { get; } = World.Current.NextId();

    public bool IsDestroyed { get; private protected set; }
}

/// <summary>
/// The one idiom for references that may have been destroyed meanwhile:
/// <c>if (piece.Exists())</c> to ask, <c>piece.Live()?.Name</c> to go on.
/// </summary>
public static class Existence
{
    public static bool Exists([NotNullWhen(true)] this Entity? entity) => entity is { IsDestroyed: false };

    public static T? Live<T>(this T? entity) where T : Entity => entity is { IsDestroyed: false } ? entity : null;
}
