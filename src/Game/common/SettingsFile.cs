using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Common;

/// <summary>A file of "content/settings", read once in each world. What it doesn't say keeps its default.</summary>
public sealed class SettingsFile<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(string file) where T : class, new()
{
    private readonly WorldLocal<T> cached = new(() => Read(file));

    public T Value => cached.Value;

    /// <summary>A copy of one's own, read now.</summary>
    public static T Read(string file) => Settings.Read<T>(World.Current.Assets.Text("Settings/" + file), "Settings/" + file);
}
