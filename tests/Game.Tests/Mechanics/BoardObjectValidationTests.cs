/*
 * Checks what LevelValidator and MechanicValidation report for boards with placed objects, from
 * the game's own levels down to single definitions and skins. Test bodies run through RunInWorld,
 * so parsing and registry lookups happen while a world is entered. Most cases write objects as
 * level text, which CreateBoardWithObjects parses into one board whose messages are then compared
 * with the expected wording. The later tests put hand-made definitions or placements into a parsed
 * board, or pass a skin straight to ValidateSkin.
 */
namespace Tarnvik.Game.Tests.Mechanics;

public class BoardObjectValidationTests
{
    /// <summary>
    /// Only the tail of the message; each expectation adds the position and object name in front.
    /// </summary>
    private const string BlockedCellMessage = "Use empty playable cells without fixed items, blockers, spawners or teleports.";

    /// <summary>
    /// Opened once and shared by the worlds of this class. LevelNames reads it too, before a test
    /// body has entered any world.
    /// </summary>
    private static readonly Assets content = Assets.Open(AssetLoadingMode.NoImages);
    /// <summary>
    /// Gives the test a fresh world and makes it current. The two using declarations end in reverse
    /// order, so the world is left before it is disposed, even when an assertion throws.
    /// </summary>
    private static void RunInWorld(Action test)
    {
        using var world = new World(new WorldOptions { Assets = content });
        using var _ = world.Enter();
        test();
    }

    /// <summary>
    /// The prefix filter matters because the theory cuts it off and parses the rest as a number. A
    /// level added under this naming gets a case of its own without a change here.
    /// </summary>
    public static TheoryData<string> LevelNames => [.. content.ListTextNames("Levels").Where(static name => name.StartsWith("Level_"))];

    [Theory]
    [MemberData(nameof(LevelNames))]
    public void Every_level_in_the_game_passes_validation(string levelName) => RunInWorld(() =>
    {
        // "Level_12" is cut to "12" and loaded as level 12; a name with anything but a number
        // after the prefix fails here.
        var level = LoadingManager.LoadlLevel(int.Parse(levelName["Level_".Length..]));
        // The two validators say "no error" differently: FindError returns null, ValidateLevel an
        // empty list.
        Assert.Null(LevelValidator.FindError(level));
        Assert.Empty(MechanicValidation.ValidateLevel(level));
    });

    /// <summary>
    /// Splits objects at a comma followed by a space, so the comma inside a coordinate survives:
    /// "1,1 vase, 4,1 cage" becomes the lines "mechanic 1,1 vase" and "mechanic 4,1 cage". Rows in
    /// cells are separated by slashes, and the default is an empty board of six by six. Lines in
    /// extraLines follow the objects. The level has one board, and that is the one returned.
    /// </summary>
    private static FieldData CreateBoardWithObjects(string objects, string cells = "....../....../....../....../....../......", string extraLines = "") =>
        LevelFileFormat.Parse(
        $"moves 9\ncolours 4\nboard\ncells\n{cells.Replace('/', '\n')}\n\n{string.Join('\n', objects.Split(", ").Select(static text => "mechanic " + text))}\n{extraLines}", 1).fields[0];

    /// <summary>Each case contains objects as a designer writes them in a level file. If they are valid, the expected message is empty.</summary>
    [Theory]
    [InlineData("1,1 vase, 4,1 cage", "")]
    [InlineData("1,1 - ", "A placement has no definition.")]
    [InlineData("1,1 vase hits=-1", "(1,1) Porcelain vase: Invalid per-placement override.")]
    [InlineData("1,1 cupboard contents=-1", "(1,1) Cookie cupboard: Invalid container override.")]
    [InlineData("1,1 vase hits=100", "(1,1) Porcelain vase: Hits must be between 1 and 99.")]
    [InlineData("1,1 strongbox colour=5 own-colours", "(1,1) Strongbox: Required color is outside this level's generated palette.")]
    [InlineData("1,1 cover_1 hits=4", "(1,1) Rose chintz: Add one cover picture per layer, or reduce layers per cell.")]
    [InlineData("1,1 jamshelf hits=3", "(1,1) Jam shelf: Add one content picture per hit, or reduce hits per content.")]
    [InlineData("1,1 conveyor height=2", "(1,1) Jam conveyor: A moving jam shelf must be one row or one column.")]
    [InlineData("1,1 vase width=2", "(1,1) Porcelain vase: Size/direction overrides belong to blinds only.")]
    [InlineData("1,1 strawblind opens=4", "(1,1) Wafer blind: Invalid blind size or direction override.")]
    [InlineData("1,1 strawblind hits=2", "(1,1) Wafer blind: Blinds count one hit per row/column; use size and direction, not Hits override.")]
    [InlineData("1,1 carousel hits=5", "(1,1) Music carousel: A lamp panel contains 1..9 lamps, counted per accepted hit; no Hits override.")]
    [InlineData("1,1 cat hits=5", "(1,1) Persian cat: Color collection counts one completed object; its slots determine the hit count.")]
    [InlineData("1,1 bird hits=5",
        "(1,1) Nightingale: A falling bird occupies 1x1, has no hit override and counts one completed object at the exit.")]
    [InlineData("1,1 nougat hits=3",
        "(1,1) Nougat bar: A segmented bar must be 2x1 or 3x1 with Hits override = 0. Each hit releases the contacted cell.")]
    [InlineData("1,1 snail contents=2", "(1,1) Snail shell: A 1x1 rescue shell holds exactly one collectible.")]
    [InlineData("1,1 leaf contents=5", "(1,1) Leaf with ladybirds: Five to nine contents need a 3x3 container or the compact 2x2 layout.")]
    [InlineData("1,5 vase", "(1,5) Porcelain vase: Footprint leaves the board.")]
    [InlineData("1,1 vase, 1,2 comb", "(1,2) Honeycomb: Base obstacle footprints overlap. Use a Cover grid to protect content underneath.")]
    [InlineData("0,0 cover_1 width=3, 0,0 cover_1 layer=2", "")]
    [InlineData("0,0 cover_1 width=2, 1,0 cover_2 width=1 height=1", "Two covers overlap on the same layer. Select another cover layer.")]
    [InlineData("0,0 cover_1 layer=6", "Cover layer must be between 1 and 5.")]
    [InlineData("0,0 cover_1 width=6 height=6",
        "Leave at least three uncovered candy cells for opening matches. A fully hidden board cannot start normally.")]
    [InlineData("0,0 lantern relay=1, 2,0 lantern relay=2, 4,0 lantern relay=2",
        "Set a unique positive Relay order on every lantern in this chain, or use 0 on all of them.")]
    [InlineData("0,0 lantern, 2,0 lantern, 4,0 lantern", "")]
    public void An_invalid_object_placement_is_reported_with_its_exact_message(string objects, string expectedMessage) =>
        RunInWorld(() => Assert.Equal(expectedMessage, string.Join('\n', MechanicValidation.ValidateField(CreateBoardWithObjects(objects), 4))));

    /// <summary>
    /// The turtle covers columns 1 and 2 in rows 1 and 2, counted from zero. A hole in row 3 under
    /// column 1 alone ends one lane early and is reported, while a hole under both columns ends the
    /// lanes together and is accepted. The third case puts a sideways cell in the lane, and the
    /// fourth puts holes in row 2, inside the footprint itself. Only the first message is compared,
    /// so an expected null means that there is none at all.
    /// </summary>
    [Theory]
    [InlineData("....../....../....../.#..../....../......",
        "Both falling giant lanes must end together; a partial-width hole cannot fit the animal.")]
    [InlineData("....../....../....../.##.../....../......", null)]
    [InlineData("....../....../....../.<..../....../......",
        "A falling giant needs downward lanes without permanent walls, sideways flow or portals.")]
    [InlineData("....../....../.##.../....../....../......", "Falling giant footprint extends beyond its lane.")]
    public void A_giant_animal_needs_a_free_path_down_to_the_bottom_of_the_board(string cells, string? expectedMessage) =>
        RunInWorld(() => Assert.Equal(
            expectedMessage == null ? null : $"(1,1) Picnic turtle: {expectedMessage}",
                MechanicValidation.ValidateField(CreateBoardWithObjects("1,1 turtle", cells), 4).FirstOrDefault()));

    [Fact]
    public void Objects_need_empty_cells_but_covers_may_lie_on_blocks_and_pieces() => RunInWorld(() =>
    {
        // Puts a different occupant on each of the three cells that the nougat at 1,1 covers:
        // block layers, a piece and a spawner.
        const string cellLines = "layers 1,1 EmptySquare SugarSquare\npiece 2,1 colour=1\nspawner 3,1 drops=TimeBomb";
        // One message is expected per occupied cell. They are identical because each names the
        // corner of the placement, not the cell that is in the way.
        Assert.Equal([$"(1,1) Nougat bar: {BlockedCellMessage}", $"(1,1) Nougat bar: {BlockedCellMessage}", $"(1,1) Nougat bar: {BlockedCellMessage}"],
            MechanicValidation.ValidateField(CreateBoardWithObjects("1,1 nougat", extraLines: cellLines), 4));
        // The same lines under a cover must give a single message. The whole list is compared, so
        // a report for a second cell would fail the test.
        Assert.Equal([$"(1,1) Rose chintz: {BlockedCellMessage}"],
            MechanicValidation.ValidateField(CreateBoardWithObjects("1,1 cover_1", extraLines: cellLines), 4));
    });

    [Fact]
    public void Invalid_object_definitions_are_reported() => RunInWorld(() =>
    {
        MechanicSkin GetSkin(string name) => BoardObjectRegistry.FindSkin(name)!;
        (string Message, MechanicDefinition Definition)[] cases =
        [
            ("Target ID is required.", new() { targetId = " " }),
            ("Unknown target counting unit.", new() { goalUnit = (MechanicGoalUnit)Enum.GetValues<MechanicGoalUnit>().Length }),
            ("Unknown mechanic mode.", new() { mode = (MechanicMode)Enum.GetValues<MechanicMode>().Length }),
            ("CollectedContent requires Container mode.", new() { goalUnit = MechanicGoalUnit.CollectedContent }),
            ("Choose an appearance.", new() { name = "bare" }),
            ("At least one hit source must be accepted.", new() { acceptMatches = false, acceptPowerUps = false, acceptTools = false }),
            ("Alternating obstacles need both matches and power-ups.", new() { mode = MechanicMode.Alternating, acceptMatches = false }),
            ("A two-stage obstacle needs 1..5 opening hits.", new() { mode = MechanicMode.TwoStage, coverHits = 0 }),
            ("ClearedCell counting requires a cover or shelf.", new() { goalUnit = MechanicGoalUnit.ClearedCell }),
            ("Independent cell release needs a stationary shelf.", new() { releaseClearedCells = true }),
            ("Footprint must be 1..3 cells per side, or 1..9 for blinds.", new() { footprint = (4, 1) }),
            ("Falling giant requires a 2x2 single-animal container or color rescue.", new() { fallsAfterRelease = true, footprint = (2, 2) }),
            ("Compact container requires stationary Container mode, a 2x2 footprint and 1..9 contents.", new() { compactContainerLayout = true }),
        ];
        // Each case changes only the fields it names and leaves the rest of the definition at its
        // defaults. The enum cases use the number of members as a value, which is one past the
        // last member when the members count up from zero.
        foreach (var (message, definition) in cases)
        {
            // The comb only makes the text a complete board; the next line replaces the whole
            // list. Parsing again for each case keeps one definition from reaching the next.
            var board = CreateBoardWithObjects("0,0 comb");
            // The name "bare" is a marker for the one case that must have no skin. The others get
            // the vase skin, so that a missing appearance is not what they report.
            board.mechanics = [new() { definition = definition, skin = definition.name == "bare" ? null : GetSkin("vase") }];
            // Contains lets a definition break further rules besides the one under test. The
            // displayed name stays the same even in the case that sets name, so it does not come
            // from that field.
            Assert.Contains($"(0,0) Cindral box: {message}", MechanicValidation.ValidateField(board, 4));
        }
    });

    [Fact]
    public void An_object_skin_without_its_required_sprites_is_reported() => RunInWorld(() =>
    {
        // One sprite stands in for every picture, since these cases depend on which pictures are
        // present and how many, not on what they show.
        Sprite sprite = BoardObjectRegistry.FindSkin("vase")!.targetIcon!;
        // The starting point for most cases. Each "with" makes a changed copy, so pictures added
        // for one case do not show up in another.
        var iconOnlySkin = new MechanicSkin { targetIcon = sprite };
        (string? Message, string Object, MechanicSkin Skin)[] cases =
        [
            ("Independent tray pieces require Layers mode.", "comb", BoardObjectRegistry.FindSkin("puffs")!),
            ("A cover needs at least one opaque tile picture.", "cover_1", iconOnlySkin),
            ("Painted cover needs three surface pictures.", "cover_1", iconOnlySkin with { paintedCoverStages = [sprite] }),
            ("Connected cover and layer-state counts must match.", "cover_1", iconOnlySkin with
            {
                coverStages = [sprite], connectedCoverTiles = [.. Enumerable.Repeat(sprite, 32)],
            }),
            ("A shelf needs an empty frame picture.", "jamshelf", iconOnlySkin),
            ("A shelf needs one content picture for each damage stage.", "jamshelf", iconOnlySkin with
            {
                progressSprites = [sprite], collectionSprites = [sprite],
            }),
            ("A relay lantern needs a shielded picture.", "lantern", iconOnlySkin),
            ("A color rescue needs a standalone animal flight picture.", "cat", iconOnlySkin with { collectionSprites = [sprite, sprite, sprite] }),
            ("Food bowl count must equal the number of collection slots.", "cat", BoardObjectRegistry.FindSkin("turtle")!),
            ("A bird needs idle, blink, wings-up and wings-down pictures.", "cage", iconOnlySkin),
            ("A container needs cover, open body and content sprites.", "snail", iconOnlySkin),
            ("A segmented bar needs one piece sprite per column, ordered left to right.", "nougat", iconOnlySkin),
            ("Resizable blinds need cloth, rail and hem textures.", "strawblind", iconOnlySkin with { blindPanel = sprite }),
            ("Blinds need one strip picture per row, from top to bottom.", "strawblind", iconOnlySkin),
            (null, "strawblind", iconOnlySkin with { blindsStates = [sprite, sprite] }),
            ("An appearance needs at least one visible sprite.", "vase", new()),
        ];
        // ValidateSkin returns one message, or null when it accepts the skin. The blinds show
        // both: the icon alone is told to add strip pictures, cloth without rail and hem is told
        // to add textures, and two strip pictures are enough to pass.
        foreach (var (message, name, skin) in cases)
            Assert.Equal(message, MechanicValidation.ValidateSkin(BoardObjectRegistry.FindObjectDefinition(name)!, skin));
    });

    [Fact]
    public void Level_errors_name_their_board_and_include_conflicting_goals() => RunInWorld(() =>
    {
        // Each call creates a new definition object with the same target ID, which is what sets
        // off the message about different definitions sharing an ID.
        MechanicPlacement CreatePlacement(string group, MechanicGoalUnit unit) =>
            new() { definition = new() { targetId = "same", targetGroup = group, goalUnit = unit }, skin = BoardObjectRegistry.FindSkin("vase") };
        var level = new LevelData { colorLimit = 4, fields = [CreateBoardWithObjects("0,0 vase hits=-1"), CreateBoardWithObjects("0,0 comb")] };
        // No position is given, so the placement lands on 0,0, where the vase already stands, and
        // the overlap is reported for board 1.
        level.fields[0].mechanics.Add(CreatePlacement("", MechanicGoalUnit.CompletedObject));
        // Replaces the comb, so board 2 holds only the definition that competes with the one on
        // board 1.
        level.fields[1].mechanics = [CreatePlacement("same", MechanicGoalUnit.AcceptedStep)];
        level.fields[1].mechanicsSchemaVersion = 2;
        // Messages of the boards come first, numbered from 1 although the list starts at 0, and
        // those about the whole level follow without a board name. The placement on board 1 has an
        // empty group, yet it must clash with group "same", which equals its target ID.
        Assert.Equal(
        [
            "Board 1: (0,0) Porcelain vase: Invalid per-placement override.",
            "Board 1: (0,0) Cindral box: Base obstacle footprints overlap. Use a Cover grid to protect content underneath.",
            "Board 2: Unsupported mechanic data version: 2",
            "Different definitions share target ID same. Reuse one definition for skins, or assign a new ID.",
            "Shared target group mixes incompatible counting units: same",
        ], MechanicValidation.ValidateLevel(level));
    });
}
