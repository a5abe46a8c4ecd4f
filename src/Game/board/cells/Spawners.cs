namespace Tarnvik.Board;

/// <summary>The kinds of pieces that a spawner can drop onto the board. None stands for a plain piece.</summary>
public enum Spawners { None, SpiralBlock, TimeBomb, Ingredient, HORIZONTAL_STRIPED, VERTICAL_STRIPED, MARMALADE, MULTICOLOR }

public enum IngredientType { ingredient_01, ingredient_02 }

/// <summary>The direction in which the back of a spawner points. The opening is on the opposite side, so Top means that the opening points down.</summary>
public enum RotationType { Top, Bottom, Left, right }

/// <summary>Selects which ingredients a spawner can drop. Ingredients are fruits that must reach an exit of the board.</summary>
public sealed record IngredientSpawner
{
    public bool Ingredient_01 { get; init; }
    public bool Ingredient_02 { get; init; }
    public float Ingredient_01_persentage { get; init; }
    public float Ingredient_02_persentage { get; init; }
}

/// <summary>
/// The settings of one spawner. It drops special pieces with a given chance, from 0 to 1, or fruits (ingredients) as long as a goal needs more.
/// </summary>
public sealed record SingleSpawn
{
    public string SpawnId { get; init; } = "";
    public GridPos position { get; init; }
    public Vector2 direction { get; init; }
    public float SpawnPersentage { get; init; }
    public float SpawnPersentage_2 { get; init; }
    public IngredientSpawner IngredentSpawner_01 { get; init; } = new();
    public IngredientSpawner IngredentSpawner_02 { get; init; } = new();
    public Spawners SpawnersType { get; init; }
    public Spawners SpawnersType_2 { get; init; }
    public RotationType rotationType { get; init; }
}
