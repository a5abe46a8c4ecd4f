/*
 * Checks the validation of levels from both sides: the game's own levels must pass, and
 * deliberately broken ones must give exactly the expected messages. CreateBoard turns a short list
 * of placements into level text and parses it, so most mistakes are made in the same format that
 * designers write. Definitions and skins that can't be written there are built in code and put on
 * a board or passed to ValidateSkin. The tests run inside RunInWorld, which makes the content
 * available to the name lookups.
 */
namespace Tarnvik.Game.Tests.Mechanics;

public class ValidationTests
{
    private const string BlockedCellMessage = "Use empty playable cells without fixed items, blockers, spawners or teleports.";

    private static readonly Assets content = Assets.Open(AssetMode.NoPictures);
    /// <summary>
    /// The test runs while the world is entered. Afterwards the scope is closed first and the world
    /// second, because using declarations are disposed in reverse order. A failed assertion passes
    /// through and still cleans up.
    /// </summary>
    private static void RunInWorld(Action test)
    {
        using var world = new World(new WorldSetup { Assets = content });
        using var _ = world.Enter();
        test();
    }

    /// <summary>
    /// Taken from the content, so a new level file is checked without a change here. What follows
    /// "Level_" must be a whole number, or the test fails in int.Parse.
    /// </summary>
    public static TheoryData<string> LevelNames => [.. content.ListTexts("Levels").Where(static name => name.StartsWith("Level_"))];

    [Theory]
    [MemberData(nameof(LevelNames))]
    public void Every_level_of_the_game_is_sound(string name) => RunInWorld(() =>
    {
        var level = LoadingManager.LoadlLevel(int.Parse(name["Level_".Length..]));
        // Two validators share the work: this one returns a single error or null, the next a list
        // that is empty when the objects are in order.
        Assert.Null(LevelValidator.FindError(level));
        Assert.Empty(MechanicValidation.ValidateLevel(level));
    });

    /// <summary>
    /// Rows of cells are separated by "/" and placements by a comma with a space. "1,1 vase, 4,1
    /// cage" becomes the lines "mechanic 1,1 vase" and "mechanic 4,1 cage", so a position must be
    /// written without a space. The text in below follows the placements as it is and can hold
    /// layers, pieces or spawners. Only the first board of the parsed level is returned.
    /// </summary>
    private static FieldData CreateBoard(string mechanics, string cells = "....../....../....../....../....../......", string below = "") =>
        LevelText.Parse(
        $"moves 9\ncolours 4\nboard\ncells\n{cells.Replace('/', '\n')}\n\n{string.Join('\n', mechanics.Split(", ").Select(static one => "mechanic " + one))}\n{below}", 1).fields[0];

    /// <summary>What a designer can get wrong in the file of a level.</summary>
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
    public void Messages_are_exact(string mechanics, string message) =>
        RunInWorld(() => Assert.Equal(message, string.Join('\n', MechanicValidation.ValidateField(CreateBoard(mechanics), 4))));

    /// <summary>
    /// The turtle stands at 1,1 and covers columns 1 and 2 in rows 1 and 2. A hole below only one
    /// of these columns is refused, while a hole below both in row 3 is accepted, since both lanes
    /// end at the same height. In the last row of data the holes are in row 2, under the animal
    /// itself. An accepted board gives no messages, so FirstOrDefault returns null.
    /// </summary>
    [Theory]
    [InlineData("....../....../....../.#..../....../......",
        "Both falling giant lanes must end together; a partial-width hole cannot fit the animal.")]
    [InlineData("....../....../....../.##.../....../......", null)]
    [InlineData("....../....../....../.<..../....../......",
        "A falling giant needs downward lanes without permanent walls, sideways flow or portals.")]
    [InlineData("....../....../.##.../....../....../......", "Falling giant footprint extends beyond its lane.")]
    public void Giants_need_a_way_down(string cells, string? message) =>
        RunInWorld(() => Assert.Equal(
            message == null ? null : $"(1,1) Picnic turtle: {message}",
                MechanicValidation.ValidateField(CreateBoard("1,1 turtle", cells), 4).FirstOrDefault()));

    [Fact]
    public void Objects_need_plain_ground_and_covers_almost_any() => RunInWorld(() =>
    {
        // Each line spoils one cell of the three-cell bar: layers at column 1, a coloured piece at
        // column 2 and a spawner at column 3.
        const string below = "layers 1,1 EmptySquare SugarSquare\npiece 2,1 colour=1\nspawner 3,1 drops=TimeBomb";
        // One message comes for each spoiled cell, and all three name the position of the
        // placement, not that of the cell.
        Assert.Equal([$"(1,1) Nougat bar: {BlockedCellMessage}", $"(1,1) Nougat bar: {BlockedCellMessage}", $"(1,1) Nougat bar: {BlockedCellMessage}"],
            MechanicValidation.ValidateField(CreateBoard("1,1 nougat", below: below), 4));
        // On the same ground, the cover gets a single message.
        Assert.Equal([$"(1,1) Rose chintz: {BlockedCellMessage}"], MechanicValidation.ValidateField(CreateBoard("1,1 cover_1", below: below), 4));
    });

    /// <summary>What can be wrong with an object itself.</summary>
    [Fact]
    public void Definitions_are_checked_too() => RunInWorld(() =>
    {
        // Serves the cases below, each of which sets just the properties that break its rule and
        // leaves the rest at their defaults. For an unknown unit or mode, the number of enum
        // values is cast to the enum, which gives a value after the last one.
        MechanicSkin Skin(string name) => MechanicAssets.FindSkin(name)!;
        (string Message, MechanicDefinition What)[] cases =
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
        foreach (var (message, what) in cases)
        {
            // The comb only makes the board parse and is replaced in the next line. Each case gets
            // a fresh board, so that no definition is left over from the one before.
            var board = CreateBoard("0,0 comb");
            // All cases but "bare" wear the vase's skin, so a missing appearance can't be the
            // problem. The position isn't set and therefore is 0,0, as the expected prefix says.
            board.mechanics = [new() { definition = what, skin = what.name == "bare" ? null : Skin("vase") }];
            // Contains is used because one definition can break several rules at once, such as a
            // wrong mode together with an unsuitable skin.
            Assert.Contains($"(0,0) Cindral box: {message}", MechanicValidation.ValidateField(board, 4));
        }
    });

    [Fact]
    public void Looks_must_have_the_pictures_of_their_object() => RunInWorld(() =>
    {
        // One real picture stands for any other, because these cases depend on which pictures are
        // present and how many, not on what they show.
        Sprite picture = MechanicAssets.FindSkin("vase")!.targetIcon!;
        // The cases copy this skin and add some of the pictures that their object needs, which
        // leads the validation to the next missing one. For example, an empty jamshelf skin lacks
        // its frame; with one progress picture and one collection picture, the complaint is about
        // the damage stages instead.
        var bare = new MechanicSkin { targetIcon = picture };
        (string? Message, string Object, MechanicSkin Skin)[] cases =
        [
            ("Independent tray pieces require Layers mode.", "comb", MechanicAssets.FindSkin("puffs")!),
            ("A cover needs at least one opaque tile picture.", "cover_1", bare),
            ("Painted cover needs three surface pictures.", "cover_1", bare with { paintedCoverStages = [picture] }),
            ("Connected cover and layer-state counts must match.", "cover_1", bare with
            {
                coverStages = [picture], connectedCoverTiles = [.. Enumerable.Repeat(picture, 32)],
            }),
            ("A shelf needs an empty frame picture.", "jamshelf", bare),
            ("A shelf needs one content picture for each damage stage.", "jamshelf", bare with
            {
                progressSprites = [picture], collectionSprites = [picture],
            }),
            ("A relay lantern needs a shielded picture.", "lantern", bare),
            ("A color rescue needs a standalone animal flight picture.", "cat", bare with { collectionSprites = [picture, picture, picture] }),
            ("Food bowl count must equal the number of collection slots.", "cat", MechanicAssets.FindSkin("turtle")!),
            ("A bird needs idle, blink, wings-up and wings-down pictures.", "cage", bare),
            ("A container needs cover, open body and content sprites.", "snail", bare),
            ("A segmented bar needs one piece sprite per column, ordered left to right.", "nougat", bare),
            ("Resizable blinds need cloth, rail and hem textures.", "strawblind", bare with { blindPanel = picture }),
            ("Blinds need one strip picture per row, from top to bottom.", "strawblind", bare),
            (null, "strawblind", bare with { blindsStates = [picture, picture] }),
            ("An appearance needs at least one visible sprite.", "vase", new()),
        ];
        // ValidateSkin returns one message, or null for a suitable skin. The strawblind shows
        // both: without strips it is refused, and with two it passes.
        foreach (var (message, name, skin) in cases) Assert.Equal(message, MechanicValidation.ValidateSkin(MechanicAssets.FindDefinition(name)!, skin));
    });

    [Fact]
    public void Boards_are_named_and_goals_shared_only_by_equals() => RunInWorld(() =>
    {
        // Each call makes a new definition with the same target ID. That is what the check for
        // shared IDs looks for, since it wants one definition to be reused.
        MechanicPlacement Made(string group, MechanicGoalUnit unit) =>
            new() { definition = new() { targetId = "same", targetGroup = group, goalUnit = unit }, skin = MechanicAssets.FindSkin("vase") };
        var level = new LevelData { colorLimit = 4, fields = [CreateBoard("0,0 vase hits=-1"), CreateBoard("0,0 comb")] };
        // This placement has no position of its own and lands on 0,0, where the vase already
        // stands. Board 1 therefore reports an overlap besides the wrong hits.
        level.fields[0].mechanics.Add(Made("", MechanicGoalUnit.CompletedObject));
        // Replaces the comb, so that both boards hold a definition with the ID "same" but count it
        // in different units.
        level.fields[1].mechanics = [Made("same", MechanicGoalUnit.AcceptedStep)];
        level.fields[1].mechanicsSchemaVersion = 2;
        // The order is part of the check: first the problems of each board, with its number
        // counted from 1, then those that show only when the boards are compared.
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
