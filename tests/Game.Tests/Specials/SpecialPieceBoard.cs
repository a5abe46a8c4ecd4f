using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Specials;

/// <summary>A played board of nine by nine without any match or special piece, on which tests place theirs.</summary>
internal sealed class SpecialPieceBoard : IDisposable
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
            ".........  " + string.Concat(Enumerable.Range(0, 9).Select(col => Color(col, row)))))}
        """;

    private static int Color(int col, int row) => col % 2 * 3 + row % 3;

    private readonly TestLevel level;

    private SpecialPieceBoard(Assets? assets, string[] goals) =>
        level = new TestLevel(goals.Length == 0 ? LevelFileText : LevelFileText.Replace("goal Hearts 999", "goal " + string.Join("\ngoal ", goals)), assets: assets);

    public World World => level.World;
    public LevelManager Manager => level.Manager;
    public FieldBoard Field => Manager.field!;

    /// <param name="variant">Which of the two sets of rules.</param>
    /// <param name="goals">Like "Bears 2"; none asks for more hearts than there will ever be.</param>
    public static SpecialPieceBoard Open(bool variant = true, Assets? assets = null, params string[] goals)
    {
        var game = new SpecialPieceBoard(assets, goals);
        game.Do(() => PowerUpTrial.Settings = new PowerUpTrialSettings { enablePowerChanges = variant });
        game.level.Start();
        return game;
    }

    public void Do(Action action) => level.Do(action);
    public T Do<T>(Func<T> action) => level.Do(action);
    public void Swap(int col, int row, System.Numerics.Vector2 way) => level.Swap(col, row, way);
    public void Dispose() => level.Dispose();

    /// <summary>Turns the piece of a cell into another kind and colour.</summary>
    public Item SetPiece(int col, int row, ItemsTypes kind, int color) => Do(() =>
    {
        var cell = Field.GetSquare(col, row)!;
        if (kind != ItemsTypes.NONE) cell.Item!.SetType(kind);
        cell.Item!.color = color;
        return cell.Item;
    });

    /// <summary>A move in the lower left corner: a board without any is soon shuffled.</summary>
    public SpecialPieceBoard WithPossibleMove()
    {
        foreach (var (col, row) in (ReadOnlySpan<(int, int)>)[(0, 8), (1, 8), (2, 7)]) SetPiece(col, row, ItemsTypes.NONE, 0);
        World.Run(0.1f);
        return this;
    }

    /// <summary>A bear whose target was gone before it came flies on to another.</summary>
    private static bool IsRetargetedBear(string line) => line.StartsWith("Juice49 BearFinish:") && line.EndsWith("timeout=False");

    /// <summary>Soon, without the help of any emergency repair, and with cells and pieces that agree.</summary>
    public void AssertBoardSettles()
    {
        World.Run(0.5f);
        Assert.True(World.RunUntil(() => !Manager.HasPendingBoardWork67(), 8), "the board doesn't settle");
        Do(() =>
        {
            foreach (var cell in Field.GetSquares())
            {
                if (cell.Item is not { } piece) continue;
                Assert.Equal((cell, true, false), (piece.square, piece.IsActive, piece.IsBusy));
            }
        });
        Assert.DoesNotContain(World.Log.Lines, static line => line.Level != LogLevel.Info && !IsRetargetedBear(line.Text));
    }
}
