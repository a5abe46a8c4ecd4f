namespace Tarnvik.Board;

/// <summary>What an enter point can drop besides plain pieces.</summary>
public enum Spawners { None, SpiralBlock, TimeBomb, Ingredient, HORIZONTAL_STRIPED, VERTICAL_STRIPED, MARMALADE, MULTICOLOR }

public enum IngredientType { ingredient_01, ingredient_02 }

/// <summary>Which way the mouth of a spawner looks.</summary>
public enum RotationType { Top, Bottom, Left, right }

/// <summary>The ingredient kinds that a spawner may drop.</summary>
public sealed record IngredientSpawner
{
    public bool Ingredient_01 { get; init; }
    public bool Ingredient_02 { get; init; }
    public float Ingredient_01_persentage { get; init; }
    public float Ingredient_02_persentage { get; init; }
}

/// <summary>What one enter point drops: two kinds, each with its chance as a share of 1.</summary>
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
