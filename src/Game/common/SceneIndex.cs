/*
 * Numbers five scenes 0 to 4, as constants without shared state.
 */
namespace Tarnvik.Common;

public static class SceneIndex
{
    public const int Loading = 0, Main = 1, Level = 2, Football = 3, Demonstration = 4;
}
