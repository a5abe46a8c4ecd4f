/*
 * Draws a spawner beside its cell and squashes it briefly when asked. Create builds a body object
 * that holds a head, the icons and this component, and hangs it on the cell's object. Only the
 * head is turned and scaled, so the icons stay upright and keep their size while Animate runs.
 */
namespace Tarnvik.Board;

/// <summary>A spawner, drawn next to the cell into which it drops pieces. Its icons show which special pieces it can drop.</summary>
public sealed class Disperser : Component
{
    private const int SortingOrder = 45;

    /// <summary>
    /// Kinds that are missing here show no icon, except Ingredient, whose icons depend on its own
    /// flags.
    /// </summary>
    private static readonly Dictionary<Spawners, string> iconSpriteNames = new()
    {
        [Spawners.SpiralBlock] = "spiral",
        [Spawners.TimeBomb] = "item_05_timebomb",
        [Spawners.HORIZONTAL_STRIPED] = "item_01_stripes_horiz",
        [Spawners.VERTICAL_STRIPED] = "item_01_stripes_vert",
        [Spawners.MARMALADE] = "item_01_bear",
        [Spawners.MULTICOLOR] = "multicolor",
    };

    private readonly SceneObject spawnerHead;
    private Tween? throwTween;

    private Disperser(SceneObject body, RotationType rotation) => spawnerHead = body.Add(new SceneObject("head") { Rotation = ToDegrees(rotation) });

    /// <summary>
    /// The cell must have a SpawnerType and a field. The negative factor places the spawner against
    /// the cell's direction: above a cell that points down.
    /// </summary>
    public static Disperser Create(Square cell)
    {
        var spawner = cell.SpawnerType!;
        var spawnerObject = new SceneObject("spawner") { Position = cell.direction * cell.field!.squareHeight * -0.78f };
        var disperser = new Disperser(spawnerObject, spawner.rotationType);
        disperser.spawnerHead.Add(CreateSpriteObject("spawner", Vector2.Zero, 0.8f, SortingOrder));

        // Both spawn slots can name the same piece, which then gets a single icon.
        string[] iconSpriteNames = [.. GetIconSpriteNames(spawner).Distinct()];
        for (var i = 0; i < iconSpriteNames.Length; i++)
        {
            // Centres the row of icons: one icon lies at x = 0, two at -0.2 and 0.2, three at
            // -0.4, 0 and 0.4.
            var iconPosition = new Vector2((i - (iconSpriteNames.Length - 1) / 2f) * 0.4f, 0.08f);
            spawnerObject.Add(CreateSpriteObject(iconSpriteNames[i], iconPosition, iconSpriteNames.Length > 1 ? 0.36f : 0.46f, SortingOrder + 1));
        }
        spawnerObject.Add(disperser);
        cell.Object.Add(spawnerObject);
        return disperser;
    }

    /// <summary>Squashes the spawner for a moment while it drops a special piece.</summary>
    public void Animate()
    {
        // Stops a running squash first, so that two tweens don't set the same scale.
        throwTween?.Cancel();
        throwTween = World.Current.Tweens.Start(0.3f, progress =>
        {
            // Half a sine wave: the head starts at its normal size, is 1.18 wide and 0.82 high
            // halfway, and ends at its normal size again.
            var squash = 0.18f * MathF.Sin(progress * MathF.PI);
            spawnerHead.Scale = new Vector2(1 + squash, 1 - squash);
        }, this);
    }

    private static IEnumerable<string> GetIconSpriteNames(SingleSpawn spawner) =>
        [.. GetIconSpriteNames(spawner.SpawnersType, spawner.IngredentSpawner_01), .. GetIconSpriteNames(spawner.SpawnersType_2, spawner.IngredentSpawner_02)];

    /// <summary>
    /// The ingredient flags count only for Ingredient. Both can be set, which gives two icons, or
    /// neither, which gives none.
    /// </summary>
    private static IEnumerable<string> GetIconSpriteNames(Spawners kind, IngredientSpawner ingredients)
    {
        if (iconSpriteNames.TryGetValue(kind, out var icon)) yield return icon;
        if (kind != Spawners.Ingredient) yield break;
        if (ingredients.Ingredient_01) yield return "ingredient_01";
        if (ingredients.Ingredient_02) yield return "ingredient_02";
    }

    /// <summary>
    /// Turns only the head. The spawner's place comes from the cell's direction instead, so the two
    /// are set independently.
    /// </summary>
    private static float ToDegrees(RotationType rotation) => rotation switch
    {
        RotationType.Bottom => 180,
        RotationType.Left => 90,
        RotationType.right => 270,
        _ => 0,
    };

    private static SceneObject CreateSpriteObject(string spriteName, Vector2 position, float scale, int sortingOrder)
    {
        var spriteObject = new SceneObject(spriteName) { Position = position, Scale = new Vector2(scale) };
        spriteObject.Add(new SpriteRenderer { Sprite = World.Current.Assets.GetSprite(spriteName), OrderInLayer = sortingOrder });
        return spriteObject;
    }
}
