/*
 * Turns the data of a board into short lines of advice. FindTopics looks up the placed objects
 * with GetTopic, then tests the topicsWithConditions table from its end to its start; it is lazy,
 * so the tests run while the caller enumerates. A condition has up to two halves: one reads the
 * level's data to decide whether a topic applies, the other reads the running level to decide
 * whether it still helps. FindTopics copies the second half into the topic it returns. Special
 * pieces and boosters get their topics from the other GetTopic overloads.
 */
using Tarnvik.Board;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.LevelUi;

/// <summary>Something that a player meets in a level, such as an obstacle, with one line of advice.</summary>
/// <param name="Name">Part of the key that stores whether the player knows this topic.</param>
public sealed record GameplayAdviceTopic(string Name, string SpriteName, string Advice)
{
    /// <summary>If true, the advice is shown again in later levels, even if the player already knows it.</summary>
    public bool IsAlwaysShown { get; init; }

    /// <summary>
    /// Returns false once the advice is no longer useful, for example when all sugar is gone. Null if the advice is always useful, or if
    /// <see cref="LevelAdviceBar"/> itself checks whether the object or piece is still on the board.
    /// </summary>
    public Func<LevelManager, bool>? IsStillRelevant { get; init; }

    /// <summary>
    /// Set once at construction: "sugar" gives "met_sugar". Renaming a topic changes its key, so a
    /// player who knew it counts as new to it. A copy made by "with" keeps the old key even if Name
    /// is changed; FindTopics changes only IsStillRelevant, so there the two still match.
    /// </summary>
    public string Key { get; } = $"met_{Name}";
}

/// <summary>Short advice about obstacles and pieces, shown below the board when the player first meets them.</summary>
public static class GameplayAdviceTopics
{
    /// <summary>
    /// Must stand above topicsWithConditions: static fields are initialized in the order of the
    /// text, and that table reads this one. Below it, the table would hold null. The copy from
    /// FindTopics also carries the check for moveID == 0, so it is not equal to this record;
    /// compare Key or Name instead.
    /// </summary>
    public static readonly GameplayAdviceTopic RiddleLevelTopic = new(
        "riddle", "icon_puzzles", "معما: با همین چند حرکت میشود برد؛ اول خوب فکر کن")
    { IsAlwaysShown = true };

    /// <summary>
    /// AppliesToBoard sees only the level's data, so it can run without looking at the live
    /// squares. IsStillRelevant gets the manager and is asked during play. If it is left out, the
    /// topic has no end of its own, as with walls and teleports.
    /// </summary>
    private sealed record AdviceCondition(Func<LevelData, FieldData, bool> AppliesToBoard, Func<LevelManager, bool>? IsStillRelevant = null);

    /// <summary>The advice for objects on the board. The keys are the names of the objects, or of skins that change their appearance.</summary>
    private static readonly Dictionary<string, string> adviceByObjectName = new()
    {
        ["nougat"] = "کنار گز جور کن تا تکهتکه بشکند",
        ["vase"] = "چند بار کنار گلدان جور کن تا بشکند",
        ["puffs"] = "کنار جعبه جور کن؛ هر بار یک نان خامهای برمیداری",
        ["cupboard"] = "کنار گنجه جور کن تا باز شود و شیرینی بدهد",
        ["rose"] = "کنار گل جور کن تا بشکفد و پروانهها بپرند",
        ["leaf"] = "کنار برگ جور کن تا کفشدوزکها یکییکی بیدار شوند",
        ["snail"] = "چند بار کنار حلزون جور کن تا از لاکش بیرون بیاید",
        ["starpost"] = "کنار صندوقچه جور کن؛ هر بار یک ستاره میدهد",
        ["letterbox"] = "کنار صندوق پست جور کن؛ هر بار یک نامه میدهد",
        ["conveyor"] = "کنار شیشهها جور کن؛ تسمه با هر حرکت جلو میرود",
        ["jamshelf"] = "کنار هر شیشه جور کن تا جایش خالی شود",
        ["kites"] = "کنار هر بادبادک جور کن تا به هوا برود",
        ["carousel"] = "رنگ چراغها را کنار چرخفلک جور کن؛ با هر حرکت عوض میشود",
        ["strongbox"] = "رنگ قفل را کنار گاوصندوق جور کن تا باز شود",
        ["ordertray"] = "رنگهای سفارش را به ترتیب کنار سینی جور کن",
        ["salver"] = "رنگ هر لیوان را کنار سینی جور کن تا آن را برداری",
        ["gate"] = "با هر حرکت، در باز یا بسته میشود؛ کنار درِ باز جور کن",
        ["samovar"] = "چند حرکت پیاپی کنار سماور جور کن تا سرد نشود",
        ["loaf"] = "اول کنار کلهقند جور کن، بعد با مهرهٔ ویژه بشکنش",
        ["suntile"] = "یک در میان کنار کاشی جور کن و با مهرهٔ ویژه بزن",
        ["hourglass"] = "کنار ساعت جور کن؛ در هر حرکت فقط یک ضربه میخورد",
        ["comb"] = "کنار کندو جور کن تا کندوهای چسبیده هم بریزند",
        ["lantern"] = "کنار فانوس روشن جور کن تا نوبت فانوس بعدی برسد",
        ["strawblind"] = "کنار حصیر جور کن؛ هر بار کمی جمع میشود",
        ["leatherblind"] = "کنار لواشک جور کن؛ هر بار کمی جمع میشود",
        ["cover_1"] = "کنار پارچه جور کن تا جمع شود",
        ["cover_2"] = "ترمه دو لایه دارد: دو بار کنارش جور کن",
        ["cover_3"] = "مخمل سه لایه دارد: سه بار کنارش جور کن",
        ["sashwindow"] = "کنار ارسی جور کن؛ هر بار یک ردیفش بالا میرود",
        ["picnic"] = "کنار سفره جور کن تا جمع شود",
        ["cushion"] = "کوسن سه لایه دارد: سه بار کنارش جور کن",
        ["quilt"] = "لحاف دو لایه دارد: دو بار کنارش جور کن",
        ["teatray"] = "نشان هر استکان را کنار سینی جور کن تا آن را برداری",
        ["sunblind"] = "کنار پرده جور کن تا خورشید بیدار شود و بالا برود",
        ["bird"] = "زیر بلبل را خالی کن تا به خروجی برسد",
        ["cage"] = "کنار قفس جور کن تا بشکند، بعد بلبل را به خروجی برسان",
        ["nest"] = "چند حرکت پیاپی کنار لانه جور کن تا سنجاب بیاید",
        ["cat"] = "رنگ هر ظرف را کنار گربه جور کن تا سیر شود",
        ["turtle"] = "رنگهای لاکپشت را کنارش جور کن و به خروجی ببرش",
    };

    /// <summary>
    /// The images shown with the advice about these objects. Other objects use their goal icon, but the goal icon of a rose, for example, only shows a
    /// butterfly.
    /// </summary>
    private static readonly Dictionary<string, string> spriteNameByObjectName = new()
    {
        ["cupboard"] = "cupboard_cover_0",
        ["rose"] = "rose_cover_0",
        ["leaf"] = "leaf_cover_0",
        ["snail"] = "snail_cover_0",
        ["starpost"] = "starpost_body_0",
        ["letterbox"] = "letterbox_body_0",
        ["carousel"] = "carousel_body_0",
        ["cage"] = "cage_body_0",
        ["nest"] = "nest_body_0",
    };

    /// <summary>Topics that appear if their condition applies to the board. Roughly sorted by the level in which the player first meets them.</summary>
    private static readonly (GameplayAdviceTopic Topic, AdviceCondition Condition)[] topicsWithConditions =
    [
        (new("sugar", "block_sugar_1", "روی شکر جور کن تا آب شود"), CreateAdviceConditionForBlock(SquareTypes.SugarSquare)),
        (new("cherry", "ingredient_01", "زیر گیلاس را خالی کن تا از خروجی بیرون برود"), CreateAdviceConditionForGoal("Cherries")),
        (new("score", "score_goal", "امتیاز بگیر تا ستارههای نوار بالا روشن شوند"), CreateAdviceConditionForGoal("Stars")),
        (new("jelly", "block_jelly", "با مهرهای که روی ژله است جور کن تا ژله پخش شود"), CreateAdviceConditionForBlock(SquareTypes.JellyBlock)),
        (new("biscuit", "block_solid_1", "کنار بیسکویت جور کن تا بشکند"), CreateAdviceConditionForBlock(SquareTypes.SolidBlock)),
        (new("wire", "block_wire_1", "مهرهٔ پشت سیم تکان نمیخورد؛ جورش کن تا آزاد شود"), CreateAdviceConditionForBlock(SquareTypes.WireBlock)),
        (new("sugar_2", "block_sugar_2", "این شکر دو لایه دارد: دو بار رویش جور کن"), CreateAdviceConditionForBlock(SquareTypes.SugarSquare, 2)),
        (new("iron", "block_undestr", "آهن هرگز نمیشکند؛ مهرهها از کنارش میگذرند"), CreateAdviceConditionForBlock(SquareTypes.UndestrBlock)),
        (new("striped", "item_01_stripes_vert", "با چهار مهره در یک خط، مهرهٔ راهراه بساز و بترکان"), CreateAdviceConditionForGoal("Striped")),
        (new("pistachio", "ingredient_02", "زیر پسته را خالی کن تا از خروجی بیرون برود"), CreateAdviceConditionForGoal("Pistachios")),
        (new("biscuit_3", "block_solid_3", "این بیسکویت سه لایه دارد: سه بار کنارش جور کن"), CreateAdviceConditionForBlock(SquareTypes.SolidBlock, 3)),
        (new("chocolate", "block_thriving", "کنار شکلات جور کن، وگرنه با هر حرکت بیشتر میشود"), CreateAdviceConditionForBlock(SquareTypes.ThrivingBlock)),
        (new("liquorice", "spiral", "شیرینبیان جور نمیشود؛ کنارش جور کن تا بشکند"),
            CreateAdviceConditionForPiece(ItemsTypes.SPIRAL, Spawners.SpiralBlock, SquareTypes.SpiralBlock)),
        (new("wire_2", "block_wire_2", "سیم طلایی دو لایه دارد: مهرهاش را دو بار جور کن"), CreateAdviceConditionForBlock(SquareTypes.WireBlock, 2)),
        (new("clock", "plus_five_fa", "مهرهای را که این نشان را دارد جور کن تا ۵ ثانیه بگیری"),
            new(static (level, _) => level.limitType == LIMIT.TIME && !EscapeLevelRules.IsEscapeLevel(level.levelNum))),
        (new("baklava", "block_big_1", "از هر طرف کنار باقلوا جور کن تا تمام شود"), CreateAdviceConditionForBlock(SquareTypes.BigBlock)),
        (new("marshmallow", "block_marshmallow", "همهٔ شکرِ روی مارشمالو را آب کن تا بیرون بیاید"), CreateAdviceConditionForBlock(SquareTypes.Marshmallow)),
        (new("boards", "arrow_right", "کار این صفحه را تمام کن تا به صفحهٔ بعد بروی"), new(static (level, board) => board != level.fields[^1])),
        (new("wrapped", "item_01_wrapped", "با پنج مهره در دو خط که به هم میرسند، مهرهٔ بستهای بساز و بترکان"), CreateAdviceConditionForGoal("Wrapped")),
        (new("bears", "item_01_bear", "با چهار مهره به شکل مربع، خرس بساز و پروازش بده"), CreateAdviceConditionForGoal("Bears")),
        (new("colour_bombs", "multicolor", "با پنج مهره در یک خط، بمب رنگی بساز و جابهجایش کن"), CreateAdviceConditionForGoal("ColourBombs")),
        (new("teleport", "teleport_in", "مهره از یک دریچه میرود و از دریچهٔ دیگر بیرون میآید"),
            CreateAdviceConditionForCell(static cell => cell.isEnterTeleport)),
        (new("time_bomb", "item_01_timebomb", "بمب ساعتی را پیش از صفر شدن عددش جور کن"),
            CreateAdviceConditionForPiece(ItemsTypes.TimeBomb, Spawners.TimeBomb)),
        (RiddleLevelTopic, new(static (level, _) => level.IsRiddle, static manager => manager.moveID == 0)),
        (new("wall", "wall", "مهرهها از دیوار رد نمیشوند؛ راه دیگری پیدا کن"),
            CreateAdviceConditionForCell(static cell => cell.separatorIndexes.Contains(true))),
        (new("chute", "spawner", "زیر دهانه را خالی نگه دار تا بارش را بریزد"), CreateAdviceConditionForCell(static cell => cell.spawners.Count > 0)),
        (new("flow", "arrow", "اینجا مهرهها پایین نمیریزند؛ در جهت پیکانها میروند"),
            CreateAdviceConditionForCell(static cell => cell.Exists && cell.direction != Directions.Down)),
        (new("pot", "block_choco_spread", "دیگ نمیشکند و شکلات میسازد؛ دورش را پاک نگه دار"), CreateAdviceConditionForBlock(SquareTypes.ChocoSpread)),
        (new("one_way", "arrow_right", "اینجا مهرهٔ تازه نمیآید؛ وقتی کاری نماند، به صفحهٔ بعد میروی"),
            new(static (level, board) => board.switchSublevelNoMatch && board != level.fields[^1])),
        (new("feast", "score_goal", "این مرحله تا حرکت آخر ادامه دارد؛ امتیاز جمع کن"), new(static (level, _) => level.WaitForMoveOut())),
    ];

    /// <summary>
    /// Shared by both directions of stripes, so a player who has met one kind knows the other too.
    /// It must stay above specialPieceTopics, which reads it while the static fields are
    /// initialized.
    /// </summary>
    private static readonly GameplayAdviceTopic stripedPieceTopic = new(
        "made_striped", "item_01_stripes_vert", "مهرهٔ راهراه! جورش کن تا یک خط کامل را بترکاند");

    /// <summary>Advice for special pieces. Players need it early, because these pieces often appear by chance before the lessons about them.</summary>
    private static readonly Dictionary<ItemsTypes, GameplayAdviceTopic> specialPieceTopics = new()
    {
        [ItemsTypes.HORIZONTAL_STRIPED] = stripedPieceTopic,
        [ItemsTypes.VERTICAL_STRIPED] = stripedPieceTopic,
        [ItemsTypes.PACKAGE] = new("made_wrapped", "item_01_wrapped", "مهرهٔ بستهای! جورش کن تا دور و برش را بترکاند"),
        [ItemsTypes.MARMALADE] = new("made_bear", "item_01_bear", "خرس پرنده! جورش کن تا بپرد و به هدف بزند"),
        [ItemsTypes.MULTICOLOR] = new("made_colour_bomb", "multicolor", "بمب رنگی! با هر مهرهای جابهجایش کنی، آن رنگ میترکد"),
    };

    /// <summary>Returns all topics that apply to a board: first the topics about its objects, such as vases, then all others.</summary>
    public static IEnumerable<GameplayAdviceTopic> FindTopics(LevelData level, FieldData board) => board.mechanics
        .Select(GetTopic)
        .OfType<GameplayAdviceTopic>()
        .Distinct()
        // Topics from later levels come first, because the player is least likely to know them.
        .Concat(topicsWithConditions.Reverse().Where(topic => topic.Condition.AppliesToBoard(level, board))
            .Select(static topic => topic.Topic with { IsStillRelevant = topic.Condition.IsStillRelevant }));

    /// <summary>
    /// Finds the advice for a placed object, or null if it has no definition, skin, target icon or
    /// entry in adviceByObjectName. Each call creates a new record, but records compare by value,
    /// so Distinct in FindTopics reduces two equal vases to one topic. IsStillRelevant stays null
    /// here, which leaves it to the caller to check the object with IsTopicForObject.
    /// </summary>
    public static GameplayAdviceTopic? GetTopic(MechanicPlacement placement)
    {
        // The icon is required even for objects whose picture comes from spriteNameByObjectName: a
        // rose without a target icon gets no topic, although "rose_cover_0" is listed for it.
        if (placement is not { definition: { } kind, Skin: { } skin } || skin.GetTargetIcon(kind.mode) is not { } icon) return null;
        var name = GetAdviceKey(kind, skin);
        // GetAdviceKey may fall back to a definition name that has no advice, so the lookup can
        // still fail. For "rose" the picture is "rose_cover_0"; "vase" has no entry there and uses
        // the name of its target icon.
        return adviceByObjectName.TryGetValue(name, out var advice)
            ? new GameplayAdviceTopic(name, spriteNameByObjectName.GetValueOrDefault(name, icon.Name), advice)
            : null;
    }

    /// <summary>
    /// Compares names only, so the picture and the text play no part. It has to use the same
    /// GetAdviceKey as GetTopic: a topic built from the skin name "cover_2" would not be found
    /// again if this compared the definition's name.
    /// </summary>
    public static bool IsTopicForObject(MechanicPlacement placement, GameplayAdviceTopic topic) =>
        placement is { definition: { } kind, Skin: { } skin } && GetAdviceKey(kind, skin) == topic.Name;

    /// <summary>
    /// The skin wins if it has advice of its own, so "cover_2" and "cover_3" can ask for two and
    /// three matches although they may share a definition. For a skin without an entry, the
    /// definition's name is the key.
    /// </summary>
    private static string GetAdviceKey(MechanicDefinition kind, MechanicSkin skin) => adviceByObjectName.ContainsKey(skin.name) ? skin.name : kind.name;

    /// <summary>
    /// Returns null for ordinary pieces, which have no entry in the table. The topic is the shared
    /// instance from the table, not a copy.
    /// </summary>
    public static GameplayAdviceTopic? GetTopic(Item piece) => specialPieceTopics.GetValueOrDefault(piece.currentType);

    /// <summary>
    /// Compares by value, so an equal copy counts as well. The goal topic "striped" does not,
    /// although it shows the same picture as "made_striped": name and text differ.
    /// </summary>
    public static bool IsSpecialPieceTopic(GameplayAdviceTopic topic) => specialPieceTopics.ContainsValue(topic);

    /// <summary>
    /// The text of Kind becomes the topic's name and so part of its stored key; changing it makes
    /// the player's knowledge of that booster unreachable. No relevance check is attached, so the
    /// topic does not expire by itself.
    /// </summary>
    public static GameplayAdviceTopic GetTopic(Booster booster) => new(booster.Kind.ToString(), booster.SpriteName, $"{booster.Name}: {booster.Description}");

    /// <summary>
    /// Ties a topic to a goal of the level, whichever board is in play. The same string is compared
    /// with targetType in the level's data and with GetTargetName during play, so it must match
    /// both; otherwise the topic would never appear, or would count as finished at once.
    /// </summary>
    private static AdviceCondition CreateAdviceConditionForGoal(string goal) => new(
        (level, _) => level.targets.Exists(target => target.targetType == goal),
        manager =>
        {
            foreach (var counter in manager.levelData!.TargetCounters)
            {
                // The first counter with this name decides, and later ones are not read. With 3
                // left the advice stays; at 0 the goal is reached and the advice is over.
                if (counter.GetTargetName() == goal) return counter.GetCount(isForDisplay: true) > 0;
            }
            // A goal without a counter counts as done, so its advice is not shown.
            return false;
        });

    /// <summary>
    /// The topic applies if some cell has at least this many layers of the block. A board with
    /// double sugar gets both "sugar" (1) and "sugar_2" (2), with "sugar_2" first because the table
    /// is read backwards. Once no cell has two layers left, "sugar_2" ends while "sugar" goes on
    /// until the last layer is gone.
    /// </summary>
    private static AdviceCondition CreateAdviceConditionForBlock(SquareTypes kind, int layers = 1) => new(
        (_, board) => LevelGoalInfo.GetMaxLayersPerCell(board, kind) >= layers,
        manager =>
        {
            // Needs a loaded field: it walks the live squares, not the level's data, because only
            // they show what has been broken so far.
            foreach (var cell in manager.field!.squaresArray)
            {
                // Squares that hold an object are skipped, so layers there do not keep the advice
                // alive. One other square with enough layers is sufficient, and the search stops
                // at it.
                if (cell.Mechanic == null && CountLayers(cell, kind) >= layers) return true;
            }
            return false;
        });

    /// <summary>
    /// Counts the layers of one type that are still intact. Destroyed layers have to be left out,
    /// since they can still be in subSquares: two sugar layers, one of them destroyed, count as 1,
    /// which ends "sugar_2" but not "sugar".
    /// </summary>
    private static int CountLayers(Square cell, SquareTypes kind)
    {
        var count = 0;
        foreach (var layer in cell.subSquares) count += layer.type == kind && !layer.IsDestroyed ? 1 : 0;
        return count;
    }

    /// <param name="block">The type of block that stands for this piece in some level files. Null if no level file contains the piece as a block.</param>
    private static AdviceCondition CreateAdviceConditionForPiece(ItemsTypes piece, Spawners spawner, SquareTypes? block = null) => new(
        (_, board) => board.levelSquares.Any(cell => cell.item?.ItemType == piece || cell.blocks.Exists(layer => layer.squareType == block)
            || cell.spawners.Exists(chute => chute.SpawnersType == spawner || chute.SpawnersType_2 == spawner)),
        manager =>
        {
            // Asks for less than the first half does. A board qualifies by a piece, a block or a
            // chute that can drop the piece, but here only pieces lying on the squares count.
            // While a chute has dropped none the answer is false, and it becomes true again when
            // one arrives, so callers should ask again rather than keep the answer.
            foreach (var cell in manager.field!.squaresArray)
            {
                // An empty square has no item; the comparison with null is then false and the
                // search goes on.
                if (cell.Item?.currentType == piece) return true;
            }
            return false;
        });

    /// <summary>
    /// One matching cell in the level's data is enough. For "flow", a single existing cell whose
    /// direction is not Down brings up the advice. There is no second half, so the topic stays
    /// relevant for as long as the board is played.
    /// </summary>
    private static AdviceCondition CreateAdviceConditionForCell(Func<SquareBlocks, bool> isMatch) => new((_, board) => board.levelSquares.Any(isMatch));
}
