/*
 * Searches the compiled methods of the game's assembly for calls to the setter of the level limit
 * and compares their names with a fixed list, so a new writer fails the test.
 */
using System.Reflection;

namespace Tarnvik.Game.Tests.Level;

public class LimitTests
{
    private const BindingFlags OwnMembers =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    /// <summary>Whoever wrote it elsewhere during play would bypass the record of the attempt.</summary>
    [Fact]
    public void Only_loaders_of_levels_and_the_manager_write_the_limit()
    {
        // A call in IL names its target by this four-byte token. It is valid only within its own
        // assembly, which is the one searched.
        var setter = BitConverter.GetBytes(typeof(LevelData).GetProperty(nameof(LevelData.limit))!.SetMethod!.MetadataToken);
        var writers = typeof(LevelData).Assembly.GetTypes()
            .SelectMany(static type => type.GetMethods(OwnMembers).Concat<MethodBase>(type.GetConstructors(OwnMembers)))
            .Where(method => method.GetMethodBody()?.GetILAsByteArray().AsSpan().IndexOf(setter) >= 0)
            .Select(static method => $"{method.DeclaringType!.Name}.{method.Name}")
            .Order(StringComparer.Ordinal);
        Assert.Equal(
            ["LevelManager.AddMovesOrSeconds", "LevelManager.SetMovesOrSecondsLeft", "LevelManager.UseMoveOrSecond", "LevelReader.ReadLevelLine", "LoadingManager.LoadForPlay"],
            writers);
    }
}
