/*
 * Guards the rule that the move limit has few writers, by reading the IL of the game's own
 * assembly and comparing the methods that call the setter with a sorted list.
 */
using System.Reflection;

namespace Tarnvik.Game.Tests.Level;

public class MoveLimitTests
{
    private const BindingFlags DeclaredMemberFlags =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    /// <summary>The move limit may change during a level only through LevelManager, which also records each used or added move for the statistics.</summary>
    [Fact]
    public void Only_level_loading_and_LevelManager_write_the_move_limit()
    {
        var setterToken = BitConverter.GetBytes(typeof(LevelData).GetProperty(nameof(LevelData.limit))!.SetMethod!.MetadataToken);
        // DeclaredOnly keeps inherited methods from being listed again under each subclass.
        // Constructors are added because GetMethods leaves them out. Methods without a body yield
        // null, and null >= 0 is false, so they drop out.
        var writingMethods = typeof(LevelData).Assembly.GetTypes()
            .SelectMany(static type => type.GetMethods(DeclaredMemberFlags).Concat<MethodBase>(type.GetConstructors(DeclaredMemberFlags)))
            .Where(method => method.GetMethodBody()?.GetILAsByteArray().AsSpan().IndexOf(setterToken) >= 0)
            .Select(static method => $"{method.DeclaringType!.Name}.{method.Name}")
            .Order(StringComparer.Ordinal);
        Assert.Equal(
            ["LevelFileReader.ReadLevelSettings", "LevelManager.AddMovesOrSeconds", "LevelManager.SetMovesOrSecondsLeft", "LevelManager.UseMoveOrSecond",
                "LoadingManager.LoadForPlay"],
            writingMethods);
    }
}
