using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>A level with a board of 9 × 9 cells that has no matches and no special pieces. Tests put special pieces on it.</summary>
internal sealed class SpecialPieceTestBoard : IDisposable
{
    /// <summary>
    /// A level in which neighbouring pieces always have different colours, so that ordinary matches don't disturb the tests of special pieces.
    /// </summary>
    internal static readonly string LevelFileText = $"""
        moves 30
        colours 6
        stars 100000 200000 300000
        goal Hearts 999

        board
        cells      pieces
        {string.Join("\n", Enumerable.Range(0, 9).Select(row =>
            ".........  " + string.Concat(Enumerable.Range(0, 9).Select(col => GetInitialColor(col, row)))))}
        """;

    private static int GetInitialColor(int col, int row) => col % 2 * 3 + row % 3;

    private readonly TestLevel level;

    private SpecialPieceTestBoard(Assets? assets, string[] goals) =>
        level = new TestLevel(goals.Length == 0
            ? LevelFileText
            : LevelFileText.Replace("goal Hearts 999", "goal " + string.Join("\ngoal ", goals)), assets: assets);

    public World World => level.World;
    public LevelManager Manager => level.Manager;
    public FieldBoard Field => Manager.field!;

    /// <param name="usesReleasedRules">True for the rules of the released game. False for simpler rules that only tests use.</param>
    /// <param name="goals">The goals of the level, such as "Bears 2". By default, the goal can't be reached, so the level doesn't end.</param>
    public static SpecialPieceTestBoard Open(bool usesReleasedRules = true, Assets? assets = null, params string[] goals)
    {
        var game = new SpecialPieceTestBoard(assets, goals);
        game.RunInWorld(() => PowerUpTrial.Settings = new PowerUpTrialSettings { enablePowerChanges = usesReleasedRules });
        game.level.Start();
        return game;
    }

    public void RunInWorld(Action action) => level.RunInWorld(action);
    public T RunInWorld<T>(Func<T> action) => level.RunInWorld(action);
    public void Swap(int col, int row, System.Numerics.Vector2 direction) => level.Swap(col, row, direction);
    public void Dispose() => level.Dispose();

    public Item SetPiece(int col, int row, ItemsTypes pieceType, int color) => RunInWorld(() =>
    {
        var cell = Field.GetSquare(col, row)!;
        if (pieceType != ItemsTypes.NONE) cell.Item!.SetType(pieceType);
        cell.Item!.color = color;
        return cell.Item;
    });

    /// <summary>Adds a possible move in the lower left corner. If no move were possible, the game would soon shuffle the board.</summary>
    public SpecialPieceTestBoard AddPossibleMove()
    {
        foreach (var (col, row) in (ReadOnlySpan<(int, int)>)[(0, 8), (1, 8), (2, 7)]) SetPiece(col, row, ItemsTypes.NONE, 0);
        World.RunForSeconds(0.1f);
        return this;
    }

    /// <summary>
    /// True for the warning that a bear took longer than a second to hit its target. This isn't an error, because the bear may have had to find a new target.
    /// </summary>
    private static bool IsHarmlessWarning(string logLine) => logLine.StartsWith("Juice49 BearFinish:") && logLine.EndsWith("timeout=False");

    /// <summary>
    /// Waits until the board has settled. Fails if that takes too long, if the game has logged a warning or an error, or if a piece and its cell don't refer to
    /// each other.
    /// </summary>
    public void AssertBoardSettles()
    {
        World.RunForSeconds(0.5f);
        Assert.True(World.RunUntil(() => !Manager.HasPendingBoardWork67(), 8), "the board doesn't come to rest");
        RunInWorld(() =>
        {
            foreach (var cell in Field.GetSquares())
            {
                if (cell.Item is not { } piece) continue;
                Assert.Equal((cell, true, false), (piece.square, piece.IsActive, piece.IsBusy));
            }
        });
        Assert.DoesNotContain(World.Log.Lines, static line => line.Level != LogLevel.Info && !IsHarmlessWarning(line.Text));
    }
}
