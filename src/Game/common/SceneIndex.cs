namespace Tarnvik.Common;

/// <summary>The scenes, by the numbers under which they are loaded.</summary>
public static class SceneIndex
{
    public const int Loading = 0, Main = 1, Level = 2, Football = 3, Demonstration = 4;
}
