using Tarnvik.Board;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Pieces;

/// <summary>A kind of piece as its pool makes it.</summary>
/// <param name="Name">What the pool and the levels call it.</param>
/// <param name="PieceType">What it is.</param>
/// <param name="CreateItem">Makes the component that acts for it.</param>
/// <param name="SpriteNamePattern">Its picture in each colour; "#" stands for the number of the colour.</param>
public sealed record PieceTemplate(string Name, ItemsTypes PieceType, Func<Item> CreateItem, string SpriteNamePattern)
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
    public int MaxPiecesOnBoard { get; init; } = 2;

    /// <summary>What else its object needs.</summary>
    public Func<Component>? CreateAdditionalComponent { get; init; }

    /// <summary>What must be matched to earn it.</summary>
    public SpecialMatchPattern[] MatchPatterns { get; init; } = [];
}

/// <summary>All pieces that a pool can make, and what their kinds can do.</summary>
public static class PieceTemplates
{
    /// <summary>The scale of a piece on the board. Its drawing makes up for it, so that it fills a cell.</summary>
    public const float PieceObjectScale = 0.42f;

    public const int PieceColorCount = 6;

    public static readonly PieceTemplate[] AllTemplates =
    [
        new("Item", NONE, () => new ItemSimple(), "item_0#"),
        new("MULTICOLOR", MULTICOLOR, () => new ItemMulticolor(), "multicolor")
        {
            Combinable = false,
            MatchPatterns = [new(MULTICOLOR, 1, "XXXXX")],
        },
        new("PACKAGE", PACKAGE, () => new ItemPackage(), "item_0#_wrapped")
        {
            CreateAdditionalComponent = static () => new ItemDestroyAnimation(),
            MatchPatterns =
            [
                new(PACKAGE, 2, "XXX", "X..", "X.."),
                new(PACKAGE, 2, "XXX", ".X.", ".X."),
                new(PACKAGE, 2, ".X.", "XXX", ".X."),
            ],
        },
        new("VERTICAL_STRIPED", VERTICAL_STRIPED, () => new ItemStriped(), "item_0#_stripes_vert")
        {
            MatchPatterns = [new(VERTICAL_STRIPED, 3, "X", "X", "X", "X")],
        },
        new("HORIZONTAL_STRIPED", HORIZONTAL_STRIPED, () => new ItemStriped(), "item_0#_stripes_horiz")
        {
            MatchPatterns = [new(HORIZONTAL_STRIPED, 4, "XXXX")],
        },
        new("MARMALADE", MARMALADE, () => new ItemMarmalade(), "item_0#_bear")
        {
            MatchPatterns = [new(MARMALADE, 5, "XX", "XX")],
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
    public static readonly SpecialMatchPattern[] MatchPatterns =
        [.. AllTemplates.SelectMany(static template => template.MatchPatterns).OrderBy(static shape => shape.Priority).ThenByDescending(static shape => shape.EarnedSpecialType)];

    private static readonly Dictionary<string, PieceTemplate> templatesByName = AllTemplates.ToDictionary(static template => template.Name);
    private static readonly PerWorldValue<Dictionary<string, List<SpritePerLevel>>> spritesByTemplateName = new(() => []);

    public static PieceTemplate? FindTemplate(string name) => templatesByName.GetValueOrDefault(name);

    /// <summary>The name of the template for a kind.</summary>
    public static string GetTemplateName(ItemsTypes pieceType) => pieceType == NONE ? "Item" : Enum.GetName(pieceType)!;

    /// <summary>How early a kind's shape is tried: of a pair the lower one is drawn in front.</summary>
    public static int GetMatchPriority(ItemsTypes pieceType) =>
        Array.Find(MatchPatterns, shape => shape.EarnedSpecialType == pieceType)?.Priority ?? 100;

    /// <summary>A new piece, not yet in the scene.</summary>
    public static SceneObject CreatePiece(PieceTemplate template)
    {
        var item = template.CreateItem();
        item.ApplyTemplate(template);
        var renderer = new SpriteRenderer { Sprite = GetSpritesPerLevel(template)[0].Sprites[0] };
        var spriteObject = new SceneObject("Sprite") { Scale = new Vector2(1 / PieceObjectScale), Components = [renderer] };
        if (template.PieceType == TimeBomb) spriteObject.Add(itemTimeBomb.CreateTimerLabel(renderer));
        var piece = new SceneObject(template.Name)
        {
            Scale = new Vector2(PieceObjectScale),
            Components = [item, new IColorableComponent { Sprites = GetSpritesPerLevel(template) }, PieceAnimations.CreatePieceAnimator()],
            // The outer node belongs to the animations, which leave it at scale 1.
            Children = [new SceneObject("Body") { Children = [spriteObject] }],
        };
        if (template.CreateAdditionalComponent is { } createAdditionalComponent) piece.Add(createAdditionalComponent());
        return piece;
    }

    /// <summary>The pictures of a template: "Item" for the plain pieces.</summary>
    public static IReadOnlyList<Sprite> GetSprites(string templateName) => GetSpritesPerLevel(templatesByName[templateName])[0].Sprites;

    private static PieceTemplate CreateIngredientTemplate(string name, string spriteName) => new(name, INGREDIENT, () => new ItemIngredient(), spriteName)
    {
        Combinable = false,
        CombinableWithBonus = false,
        ActivateByExplosion = false,
        MaxPiecesOnBoard = 3,
    };

    private static List<SpritePerLevel> GetSpritesPerLevel(PieceTemplate template)
    {
        if (spritesByTemplateName.Value.TryGetValue(template.Name, out var cachedSprites)) return cachedSprites;
        var colors = template.SpriteNamePattern.Contains('#') ? PieceColorCount : 1;
        var colorSprites = new Sprite[colors];
        for (var i = 0; i < colors; i++) colorSprites[i] = World.Current.Assets.GetSprite(template.SpriteNamePattern.Replace('#', (char)('1' + i)));
        return spritesByTemplateName.Value[template.Name] = [new SpritePerLevel(1, colorSprites)];
    }
}
