/*
 * Checks when the guide explains something, and that it falls silent when there is nothing left to
 * explain. The first test walks through all the levels without playing them and notes where each
 * topic is first met. The others start small boards, change them with swaps or direct hits, let
 * the world run, and then read the guide's text or whether it is active. The waiting matters,
 * because the guide reacts and changes its advice only as time passes.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

public class GuideTests
{
    [Fact]
    public void Along_the_road_every_object_is_explained_where_it_is_first_met()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.Strict) });
        using var _ = world.Enter();
        var firstMet = new Dictionary<string, int>();
        for (var number = 1; number <= LoadingManager.GetLastLevelNum(); number++)
        {
            var level = LoadingManager.LoadForPlay(number);
            Assert.NotEqual("", TargetGUIGroup.DescribeGoals(level));
            Assert.All(level.fields.SelectMany(board => board.mechanics), placed => Assert.NotNull(AdviceTopics.TopicFor(placed)));
            // TryAdd serves as the filter: it succeeds only the first time a name turns up and
            // stores that level's number. Each topic's sprite is therefore looked up once.
            foreach (var sight in level.fields.SelectMany(board => AdviceTopics.TopicsOn(level, board)).Where(sight => firstMet.TryAdd(sight.Name, number)))
            {
                Assert.NotNull(world.Assets.FindSprite(sight.SpriteName));
            }
        }
        (string, int)[] expected =
        [
            ("sugar", 3), ("cherry", 8), ("biscuit_3", 24), ("liquorice", 28), ("time_bomb", 129), ("riddle", 136), ("flow", 319), ("pot", 616),
            ("one_way", 761),
        ];
        // Only the listed topics are compared, so a new one does not break the test. A listed
        // topic that is met nowhere fails with a missing key.
        Assert.Equal(expected, expected.Select(one => (one.Item1, firstMet[one.Item1])));
    }

    /// <summary>The first swap makes a bear, the next bursts it.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(7, false)]
    public void Until_the_lessons_are_over_the_first_special_piece_of_its_kind_is_explained(int won, bool explained)
    {
        using var game = new TestLevel(TestLevel.BoardText.Insert(0, "moves 20\ncolours 5\nstars 1 2 3\ngoal Hearts 99\n")).Start();
        game.Do(() =>
        {
            Player.HighestLevel = won;
            game.Manager.field!.GetSquare(4, 4)!.Item!.SetType(ItemsTypes.MARMALADE);
        });
        game.World.Run(1);
        // The guide must still be closed before the swap, otherwise its being open afterwards
        // would prove nothing about the piece the swap made.
        Assert.False(game.Do(() => game.World.Scenes.Find("Guide")!.Active));
        game.Swap(1, 1, new Vector2(0, 1));
        game.WaitUntilSettled();
        game.World.Run(1);
        Assert.Equal(explained, game.Do(() => game.World.Scenes.Find("Guide")!.Active));
        if (explained) Assert.Contains("خرس", game.TextOf("Guide/txt_advice"));
    }

    [Fact]
    public void It_speaks_of_what_can_be_seen()
    {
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
        // The guide shows one piece of advice at a time, so twelve samples three seconds apart are
        // joined. Over these 36 seconds advice that takes turns is all collected, which also gives
        // DoesNotContain its weight.
        string Heard() => string.Join('\n', Enumerable.Range(0, 12).Select(_ =>
        {
            game.World.Run(3);
            return game.TextOf("Guide/txt_advice");
        }));

        var covered = Heard();
        Assert.Contains("پارچه", covered);
        // The nougat lies under a cover on the same cell, so only the cover may be spoken of.
        Assert.DoesNotContain("گز", covered);
        // The hit takes the cover off cell 2,2 and leaves the nougat, which can now be explained.
        // The snail stays unmentioned until ChangeSubLevel brings in the second board.
        game.Do(() => game.Manager.field!.GetSquare(2, 2)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
        var open = Heard();
        Assert.Contains("گز", open);
        Assert.DoesNotContain("حلزون", open);
        game.Do(game.Manager.ChangeSubLevel);
        game.World.Run(3);
        Assert.Contains("حلزون", Heard());
    }

    /// <summary>A bird that is free still has to come to the exit.</summary>
    [Theory]
    [InlineData("mechanic 2,0 nougat", false)]
    [InlineData("mechanic 2,0 cage", true)]
    [InlineData("layers 3,0 EmptySquare SolidBlock", false)]
    public void What_is_gone_needs_no_more_advice(string thing, bool stays)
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

            {thing}
            """).Start();
        // Gives the guide seven seconds to open or close before looking, so a change on the board
        // has time to reach it.
        bool Speaks()
        {
            game.World.Run(7);
            return game.Do(() => game.World.Scenes.Find("Guide")!.Active);
        }
        Assert.True(Speaks());
        // Six hits on columns 2, 3, 4, 2, 3, 4 of the top row strike each cell under the gap
        // twice. Both the object at column 2 and the layers at column 3 are covered by the same
        // loop.
        for (var hit = 0; hit < 6; hit++)
        {
            game.Do(() => game.Manager.field!.GetSquare(2 + hit % 3, 0)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
            game.World.Run(0.5f);
        }
        Assert.Equal(stays, Speaks());
    }
}
