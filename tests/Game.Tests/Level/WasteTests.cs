/*
 * Plays levels with a simulated player who turns ordinary pieces into special ones and uses
 * boosters, and fails if a WasteDetector has noted anything. PlayAndDetectWaste sets up one level,
 * adds the detector to its scene and takes up to nine turns, two pair swaps followed by one
 * booster. The detector sees pairs, pieces and bears, while the player loop itself checks that
 * boosters change the board. Both kinds of finding end in the same list, so the tests need to look
 * at one place.
 */
using Tarnvik.Forge;

namespace Tarnvik.Game.Tests.Level;

/// <summary>Whatever the player has made or bought does something.</summary>
public class WasteTests
{
    /// <summary>Somebody who has everything spends it as soon as the board lies still.</summary>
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
    public void Nothing_comes_to_nothing(int number, string what)
    {
        var seen = PlayAndDetectWaste(number, seed: 1);
        if (seen.WastedActions.Count > 0) Assert.Fail($"{what}:\n{string.Join('\n', seen.WastedActions)}");
    }

    /// <summary>The same on the road, from a level on and in steps. What little bears do is counted.</summary>
    [Fact(Explicit = true)]
    public void Nor_does_it_anywhere()
    {
        // LEVELS holds the first level and the step, and both are needed: "5/10" plays 5, 15, 25
        // and so on. Without it, the run takes in every level up to LevelCount.
        var levels = Array.ConvertAll((Environment.GetEnvironmentVariable("LEVELS") ?? "1/1").Split('/'), int.Parse);
        var (strikes, vain, waste) = (0, 0, 0);
        for (var level = levels[0]; level <= RoadReview.LevelCount; level += levels[1])
        {
            var seen = PlayAndDetectWaste(level, seed: 1);
            Console.WriteLine($"{level,4} {seen.BearHits,4} strikes {seen.UselessBearHits,4} in vain  {string.Join("; ", seen.WastedActions)}");
            strikes += seen.BearHits;
            vain += seen.UselessBearHits;
            waste += seen.WastedActions.Count;
        }
        Console.WriteLine($"{strikes} strikes, {vain} in vain");
        // Strikes in vain count here too, because the detector also enters them in WastedActions.
        Assert.Equal(0, waste);
    }

    private static WasteDetector PlayAndDetectWaste(int number, int seed)
    {
        const int Turns = 9;
        BoardLayout[] grounds = [];
        // The layouts are made in a world of their own before the game enters its world. There is
        // one for each sublevel, picked later by currentSublevelIndex.
        ForgeTestWorld.RunInWorld(() => grounds = SimulatedLevel.CreateLayouts(ForgeTestWorld.LevelFiles.ReadLevel(number)));
        using var game = new TestLevel(ForgeTestWorld.LevelFiles.ReadLevelText(number), seed);
        using var _ = game.World.Enter();
        var manager = game.Manager;
        foreach (var booster in Boosters.BeforePlay) manager.SetPreLevelBooster(booster.Kind, booster.PlacedPieces);
        game.Start();
        game.Data.limit = 60;
        var watch = new WasteDetector();
        game.World.Scenes.Add(new SceneObject("watch") { Components = [watch] });
        // Compares the extra items on the board with the number of pieces that the chosen boosters
        // promise, before a turn can use them up.
        if (manager.field!.GetAllExtaItems().Count < Boosters.BeforePlay.Sum(static one => one.PlacedPieces)) watch.WastedActions.Add("a booster taken along isn't there");

        var random = new RandomStream((ulong)seed);
        var player = new SimulatedPlayer(random);
        for (var turn = 0; turn < Turns && LiesStill(); turn++)
        {
            var view = GameBoardReader.ReadBoard(manager, grounds[game.Data.currentSublevelIndex]);
            // No move to choose ends the run early, and what was noted until then is still
            // returned.
            if (player.ChooseMove(view) is not var (from, to)) break;
            var (start, end) = (CellOf(view.Layout.PositionOf(from)), CellOf(view.Layout.PositionOf(to)));
            // Turns 2, 5 and 8 use boosters 0, 1 and 2, starting over if there are fewer. The
            // other turns swap a pair.
            if (turn % 3 == 2) UseBooster(manager.InGameBoosts[turn / 3 % manager.InGameBoosts.Count], start, end);
            else SwapPair(start, end);
        }
        return watch;

        // The wait also ends when the game leaves Playing, so the state is asked again. A level
        // that is won or lost gives false and stops the turns.
        bool LiesStill() => game.World.RunUntil(() => manager.GameStatus != GameState.Playing || !manager.HasPendingBoardWork67())
            && manager.GameStatus == GameState.Playing;

        Square CellOf(GridPos place) => manager.field!.GetSquare(place.X, place.Y)!;

        void Drag(Square from, Square to)
        {
            watch.OnSwapping(from.Item!, to.Item!);
            // Rows count downwards but the swipe direction upwards: from row 3 to row 2 gives y =
            // 1.
            game.Swap(from.col, from.row, new Vector2(to.col - from.col, from.row - to.row));
            game.World.Run(0.5f);
        }

        // Both complete a line, and a third one lies in it.
        void SwapPair(Square from, Square to)
        {
            // The colour is read before MakeSpecial changes the type, since the search for the
            // third piece below compares with it.
            var colour = from.Item!.color;
            MakeSpecial(from);
            MakeSpecial(to);
            if (to.GetAllNeghborsCross().Find(cell => cell != from && cell.CanGoOut() && cell.Item?.color == colour) is { } third) MakeSpecial(third);
            // Pairs that JuiceCombo24 doesn't support are not swapped, but the special pieces made
            // for them stay on the board for later turns.
            if (!JuiceCombo24.SupportsPair(from.Item, to.Item)) return;
            var moves = manager.moveID;
            Drag(from, to);
            LiesStill();
            // If moveID hasn't risen, no move took place and the pair can't be blamed for doing
            // nothing.
            if (manager.moveID > moves) watch.OnSwapped();
        }

        void MakeSpecial(Square cell)
        {
            // Empty cells and pieces that are special already are left as they are.
            if (cell.Item is { currentType: ItemsTypes.NONE } piece) piece.SetType(random.Pick(specialKinds), destroyBlock: false);
        }

        void UseBooster(IBoostIcon icon, Square from, Square to)
        {
            game.Store.Set($"{icon.type}", 1);
            var before = Picture();
            manager.ActivatedBoost = icon;
            Drag(from, to);
            // The stock was set to 1, so 0 shows that the booster was really spent. One that
            // wasn't used, or that ended the level, is not judged.
            if (LiesStill() && game.Store.Int($"{icon.type}") == 0 && Picture() == before) watch.WastedActions.Add($"{icon.type} changed nothing");
        }

        // Puts the limit and the state of each cell into one text, so that two moments can be
        // compared. A booster that changes nothing but the limit still counts as having an effect.
        string Picture() => $"{game.Data.limit}: {string.Join(' ', manager.field!.squaresArray.Select(static cell =>
            (cell.Item?.Id, cell.Item?.Juice24Generation, cell.subSquares.Count, cell.Mechanic?.State.Remaining)))}";
    }

    /// <summary>More bears than others: they have most to choose from.</summary>
    private static readonly ItemsTypes[] specialKinds =
    [
        ItemsTypes.MARMALADE, ItemsTypes.MARMALADE, ItemsTypes.MULTICOLOR, ItemsTypes.PACKAGE, ItemsTypes.HORIZONTAL_STRIPED, ItemsTypes.VERTICAL_STRIPED,
    ];
}
