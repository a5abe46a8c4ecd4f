namespace Tarnvik.Football;

/// <summary>
/// Lists of football card IDs. Chests choose their cards from these lists. Don't change the order of the IDs, because other code reads some lists by index.
/// </summary>
public static class CardPools
{
    public static readonly int[] avatorha_arr = [12, 23, 24, 33, 34, 43, 44, 45, 54, 55, 56];
    public static readonly int[] shoaarha_arr = [11, 22, 32, 41, 53];
    public static readonly int[] shodiha_arr = [3, 4, 5, 6, 7, 8, 15, 28, 38, 46, 47];
    public static readonly int[] bazikonha2_arr = [1, 13, 25, 35, 57, 58, 59];
    public static readonly int[] balls_arr = [2, 19, 20];
    public static readonly int[] defaeiha_arr = [18, 40, 42, 21, 30, 36, 37, 39, 48, 50];
    public static readonly int[] hamleiha_arr =
        [2, 3, 4, 5, 6, 7, 8, 9, 10, 14, 15, 16, 17, 19, 20, 26, 27, 28, 29, 31, 38, 46, 47, 49, 51, 52];
    public static readonly int[] omoomiha_arr = [1, 11, 12, 13, 22, 23, 24, 25, 32, 33, 34, 35, 41, 43, 44, 45, 53, 54, 55, 56];

    /// <summary>The card IDs, grouped into five arenas. Each arena has its own kind of chest.</summary>
    private static readonly (int[] Common, int[] Rare, int[] Legendary)[] cardIdsByArena =
    [
        ([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12], [], []),
        ([22, 23], [13, 14, 15, 16, 17, 18, 19, 20, 24], [21]),
        ([], [25, 26, 28, 29, 32, 33, 34], [27, 30, 31]),
        ([], [40, 42, 43, 44, 45], [35, 36, 37, 38, 39, 41]),
        ([], [], [46, 47, 49, 50, 51, 52, 53, 54, 55, 56]),
    ];

    public static readonly int[] adiha_arr = [.. cardIdsByArena.SelectMany(static arena => arena.Common)];
    public static readonly int[] kamyabha_arr = [.. cardIdsByArena.SelectMany(static arena => arena.Rare)];
    public static readonly int[] afsaneiha_arr = [.. cardIdsByArena.SelectMany(static arena => arena.Legendary)];

    public static int[] GetArenaCardIds(
        int arenaNumber) => [.. cardIdsByArena[arenaNumber - 1].Common, .. cardIdsByArena[arenaNumber - 1].Rare, .. cardIdsByArena[arenaNumber - 1].Legendary];
}
