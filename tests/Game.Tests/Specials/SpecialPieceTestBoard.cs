using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>A played board of nine by nine without any match or special piece, on which tests place theirs.</summary>
internal sealed class SpecialPieceTestBoard : IDisposable
{
    /// <summary>Colours 0 to 2 in even columns, 3 to 5 in odd ones.</summary>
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
        level = new TestLevel(goals.Length == 0 ? LevelFileText : LevelFileText.Replace("goal Hearts 999", "goal " + string.Join("\ngoal ", goals)), assets: assets);

    public World World => level.World;
    public LevelManager Manager => level.Manager;
    public FieldBoard Field => Manager.field!;

    /// <param name="hasPowerChanges">Which of the two sets of rules.</param>
    /// <param name="goals">Like "Bears 2"; none asks for more hearts than there will ever be.</param>
    public static SpecialPieceTestBoard Open(bool hasPowerChanges = true, Assets? assets = null, params string[] goals)
    {
        var game = new SpecialPieceTestBoard(assets, goals);
        game.Do(() => PowerUpTrial.Settings = new PowerUpTrialSettings { enablePowerChanges = hasPowerChanges });
        game.level.Start();
        return game;
    }

    public void Do(Action action) => level.RunInWorld(action);
    public T Do<T>(Func<T> action) => level.RunInWorld(action);
    public void Swap(int col, int row, System.Numerics.Vector2 direction) => level.Swap(col, row, direction);
    public void Dispose() => level.Dispose();

    /// <summary>Turns the piece of a cell into another kind and colour.</summary>
    public Item SetPiece(int col, int row, ItemsTypes pieceType, int color) => Do(() =>
    {
        var cell = Field.GetSquare(col, row)!;
        if (pieceType != ItemsTypes.NONE) cell.Item!.SetType(pieceType);
        cell.Item!.color = color;
        return cell.Item;
    });

    /// <summary>A move in the lower left corner: a board without any is soon shuffled.</summary>
    public SpecialPieceTestBoard AddPossibleMove()
    {
        foreach (var (col, row) in (ReadOnlySpan<(int, int)>)[(0, 8), (1, 8), (2, 7)]) SetPiece(col, row, ItemsTypes.NONE, 0);
        World.RunForSeconds(0.1f);
        return this;
    }

    /// <summary>A bear whose target was gone before it came flies on to another.</summary>
    private static bool IsRetargetedBearWarning(string logLine) => logLine.StartsWith("Juice49 BearFinish:") && logLine.EndsWith("timeout=False");

    /// <summary>Soon, without the help of any emergency repair, and with cells and pieces that agree.</summary>
    public void AssertBoardSettles()
    {
        World.RunForSeconds(0.5f);
        Assert.True(World.RunUntil(() => !Manager.HasPendingBoardWork67(), 8), "the board doesn't settle");
        Do(() =>
        {
            foreach (var cell in Field.GetSquares())
            {
                if (cell.Item is not { } piece) continue;
                Assert.Equal((cell, true, false), (piece.square, piece.IsActive, piece.IsBusy));
            }
        });
        Assert.DoesNotContain(World.Log.Lines, static line => line.Level != LogLevel.Info && !IsRetargetedBearWarning(line.Text));
    }
}
