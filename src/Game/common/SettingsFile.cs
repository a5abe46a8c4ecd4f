using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Common;

/// <summary>
/// Settings from a file in "content/settings". Each <see cref="World"/> (a running game) reads the file once. Missing values keep their defaults.
/// </summary>
public sealed class SettingsFile<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(string fileName) where T : class, new()
{
    private readonly PerWorldValue<T> cachedSettings = new(() => Read(fileName));

    public T Value => cachedSettings.Value;

    /// <summary>Reads the file without caching the result.</summary>
    public static T Read(string fileName) => Settings.Read<T>(World.Current.Assets.FindText("Settings/" + fileName), "Settings/" + fileName);
}
