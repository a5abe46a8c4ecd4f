/*
 * Gives level tests the level folder of the project and a world without images to run in, the test
 * body being handed over as an action.
 */
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>Helps to test the forge, the tool that creates and grades levels.</summary>
internal static class LevelToolTestHelper
{
    public static readonly LevelFiles LevelFiles = new($"{FindProjectFolder(AppContext.BaseDirectory)}/content/levels");

    public static void RunInWorld(Action test)
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        world.RunAsCurrentWorld(test);
    }

    /// <summary>
    /// Climbs one folder per call until it meets the one that holds Tarnvik.slnx, so the tests must
    /// run from somewhere below it.
    /// </summary>
    private static string FindProjectFolder(string folder) =>
        File.Exists(Path.Combine(folder, "Tarnvik.slnx")) ? folder : FindProjectFolder(Path.GetDirectoryName(folder)!);
}
