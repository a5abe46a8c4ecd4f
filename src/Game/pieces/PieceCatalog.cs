using Tarnvik.Board;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Pieces;

/// <summary>Describes a kind of piece, so that the pool can create pieces of that kind.</summary>
/// <param name="Name">The name of the kind in the pool and in level files.</param>
/// <param name="PieceType">The kind as an enum value. All fruits have the same value, although each fruit has its own template.</param>
/// <param name="CreateItem">Creates the component with the behaviour of this kind.</param>
/// <param name="SpriteNamePattern">The name of the sprite. "#" stands for the number of the colour, from 1 to 6.</param>
public sealed record PieceTemplate(string Name, ItemsTypes PieceType, Func<Item> CreateItem, string SpriteNamePattern)
{
    /// <summary>True if the piece can be part of a match.</summary>
    public bool Combinable { get; init; } = true;

    /// <summary>If true, the player can swap this piece with some special pieces, such as a colour bomb, without making a match.</summary>
    public bool CombinableWithBonus { get; init; } = true;

    /// <summary>True if hits and explosions can destroy the piece.</summary>
    public bool ActivateByExplosion { get; init; } = true;

    /// <summary>True if a match next to the piece destroys it.</summary>
    public bool DestroyByNeighbour { get; init; }

    /// <summary>
    /// For fruits, the maximum number on the board. For plain pieces, the maximum number with a time bonus. Other kinds of pieces ignore this value.
    /// </summary>
    public int MaxPiecesOnBoard { get; init; } = 2;

    /// <summary>Creates the additional component that some kinds of pieces need, such as <see cref="ItemDestroyAnimation"/> for wrapped pieces.</summary>
    public Func<Component>? CreateAdditionalComponent { get; init; }

    /// <summary>The shapes of matches that create this special piece, such as five in a row. Empty if no match creates the piece.</summary>
    public SpecialMatchPattern[] PatternsThatCreatePiece { get; init; } = [];
}

public static class PieceCatalog
{
    /// <summary>The scale of each piece's object. Child objects that must keep their size divide their own scale by this number.</summary>
    public const float PieceObjectScale = 0.42f;

    public const int PieceColorCount = 6;

    public static readonly PieceTemplate[] AllTemplates =
    [
        new("Item", NONE, () => new ItemSimple(), "item_0#"),
        new("MULTICOLOR", MULTICOLOR, () => new ItemMulticolor(), "multicolor")
        {
            Combinable = false,
            PatternsThatCreatePiece = [new(MULTICOLOR, 1, "XXXXX")],
        },
        new("PACKAGE", PACKAGE, () => new ItemPackage(), "item_0#_wrapped")
        {
            CreateAdditionalComponent = static () => new ItemDestroyAnimation(),
            PatternsThatCreatePiece =
            [
                new(PACKAGE, 2, "XXX", "X..", "X.."),
                new(PACKAGE, 2, "XXX", ".X.", ".X."),
                new(PACKAGE, 2, ".X.", "XXX", ".X."),
            ],
        },
        new("VERTICAL_STRIPED", VERTICAL_STRIPED, () => new ItemStriped(), "item_0#_stripes_vert")
        {
            PatternsThatCreatePiece = [new(VERTICAL_STRIPED, 3, "X", "X", "X", "X")],
        },
        new("HORIZONTAL_STRIPED", HORIZONTAL_STRIPED, () => new ItemStriped(), "item_0#_stripes_horiz")
        {
            PatternsThatCreatePiece = [new(HORIZONTAL_STRIPED, 4, "XXXX")],
        },
        new("MARMALADE", MARMALADE, () => new ItemMarmalade(), "item_0#_bear")
        {
            PatternsThatCreatePiece = [new(MARMALADE, 5, "XX", "XX")],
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

    /// <summary>The shapes of all matches that create a special piece, in the order in which the game looks for them.</summary>
    public static readonly SpecialMatchPattern[] AllSpecialMatchPatterns =
        [.. AllTemplates.SelectMany(static template => template.PatternsThatCreatePiece).OrderBy(static shape => shape.Priority)
            .ThenByDescending(static shape => shape.EarnedSpecialType)];

    private static readonly Dictionary<string, PieceTemplate> templatesByName = AllTemplates.ToDictionary(static template => template.Name);
    private static readonly PerWorldValue<Dictionary<string, List<SpritePerLevel>>> spritesByTemplateName = new(() => []);

    public static PieceTemplate? FindTemplate(string name) => templatesByName.GetValueOrDefault(name);

    public static string GetTemplateName(ItemsTypes pieceType) => pieceType == NONE ? "Item" : Enum.GetName(pieceType)!;

    /// <summary>Returns the priority of matches that create this special piece. 1 is the highest. 100 means that no match creates the piece.</summary>
    public static int GetMatchPatternPriority(ItemsTypes pieceType) =>
        Array.Find(AllSpecialMatchPatterns, shape => shape.EarnedSpecialType == pieceType)?.Priority ?? 100;

    /// <summary>Creates a piece with its sprite and animations. The caller adds it to the scene.</summary>
    public static SceneObject CreatePiece(PieceTemplate template)
    {
        var item = template.CreateItem();
        item.ApplyTemplate(template);
        var renderer = new SpriteRenderer { Sprite = GetOrLoadSprites(template)[0].Sprites[0] };
        var spriteObject = new SceneObject("Sprite") { Scale = new Vector2(1 / PieceObjectScale), Components = [renderer] };
        if (template.PieceType == TimeBomb) spriteObject.Add(itemTimeBomb.CreateTimerLabel(renderer));
        var piece = new SceneObject(template.Name)
        {
            Scale = new Vector2(PieceObjectScale),
            Components = [item, new IColorableComponent { Sprites = GetOrLoadSprites(template) }, PieceAnimations.CreatePieceAnimator()],
            // Animations overwrite the scale of "Body", so the sprite needs an inner object with its own scale.
            Children = [new SceneObject("Body") { Children = [spriteObject] }],
        };
        if (template.CreateAdditionalComponent is { } createAdditionalComponent) piece.Add(createAdditionalComponent());
        return piece;
    }

    /// <summary>The sprites of a template in all colours. The template of plain pieces is called "Item".</summary>
    public static IReadOnlyList<Sprite> GetSprites(string templateName) => GetOrLoadSprites(templatesByName[templateName])[0].Sprites;

    private static PieceTemplate CreateIngredientTemplate(string name, string spriteName) => new(name, INGREDIENT, () => new ItemIngredient(), spriteName)
    {
        Combinable = false,
        CombinableWithBonus = false,
        ActivateByExplosion = false,
        MaxPiecesOnBoard = 3,
    };

    private static List<SpritePerLevel> GetOrLoadSprites(PieceTemplate template)
    {
        if (spritesByTemplateName.Value.TryGetValue(template.Name, out var cachedSprites)) return cachedSprites;
        var colors = template.SpriteNamePattern.Contains('#') ? PieceColorCount : 1;
        var colorSprites = new Sprite[colors];
        for (var i = 0; i < colors; i++) colorSprites[i] = World.Current.Assets.GetSprite(template.SpriteNamePattern.Replace('#', (char)('1' + i)));
        return spritesByTemplateName.Value[template.Name] = [new SpritePerLevel(1, colorSprites)];
    }
}
