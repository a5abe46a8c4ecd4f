/*
 * Checks the text format of levels in both directions: LevelFileFormat.Parse turns text into a
 * level and Write turns a level back into text. The tests inspect a parsed sample, send a randomly
 * filled level through both steps, compare written text with its source, and expect exact error
 * messages for broken text. Two reflection helpers support the random test: FillWithRandomValues
 * sets properties by type, and DescribeProperties turns an object tree into text that can be
 * compared.
 */
using System.Reflection;

namespace Tarnvik.Game.Tests.Level;

public class LevelFileFormatTests
{
    /// <summary>
    /// The sample mixes remarks, goals with and without a count, symbol grids and lines for single
    /// cells. The remark between two grid rows is skipped, so the first board has four rows and not
    /// five.
    /// </summary>
    private const string SampleLevelText = """
        moves 24                          ; a remark
        colours 5
        stars 2000 4000 6000
        goal SugarSquare
        goal Hearts 30 until-moves-out

        board bomb-turns=9
        cells    layer    pieces
        #..v..#  #.....#  #..*..#
        .......  ..sSs..  ..1.1..
        ; the middle
        ..A.a..  .......  c......
        >>.....  .......  .......

        wall 2,0 right 2
        spawner 3,0 drops=MARMALADE chance=0.05
        piece 1,1 kind=PACKAGE colour=2
        big 4,2 Marshmallow 2x2

        board never-reshuffled
        cells
        ...
        ...
        """;

    [Fact]
    public void Parsing_a_level_file_creates_its_goals_and_boards()
    {
        // The number 7 comes from the caller, because the text holds no level number.
        var level = LevelFileFormat.Parse(SampleLevelText, 7);
        var board = level.fields[0];

        Assert.Equal((7, 24, LIMIT.MOVES, 5, 4000, 2),
            (level.levelNum, level.limit, level.limitType, level.colorLimit, level.star2, level.fields.Count));
        Assert.Equal(("Hearts", 30, true), (level.targets[1].targetType, level.targets[1].count, level.targets[1].NotFinishUntilMoveOut));
        Assert.Equal((7, 4, 9, 3), (board.maxCols, board.maxRows, board.bombTimer, board.layers));
        Assert.False(board[(0, 0)].Exists);
        Assert.Equal(3, board[(3, 1)].blocks.Count);
        Assert.Equal(1, board[(2, 1)].item!.Color);
        Assert.Equal((ItemsTypes.PACKAGE, 2), (board[(1, 1)].item!.ItemType, board[(1, 1)].item!.Color));
        Assert.Equal("Ingredient1", board[(0, 2)].item!.Item);
        // The capital letter is the teleport's start and the small letter its end: A at 2,2 leads
        // to a at 4,2.
        Assert.Equal(new GridPos(4, 2), board[(2, 2)].teleportCoordinatesLinked);
        Assert.Equal(new GridPos(4, 2), board[(5, 3)].blocks[^1].originalPos);
        // The wall of length 2 begins on the right of cell 2,0 and runs down, so cell 2,1 has it
        // too. Index 1 is the right side.
        Assert.True(board[(2, 1)].separatorIndexes[1]);
        Assert.Equal(0.05f, board[(3, 0)].spawners[0].SpawnPersentage);

        // New pieces enter at the top cell of each column. The first row has a hole at each end, so the first and last columns begin in the second row.
        var entryCells = board.levelSquares.Where(square => square.enterSquare).Select(square => square.position);
        Assert.Equal([(1, 0), (2, 0), (3, 0), (4, 0), (5, 0), (0, 1), (6, 1)], entryCells);
        Assert.True(level.fields[1].noRegenLevel);
    }

    [Fact]
    public void Every_level_property_is_preserved_when_a_level_is_written_and_read_again()
    {
        using var world = new World();
        using var _ = world.Enter();
        // The mechanics get their definition and skin by name further down, so both must be
        // registered in the entered world first.
        BoardObjectRegistry.Add(new MechanicDefinition { name = "vase" });
        BoardObjectRegistry.Add(new MechanicSkin { name = "blue vase" });

        var level = LevelFileFormat.Parse(SampleLevelText, 7);
        var random = new RandomStream(5);
        level.targets.Add(FillRandomlyAndReturn(new TargetObject(), random));
        // The filler gives string properties an odd text, so the goal type is set back to one that
        // the sample already uses.
        level.targets[^1].targetType = "Hearts";
        foreach (var board in level.fields)
        {
            FillWithRandomValues(board, random);
            foreach (var square in board.levelSquares)
            {
                if (!random.NextBool(0.5f)) continue;
                // The filler also overwrites the position, which must stay in step with the
                // square's place in the grid, so it is kept and put back.
                var position = square.position;
                FillWithRandomValues(square, random);
                square.position = position;
                // The filler has no case for the types of these properties, so blocks, item,
                // spawners and walls are built by hand. Two spawners with different values also
                // test that their order is kept.
                square.blocks = [FillRandomlyAndReturn(new SquareTypeLayer(), random), new() { squareType = SquareTypes.WireBlock }];
                square.item = FillRandomlyAndReturn(new ItemForEditor(), random);
                square.spawners = [FillRandomlyAndReturn(new SingleSpawn(), random), FillRandomlyAndReturn(new SingleSpawn(), random)];
                square.separatorIndexes = [random.NextBool(0.5f), true, false, random.NextBool(0.5f)];
            }
            // Random numbers up to 100 could lie outside the board. Cell 2,1 exists in both
            // boards: it is the last cell of the second one, which is 3 wide and 2 high.
            board.mechanics.Add(FillRandomlyAndReturn(new MechanicPlacement(), random));
            (board.mechanics[^1].column, board.mechanics[^1].row) = (2, 1);
            board.mechanics[^1].definition = BoardObjectRegistry.FindObjectDefinition("vase");
            board.mechanics[^1].skin = BoardObjectRegistry.FindSkin("blue vase");
        }
        // This changes the level number too, so the reading below must use level.levelNum and not
        // 7.
        FillWithRandomValues(level, random);

        var text = LevelFileFormat.Write(level);
        var parsedLevel = LevelFileFormat.Parse(text, level.levelNum);

        Assert.Equal(DescribeProperties(level), DescribeProperties(parsedLevel));
        Assert.Equal(text, LevelFileFormat.Write(parsedLevel));
    }

    [Fact]
    public void A_parsed_level_is_written_in_the_same_layout_as_its_source()
    {
        // The empty line before the closing quotes gives the text the final line break that Write
        // produces.
        const string levelText = """
            seconds 60
            colours 4
            stars 1 2 3
            goal Stars 2

            board
            cells    layer    layer    pieces
            #.>.v..  #.S....  #.w....  #.0....
            ..A..a.  .......  .......  ....|..
            .......  .......  .......  .......

            wall 3,0 up 2
            big 0,1 BigBlock 2x2

            """;
        // Falling downwards is the default, so Write leaves out the v: the row #.>.v.. comes back
        // as #.>.... and the rest must match exactly.
        Assert.Equal(levelText.Replace(".v.", "..."), LevelFileFormat.Write(LevelFileFormat.Parse(levelText, 1)));
    }

    /// <summary>
    /// If you rename a property whose name is a keyword in level files, add its old name to LevelFilePropertySerializer. Otherwise, existing level files can't be read.
    /// </summary>
    [Fact]
    public void Every_keyword_of_the_level_files_can_be_read_and_written()
    {
        using var world = new World();
        using var _ = world.Enter();
        BoardObjectRegistry.Add(new MechanicDefinition { name = "vase" });
        BoardObjectRegistry.Add(new MechanicSkin { name = "blue" });

        const string levelText = """
            moves 24
            colours 5
            stars 1 2 3
            goal Hearts 30 sprites=item_01/item_02 icon=heart until-moves-out as-score
            SpawnerExits enableMarmalade selectedTutorial=2 generateIngredientOnlyFromSpawner

            board never-reshuffled scrolls row=1 bomb-turns=9 layers=5 left-when-stuck mechanicsSchemaVersion=2
            cells
            ...
            .<.

            spawner 1,0 id=7 flow=left chance=0.5 or-chance=0.25 cherry cherry-chance=0.5 or-pistachio or-pistachio-chance=0.5 drops=TimeBomb or=Ingredient
            spawner 1,0 pistachio pistachio-chance=0.5 or-cherry or-cherry-chance=0.5 faces=Left
            mechanic 2,1 vase relay=2 skin=blue tint=1,0,0,1 hits=3 colour=2 goal=no cover-hits=1 contents=3
            mechanic 0,0 vase leaves-when-empty width=4 height=2 opens=1 own-colours layer=2
            piece 2,0 colour=2 kind=MARMALADE template=Ingredient1 aims at=0,1/1,1 order=3
            layers 0,1 EmptySquare BigBlock:anotherSquare:originalPos=0,1:rotate:size=2,2
            cell 1,1 entry

            """;
        Assert.Equal(levelText, LevelFileFormat.Write(LevelFileFormat.Parse(levelText, 1)));
    }

    [Theory]
    [InlineData("moves many", "Level 12, line 1: \"moves many\" needs a whole number")]
    [InlineData("moves 9\ncolors 5", "Level 12, line 2: \"colors\" is unknown. Possible: moves, seconds, colours, ")]
    [InlineData("board\ncells\n...\n.?.", "Level 12, board 1, cell 1,1, line 4: \"?\" is unknown in the grid \"cells\"")]
    [InlineData("board\ncells layer\n... ...\n.#. .s.", "Level 12, board 1, cell 1,1, line 4: \"s\" in the grid \"layer\" is in a hole")]
    [InlineData("board\ncells\n...\n..", "Level 12, board 1, cell 0,1, line 4: the grid \"cells\" must be 3 wide")]
    [InlineData("board\ncells\n.A.", "Level 12, board 1, cell 1,0, line 3: the teleport A has no other end")]
    [InlineData("board\ncells\n...\n\nboard\ncells\n..\n\nspawner 5,0 drops=TimeBomb", "Level 12, board 2, line 9: the board has no cell 5,0")]
    [InlineData("board\ncells\n...\n\nspawner 1,0 drops=Rain", "Level 12, board 1, cell 1,0, line 5: drops can't be \"Rain\"")]
    [InlineData("board", "Level 12, line 1: the board has no grid")]
    public void An_invalid_level_file_is_rejected_with_the_line_and_cell_of_the_mistake(string text, string expectedMessage)
    {
        var error = Assert.Throws<InvalidLevelException>(() => LevelFileFormat.Parse(text, 12));
        // Only the start is compared, because a message can go on, for example with the list of
        // possible keywords.
        Assert.StartsWith(expectedMessage, error.Message);
    }

    // ---- setting all properties to random values, and comparing them

    private static T FillRandomlyAndReturn<T>(T record, RandomStream random) where T : notnull
    {
        FillWithRandomValues(record, random);
        return record;
    }

    /// <summary>
    /// Chooses a value by the type of each property, so a new property of a known type is tested
    /// without a change here. A property of another type keeps its value.
    /// </summary>
    private static void FillWithRandomValues(object record, RandomStream random)
    {
        foreach (var property in record.GetType().GetProperties())
        {
            if (property.SetMethod == null || property.GetIndexParameters().Length > 0) continue;
            var type = property.PropertyType;
            // The sizes stay unchanged so that they keep matching the board's list of squares. The
            // strings contain a space, a semicolon, quotes and a slash, because such characters
            // have a meaning in the format: a semicolon starts a remark and a slash separates list
            // entries. For enums, index 0 is skipped, so a lost value can't hide behind the first
            // one listed.
            object? value =
                property.Name is "maxRows" or "maxCols" ? null :
                type == typeof(int) ? random.NextInRange(1, 100) :
                type == typeof(float) ? random.NextFraction :
                type == typeof(bool) ? random.NextBool(0.5f) :
                type == typeof(string) ? "an id; \"odd\"/" + random.NextInRange(0, 9) :
                type == typeof(GridPos) ? new GridPos(random.NextInRange(-1, 9), random.NextInRange(-1, 9)) :
                type == typeof(Vector2) ? new Vector2(random.NextFraction, 1) :
                type == typeof(Color) ? new Color(random.NextFraction, 1, 0, 0.5f) :
                type == typeof(GridPos[]) ? new GridPos[] { (1, 2), (3, 4) } :
                type == typeof(string[]) ? new[] { "item_01", "a/b c" } :
                type.IsEnum ? Enum.GetValues(type).GetValue(random.NextInRange(1, Enum.GetValues(type).Length)) :
                type == typeof(IngredientSpawner) ? FillRandomlyAndReturn(new IngredientSpawner(), random) : null;
            if (value != null) property.SetValue(record, value);
        }
    }

    /// <summary>
    /// The order of the cases matters: a string is also an IEnumerable and must be taken first, and
    /// definitions and skins are reduced to their names before the last case would walk through
    /// their properties. The invariant culture keeps the number format independent of the
    /// computer's settings.
    /// </summary>
    private static string DescribeProperties(object? value) => value switch
    {
        null => "null",
        string or Enum or ValueType => Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture)!,
        MechanicDefinition definition => definition.name,
        MechanicSkin skin => skin.name,
        IEnumerable list => "[" + string.Join("\n", list.Cast<object?>().Select(DescribeProperties)) + "]",
        _ => string.Join(" ", value.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance)
            .Where(property =>
                property.SetMethod != null && property.GetIndexParameters().Length == 0 && property.Name != nameof(LevelData.TargetCounters))
            .Select(property => $"{property.Name}:{DescribeProperties(property.GetValue(value))}")),
    };
}
