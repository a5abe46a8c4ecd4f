/*
 * Plays real levels with a simulated player and records each special pair or booster that was used
 * up without changing anything. For each turn the game's board is copied into a simulated one, the
 * player chooses a move there, and the move is carried out in the game with special pieces or a
 * booster. A recorder in the scene watches the effects, and the tests fail if its list of actions
 * isn't empty.
 */
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>Tests that special pieces and boosters always have an effect when they are used.</summary>
public class ActionsWithoutEffectTests
{
    /// <summary>The test player uses special pieces or a booster in every move. The text of each case says what is special about the level.</summary>
    [Theory]
    [InlineData(22, "holes")]
    [InlineData(77, "jelly")]
    [InlineData(231, "big blocks")]
    [InlineData(385, "shelves, each cell by itself")]
    [InlineData(484, "hourglasses: one blow a move")]
    [InlineData(660, "two floors, fruit")]
    [InlineData(704, "blinds")]
    [InlineData(748, "lanterns, one after the other")]
    [InlineData(759, "cloths")]
    [InlineData(781, "objects that go together")]
    public void Special_pieces_and_boosters_always_have_an_effect(int levelNumber, string caseName)
    {
        var recorder = PlayLevelAndRecordActionsWithoutEffect(levelNumber, seed: 1);
        if (recorder.ActionsWithoutEffect.Count > 0) Assert.Fail($"{caseName}:\n{string.Join('\n', recorder.ActionsWithoutEffect)}");
    }

    /// <summary>The environment variable LEVELS selects the levels: "100/5" means every fifth level from 100 on.</summary>
    [Fact(Explicit = true)]
    public void Special_pieces_and_boosters_have_an_effect_in_all_shipped_levels()
    {
        // Needs two numbers, the first level and the step: "100/5" gives 100, 105, 110 and so on.
        // Without the variable, 1/1 plays each level on the map.
        var levels = Array.ConvertAll((Environment.GetEnvironmentVariable("LEVELS") ?? "1/1").Split('/'), int.Parse);
        var (hitsByFlyingBears, hitsWithoutEffect, actionsWithoutEffect) = (0, 0, 0);
        for (var level = levels[0]; level <= LevelOrderChecker.MapLevelCount; level += levels[1])
        {
            var recorder = PlayLevelAndRecordActionsWithoutEffect(level, seed: 1);
            Console.WriteLine($"{level,4} {recorder.HitsByFlyingBears,4} hits by bears, {recorder.HitsWithoutEffectByFlyingBears,4} without effect  {string.Join("; ", recorder.ActionsWithoutEffect)}");
            hitsByFlyingBears += recorder.HitsByFlyingBears;
            hitsWithoutEffect += recorder.HitsWithoutEffectByFlyingBears;
            actionsWithoutEffect += recorder.ActionsWithoutEffect.Count;
        }
        Console.WriteLine($"{hitsByFlyingBears} hits by bears, {hitsWithoutEffect} without effect");
        // Hits by bears that change nothing are just printed; the test fails for recorded actions
        // alone.
        Assert.Equal(0, actionsWithoutEffect);
    }

    private static SpecialPieceUseRecorder PlayLevelAndRecordActionsWithoutEffect(int levelNumber, int seed)
    {
        const int Turns = 9;
        SimulatedBoardLayout[] boardLayouts = [];
        // One layout for each sublevel. The loop picks the one for the sublevel that the game has
        // reached.
        LevelToolTestHelper.RunInWorld(() => boardLayouts = SimulatedLevel.CreateLayouts(LevelToolTestHelper.LevelFiles.ReadLevel(levelNumber)));
        using var game = new TestLevel(LevelToolTestHelper.LevelFiles.ReadLevelFileText(levelNumber), seed);
        using var _ = game.World.Enter();
        var manager = game.Manager;
        // These have to be set before Start, which begins the level with them.
        foreach (var booster in Boosters.BoostersUsableBeforeLevel) manager.SetPreLevelBooster(booster.Kind, booster.PlacedPieceCount);
        game.Start();
        // Gives the level enough left for all nine turns, so that it doesn't end early for lack of
        // moves.
        game.LevelData.limit = 60;
        var recorder = new SpecialPieceUseRecorder();
        game.World.Scenes.Add(new SceneObject("watch") { Components = [recorder] });
        // Each chosen booster places a known number of pieces. If the field holds fewer extra
        // items than their sum, one was lost, and this is recorded like an action without effect.
        if (manager.field!.GetAllExtaItems().Count < Boosters.BoostersUsableBeforeLevel.Sum(static candidate => candidate.PlacedPieceCount))
            recorder.ActionsWithoutEffect.Add("a booster chosen before the level is missing");

        // The player and the choice of special pieces draw from the same stream, so an additional
        // draw in one changes what the other gets.
        var random = new RandomStream((ulong)seed);
        var player = new SimulatedPlayer(random);
        for (var turn = 0; turn < Turns && WaitUntilNextMove(); turn++)
        {
            var simulatedBoard = SimulatedBoardFactory.CreateFromGame(manager, boardLayouts[game.LevelData.currentSublevelIndex]);
            // No possible move ends the run early, without an error.
            if (player.ChooseMove(simulatedBoard) is not var (from, to)) break;
            var (start, end) = (GetCell(simulatedBoard.Layout.GetGridPosition(from)), GetCell(simulatedBoard.Layout.GetGridPosition(to)));
            // Turns 2, 5 and 8 use a booster, number 0, 1 and 2 of the list, starting over if the
            // list is shorter. The other six turns swap special pieces.
            if (turn % 3 == 2) UseBooster(manager.InGameBoosts[turn / 3 % manager.InGameBoosts.Count], start, end);
            else SwapSpecialPair(start, end);
        }
        return recorder;

        // False if the level has ended or the board doesn't come to rest in the time allowed,
        // which ends the loop.
        bool WaitUntilNextMove() => game.World.RunUntil(() => manager.GameStatus != GameState.Playing || !manager.HasPendingBoardWork67())
            && manager.GameStatus == GameState.Playing;

        Square GetCell(GridPos position) => manager.field!.GetSquare(position.X, position.Y)!;

        void Drag(Square from, Square to)
        {
            recorder.RecordSwapStart(from.Item!, to.Item!);
            // The vertical part is reversed because rows count downwards while the direction
            // points up: from row 3 to row 4 gives -1.
            game.Swap(from.col, from.row, new Vector2(to.col - from.col, from.row - to.row));
            game.World.RunForSeconds(0.5f);
        }

        void SwapSpecialPair(Square from, Square to)
        {
            // Kept from before the change of type, to look for a third piece of that colour next
            // to the target.
            var color = from.Item!.color;
            MakeSpecial(from);
            MakeSpecial(to);
            if (to.GetAllNeghborsCross().Find(cell => cell != from && cell.CanGoOut() && cell.Item?.color == color) is { } thirdCell) MakeSpecial(thirdCell);
            // A pair that can't be combined is left unswapped. The turn is used up, and the pieces
            // stay special for later turns.
            if (!JuiceCombo24.SupportsPair(from.Item, to.Item)) return;
            var movesBefore = manager.moveID;
            Drag(from, to);
            WaitUntilNextMove();
            // A swap that the game didn't count as a move says nothing about the effect, so it
            // isn't judged.
            if (manager.moveID > movesBefore) recorder.RecordSwapIfWithoutEffect();
        }

        void MakeSpecial(Square cell)
        {
            // Changes plain pieces only; one that is already special keeps its type.
            if (cell.Item is { currentType: ItemsTypes.NONE } piece) piece.SetType(random.PickItem(specialPieceTypes), destroyBlock: false);
        }

        void UseBooster(IBoostIcon icon, Square from, Square to)
        {
            // A stock of exactly one shows later whether the booster was really used: it must then
            // be 0.
            game.Storage.Set($"{icon.type}", 1);
            var before = DescribeBoard();
            manager.ActivatedBoost = icon;
            Drag(from, to);
            // The board is compared only if the level still runs and the booster was consumed, so
            // a refused booster or a finished level isn't reported.
            if (WaitUntilNextMove() && game.Storage.GetInt($"{icon.type}") == 0 && DescribeBoard() == before)
                recorder.ActionsWithoutEffect.Add($"{icon.type} changed nothing");
        }

        // The limit is included so that a booster which changes nothing but the limit counts as
        // having an effect.
        string DescribeBoard() => $"{game.LevelData.limit}: {string.Join(' ', manager.field!.squaresArray.Select(static cell =>
            (cell.Item?.Id, cell.Item?.Juice24Generation, cell.subSquares.Count, cell.Mechanic?.State.Remaining)))}";
    }

    /// <summary>Bears (MARMALADE) are listed twice, so that more of their many possible targets are tested.</summary>
    private static readonly ItemsTypes[] specialPieceTypes =
    [
        ItemsTypes.MARMALADE, ItemsTypes.MARMALADE, ItemsTypes.MULTICOLOR, ItemsTypes.PACKAGE, ItemsTypes.HORIZONTAL_STRIPED, ItemsTypes.VERTICAL_STRIPED,
    ];
}
