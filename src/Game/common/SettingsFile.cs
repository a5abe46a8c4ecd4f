using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Common;

/// <summary>Settings from a file in "content/settings", read once per <see cref="World"/>. Missing values keep their defaults.</summary>
public sealed class SettingsFile<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(string file) where T : class, new()
{
    private readonly WorldLocal<T> cached = new(() => Read(file));

    public T Value => cached.Value;

    /// <summary>Reads the file without caching the result.</summary>
    public static T Read(string file) => Settings.Read<T>(World.Current.Assets.Text("Settings/" + file), "Settings/" + file);
}
