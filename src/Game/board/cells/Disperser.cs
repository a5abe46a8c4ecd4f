namespace Tarnvik.Board;

/// <summary>The spawner above an enter point, which shows what it drops.</summary>
public sealed class Disperser : Component
{
    private const int SortingOrder = 45;

    private static readonly Dictionary<Spawners, string> iconNames = new()
    {
        [Spawners.SpiralBlock] = "spiral",
        [Spawners.TimeBomb] = "item_05_timebomb",
        [Spawners.HORIZONTAL_STRIPED] = "item_01_stripes_horiz",
        [Spawners.VERTICAL_STRIPED] = "item_01_stripes_vert",
        [Spawners.MARMALADE] = "item_01_bear",
        [Spawners.MULTICOLOR] = "multicolor",
    };

    private readonly SceneObject head;
    private Tween? throwTween;

    private Disperser(SceneObject body, RotationType facing) => head = body.Add(new SceneObject("head") { Rotation = ToDegrees(facing) });

    public static Disperser Create(Square cell)
    {
        var spawner = cell.SpawnerType!;
        var thing = new SceneObject("spawner") { Position = cell.direction * cell.field!.squareHeight * -0.78f };
        var disperser = new Disperser(thing, spawner.rotationType);
        disperser.head.Add(CreateSprite("spawner", Vector2.Zero, 0.8f, SortingOrder));

        string[] shown = [.. IconNames(spawner).Distinct()];
        for (var i = 0; i < shown.Length; i++)
        {
            var place = new Vector2((i - (shown.Length - 1) / 2f) * 0.4f, 0.08f);
            thing.Add(CreateSprite(shown[i], place, shown.Length > 1 ? 0.36f : 0.46f, SortingOrder + 1));
        }
        thing.Add(disperser);
        cell.Object.Add(thing);
        return disperser;
    }

    /// <summary>The head nods as it throws a special piece.</summary>
    public void Animate()
    {
        throwTween?.Cancel();
        throwTween = World.Current.Tweens.Start(0.3f, t =>
        {
            var squash = 0.18f * MathF.Sin(t * MathF.PI);
            head.Scale = new Vector2(1 + squash, 1 - squash);
        }, this);
    }

    private static IEnumerable<string> IconNames(SingleSpawn spawner) =>
        [.. IconNames(spawner.SpawnersType, spawner.IngredentSpawner_01), .. IconNames(spawner.SpawnersType_2, spawner.IngredentSpawner_02)];

    private static IEnumerable<string> IconNames(Spawners kind, IngredientSpawner ingredients)
    {
        if (iconNames.TryGetValue(kind, out var icon)) yield return icon;
        if (kind != Spawners.Ingredient) yield break;
        if (ingredients.Ingredient_01) yield return "ingredient_01";
        if (ingredients.Ingredient_02) yield return "ingredient_02";
    }

    private static float ToDegrees(RotationType rotation) => rotation switch
    {
        RotationType.Bottom => 180,
        RotationType.Left => 90,
        RotationType.right => 270,
        _ => 0,
    };

    private static SceneObject CreateSprite(string sprite, Vector2 place, float scale, int order)
    {
        var thing = new SceneObject(sprite) { Position = place, Scale = new Vector2(scale) };
        thing.Add(new SpriteRenderer { Sprite = World.Current.Assets.Sprite(sprite), Order = order });
        return thing;
    }
}
