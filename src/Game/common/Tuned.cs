namespace Tarnvik.Common;

/// <summary>A file of "content/settings", read once in each world. What it doesn't say keeps its default.</summary>
public sealed class Tuned<T>(string file) where T : class, new()
{
    private readonly WorldLocal<T> read = new(() => Settings.Read<T>(World.Current.Assets.Text("Settings/" + file), "Settings/" + file));

    public T Value => read.Value;
}
