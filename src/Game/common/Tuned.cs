using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Common;

/// <summary>A file of "content/settings", read once in each world. What it doesn't say keeps its default.</summary>
public sealed class Tuned<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(string file) where T : class, new()
{
    private readonly WorldLocal<T> read = new(() => Read(file));

    public T Value => read.Value;

    /// <summary>A copy of one's own, read now.</summary>
    public static T Read(string file) => Settings.Read<T>(World.Current.Assets.Text("Settings/" + file), "Settings/" + file);
}
