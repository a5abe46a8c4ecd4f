using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>What the forge needs around it: the levels with their design, and a world to read them in.</summary>
internal static class ForgeTestWorld
{
    public static readonly LevelFiles LevelFiles = new($"{FindProjectFolder(AppContext.BaseDirectory)}/content/levels");

    public static void RunInWorld(Action work)
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        world.Do(work);
    }

    private static string FindProjectFolder(string folder) =>
        File.Exists(Path.Combine(folder, "Tarnvik.slnx")) ? folder : FindProjectFolder(Path.GetDirectoryName(folder)!);
}
