using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>What the forge needs around it: the levels with their design, and a world to read them in.</summary>
internal static class LevelForgeTestWorld
{
    public static readonly LevelFiles LevelFiles = new($"{FindProjectFolder(AppContext.BaseDirectory)}/content/levels");

    public static void RunInWorld(Action test)
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetMode.NoImages) });
        world.RunInWorld(test);
    }

    private static string FindProjectFolder(string folder) =>
        File.Exists(Path.Combine(folder, "Tarnvik.slnx")) ? folder : FindProjectFolder(Path.GetDirectoryName(folder)!);
}
