using System.Diagnostics.CodeAnalysis;

namespace Tarnvik.Common;

/// <summary>Settings that are read on first use and kept, also when there are none.</summary>
public sealed class Loaded<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)] T>(string path) where T : class, new()
{
    private T? value;
    private bool loaded;

    public T? Value
    {
        get
        {
            if (!loaded) Value = World.Current.Assets.Text(path) is { } text ? Settings.Read<T>(text, path) : null;
            return value;
        }
        set
        {
            this.value = value;
            loaded = true;
        }
    }
}
