/*
 * Checks when the game's guide explains an object on the board, what it says and when it goes
 * away. The first test loads the levels as data and needs no running game. The others start a
 * small TestLevel, change its board through RunInWorld, let simulated time pass and then read the
 * scene object Guide or its label. The waits matter, because the guide reacts to the board as the
 * world runs.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class BoardObjectGuideTests
{
    [Fact]
    public void Each_board_object_is_explained_in_the_first_level_that_contains_it()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.ThrowIfMissing) });
        using var _ = world.Enter();
        var firstLevels = new Dictionary<string, int>();
        for (var number = 1; number <= LoadingManager.GetLastLevelNum(); number++)
        {
            var level = LoadingManager.LoadForPlay(number);
            Assert.NotEqual("", TargetGUIGroup.GetGoalsText(level));
            // A mechanic without a topic fails here, even if the list of expected levels below
            // doesn't name it.
            Assert.All(level.fields.SelectMany(board => board.mechanics), mechanic => Assert.NotNull(GameplayAdviceTopics.GetTopic(mechanic)));
            // TryAdd succeeds only for a name that isn't in the dictionary yet. Levels are read in
            // ascending order, so a topic found in levels 3, 4 and 9 keeps the number 3, and its
            // sprite is looked up once.
            foreach (var topic in level.fields.SelectMany(board => GameplayAdviceTopics.FindTopics(level, board))
                .Where(topic => firstLevels.TryAdd(topic.Name, number)))
            {
                Assert.NotNull(world.Assets.FindSprite(topic.SpriteName));
            }
        }
        (string, int)[] expected =
        [
            ("sugar", 3), ("cherry", 8), ("biscuit_3", 24), ("liquorice", 28), ("time_bomb", 129), ("riddle", 136), ("flow", 319), ("pot", 616),
            ("one_way", 761),
        ];
        // The indexer throws if an expected topic was never found. Topics that are absent from the
        // expected list aren't compared.
        Assert.Equal(expected, expected.Select(stateBefore => (stateBefore.Item1, firstLevels[stateBefore.Item1])));
    }

    /// <summary>
    /// The board contains a special piece, a bear, before the player's first move. The game explains the bear after this move, but only to beginners.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(7, false)]
    public void Beginners_get_an_explanation_of_their_first_special_piece(int highestWonLevel, bool isExplained)
    {
        using var game = new TestLevel(TestLevel.DefaultBoardLayout.Insert(0, "moves 20\ncolours 5\nstars 1 2 3\ngoal Hearts 99\n")).Start();
        game.RunInWorld(() =>
        {
            Player.HighestLevel = highestWonLevel;
            game.Manager.field!.GetSquare(4, 4)!.Item!.SetType(ItemsTypes.MARMALADE);
        });
        game.World.RunForSeconds(1);
        // The guide must still be hidden for beginners too. This ties the later explanation to the
        // move.
        Assert.False(game.RunInWorld(() => game.World.Scenes.FindObject("Guide")!.Active));
        game.Swap(1, 1, new Vector2(0, 1));
        game.WaitUntilBoardSettles();
        game.World.RunForSeconds(1);
        Assert.Equal(isExplained, game.RunInWorld(() => game.World.Scenes.FindObject("Guide")!.Active));
        if (isExplained) Assert.Contains("خرس", game.GetLabelText("Guide/txt_advice"));
    }

    [Fact]
    public void Only_visible_board_objects_are_explained()
    {
        // The two boards are two sub-levels. On the first, a cover shares cell 2,2 with the
        // nougat. The snail is only on the second.
        const string text = """
            moves 20
            colours 5
            goal Hearts 99
            board
            pieces
            101234
            020340
            ......

            mechanic 2,2 nougat
            mechanic 2,2 cover_1 width=1 height=1
            board
            pieces
            101234
            012340
            ......

            mechanic 2,2 snail
            """;
        using var game = new TestLevel(text).Start();
        // Reads the label 12 times, 3 seconds apart, so one call takes 36 simulated seconds.
        // Joining the texts lets a check find an explanation that was shown at any of these
        // moments.
        string CollectAdviceTexts() => string.Join('\n', Enumerable.Range(0, 12).Select(_ =>
        {
            game.World.RunForSeconds(3);
            return game.GetLabelText("Guide/txt_advice");
        }));

        var textsWhileCovered = CollectAdviceTexts();
        Assert.Contains("پارچه", textsWhileCovered);
        Assert.DoesNotContain("گز", textsWhileCovered);
        // The hit must remove the cover but leave the nougat, because the next texts have to
        // explain it.
        game.RunInWorld(() => game.Manager.field!.GetSquare(2, 2)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
        var textsAfterUncovering = CollectAdviceTexts();
        Assert.Contains("گز", textsAfterUncovering);
        Assert.DoesNotContain("حلزون", textsAfterUncovering);
        game.RunInWorld(game.Manager.ChangeSubLevel);
        game.World.RunForSeconds(3);
        Assert.Contains("حلزون", CollectAdviceTexts());
    }

    /// <summary>A destroyed cage leaves a bird that must still reach an exit, so the explanation of the cage stays visible.</summary>
    [Theory]
    [InlineData("mechanic 2,0 nougat", false)]
    [InlineData("mechanic 2,0 cage", true)]
    [InlineData("layers 3,0 EmptySquare SolidBlock", false)]
    public void The_explanation_disappears_when_its_board_object_is_destroyed(string objectLine, bool shouldStayVisible)
    {
        using var game = new TestLevel($"""
            moves 20
            colours 5
            goal Hearts 99
            board
            pieces
            10...4
            020340
            412013

            {objectLine}
            """).Start();
        bool IsGuideVisible()
        {
            game.World.RunForSeconds(7);
            return game.RunInWorld(() => game.World.Scenes.FindObject("Guide")!.Active);
        }
        Assert.True(IsGuideVisible());
        for (var hit = 0; hit < 6; hit++)
        {
            // The column is 2 + hit % 3, so the six hits go to columns 2, 3, 4, 2, 3, 4. Both
            // places used by the test data, 2,0 and 3,0, are hit twice.
            game.RunInWorld(() => game.Manager.field!.GetSquare(2 + hit % 3, 0)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
            game.World.RunForSeconds(0.5f);
        }
        Assert.Equal(shouldStayVisible, IsGuideVisible());
    }
}
