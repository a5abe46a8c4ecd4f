using Tarnvik.Board;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Pieces;

/// <summary>A kind of piece as its pool makes it.</summary>
/// <param name="Name">What the pool and the levels call it.</param>
/// <param name="Kind">What it is.</param>
/// <param name="CreateItem">Makes the component that acts for it.</param>
/// <param name="SpriteNamePattern">Its picture in each colour; "#" stands for the number of the colour.</param>
public sealed record PieceTemplate(string Name, ItemsTypes Kind, Func<Item> CreateItem, string SpriteNamePattern)
{
    /// <summary>Takes part in matches and pairs.</summary>
    public bool Combinable { get; init; } = true;

    /// <summary>A swap with a special piece sets the pair off.</summary>
    public bool CombinableWithBonus { get; init; } = true;

    /// <summary>Hits and blasts destroy it.</summary>
    public bool ActivateByExplosion { get; init; } = true;

    /// <summary>Breaks when something beside it is matched.</summary>
    public bool DestroyByNeighbour { get; init; }

    /// <summary>How many a board may hold at once; for plain pieces: how many may carry a +5.</summary>
    public int MaxOnBoard { get; init; } = 2;

    /// <summary>What else its object needs.</summary>
    public Func<Component>? CreateExtraComponent { get; init; }

    /// <summary>What must be matched to earn it.</summary>
    public MatchPattern[] Shapes { get; init; } = [];
}

/// <summary>All pieces that a pool can make, and what their kinds can do.</summary>
public static class PieceTemplates
{
    /// <summary>The scale of a piece on the board. Its drawing makes up for it, so that it fills a cell.</summary>
    public const float PieceScale = 0.42f;

    public const int ColorCount = 6;

    public static readonly PieceTemplate[] All =
    [
        new("Item", NONE, () => new ItemSimple(), "item_0#"),
        new("MULTICOLOR", MULTICOLOR, () => new ItemMulticolor(), "multicolor")
        {
            Combinable = false,
            Shapes = [new(MULTICOLOR, 1, "XXXXX")],
        },
        new("PACKAGE", PACKAGE, () => new ItemPackage(), "item_0#_wrapped")
        {
            CreateExtraComponent = static () => new ItemDestroyAnimation(),
            Shapes =
            [
                new(PACKAGE, 2, "XXX", "X..", "X.."),
                new(PACKAGE, 2, "XXX", ".X.", ".X."),
                new(PACKAGE, 2, ".X.", "XXX", ".X."),
            ],
        },
        new("VERTICAL_STRIPED", VERTICAL_STRIPED, () => new ItemStriped(), "item_0#_stripes_vert")
        {
            Shapes = [new(VERTICAL_STRIPED, 3, "X", "X", "X", "X")],
        },
        new("HORIZONTAL_STRIPED", HORIZONTAL_STRIPED, () => new ItemStriped(), "item_0#_stripes_horiz")
        {
            Shapes = [new(HORIZONTAL_STRIPED, 4, "XXXX")],
        },
        new("MARMALADE", MARMALADE, () => new ItemMarmalade(), "item_0#_bear")
        {
            Shapes = [new(MARMALADE, 5, "XX", "XX")],
        },
        new("TimeBomb", TimeBomb, () => new itemTimeBomb(), "item_0#_timebomb") { CombinableWithBonus = false },
        new("SPIRAL", SPIRAL, () => new ItemSpiral(), "spiral")
        {
            Combinable = false,
            CombinableWithBonus = false,
            DestroyByNeighbour = true,
        },
        CreateIngredientTemplate("Ingredient1", "ingredient_01"),
        CreateIngredientTemplate("Ingredient2", "ingredient_02"),
        CreateIngredientTemplate("INGREDIENT", "ingredient_01"),
    ];

    /// <summary>Every shape that earns a special piece, in the order in which they are tried.</summary>
    public static readonly MatchPattern[] MatchPatterns =
        [.. All.SelectMany(static template => template.Shapes).OrderBy(static shape => shape.Priority).ThenByDescending(static shape => shape.SpecialType)];

    private static readonly Dictionary<string, PieceTemplate> byName = All.ToDictionary(static template => template.Name);
    private static readonly WorldLocal<Dictionary<string, List<SpritePerLevel>>> sprites = new(() => []);

    public static PieceTemplate? Find(string name) => byName.GetValueOrDefault(name);

    /// <summary>The name of the template for a kind.</summary>
    public static string NameOf(ItemsTypes kind) => kind == NONE ? "Item" : Enum.GetName(kind)!;

    /// <summary>How early a kind's shape is tried: of a pair the lower one is drawn in front.</summary>
    public static int PriorityOf(ItemsTypes kind) =>
        Array.Find(MatchPatterns, shape => shape.SpecialType == kind)?.Priority ?? 100;

    /// <summary>A new piece, not yet in the scene.</summary>
    public static SceneObject CreatePiece(PieceTemplate template)
    {
        var item = template.CreateItem();
        item.ApplyTemplate(template);
        var picture = new SpriteRenderer { Sprite = SpritesOf(template)[0].Sprites[0] };
        var drawing = new SceneObject("Sprite") { Scale = new Vector2(1 / PieceScale), Components = [picture] };
        if (template.Kind == TimeBomb) drawing.Add(itemTimeBomb.CreateTimerLabel(picture));
        var piece = new SceneObject(template.Name)
        {
            Scale = new Vector2(PieceScale),
            Components = [item, new IColorableComponent { Sprites = SpritesOf(template) }, PieceAnimations.CreateAnimator()],
            // The outer node belongs to the animations, which leave it at scale 1.
            Children = [new SceneObject("Body") { Children = [drawing] }],
        };
        if (template.CreateExtraComponent is { } extra) piece.Add(extra());
        return piece;
    }

    /// <summary>The pictures of a template: "Item" for the plain pieces.</summary>
    public static IReadOnlyList<Sprite> Sprites(string name) => SpritesOf(byName[name])[0].Sprites;

    private static PieceTemplate CreateIngredientTemplate(string name, string sprite) => new(name, INGREDIENT, () => new ItemIngredient(), sprite)
    {
        Combinable = false,
        CombinableWithBonus = false,
        ActivateByExplosion = false,
        MaxOnBoard = 3,
    };

    private static List<SpritePerLevel> SpritesOf(PieceTemplate template)
    {
        if (sprites.Value.TryGetValue(template.Name, out var found)) return found;
        var colors = template.SpriteNamePattern.Contains('#') ? ColorCount : 1;
        var pictures = new Sprite[colors];
        for (var i = 0; i < colors; i++) pictures[i] = World.Current.Assets.Sprite(template.SpriteNamePattern.Replace('#', (char)('1' + i)));
        return sprites.Value[template.Name] = [new SpritePerLevel(1, pictures)];
    }
}
