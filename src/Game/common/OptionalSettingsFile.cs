using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Common;

/// <summary>Settings from a file that may be missing. The file is read once, on first use.</summary>
public sealed class OptionalSettingsFile<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(string path) where T : class, new()
{
    private T? value;
    private bool loaded;

    public T? Value
    {
        get
        {
            if (!loaded) Value = Read(path);
            return value;
        }
        set
        {
            this.value = value;
            loaded = true;
        }
    }

    /// <summary>Reads the file without caching the result. Returns null if the file is missing.</summary>
    public static T? Read(string path) => World.Current.Assets.FindText(path) is { } text ? Settings.Read<T>(text, path) : null;
}
