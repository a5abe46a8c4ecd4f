using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>What the forge needs around it: the levels with their design, and a world to read them in.</summary>
internal static class Workshop
{
    public static readonly Shelf Shelf = new($"{Project(AppContext.BaseDirectory)}/content/levels");

    public static void Do(Action work)
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        world.Do(work);
    }

    private static string Project(string folder) =>
        File.Exists(Path.Combine(folder, "Tarnvik.slnx")) ? folder : Project(Path.GetDirectoryName(folder)!);
}
