namespace Tarnvik.Board;

/// <summary>What an enter point can drop besides plain pieces.</summary>
public enum Spawners { None, SpiralBlock, TimeBomb, Ingredient, HORIZONTAL_STRIPED, VERTICAL_STRIPED, MARMALADE, MULTICOLOR }

public enum IngredientType { ingredient_01, ingredient_02 }

/// <summary>Which way the mouth of a spawner looks.</summary>
public enum RotationType { Top, Bottom, Left, right }

public enum FindSeparating { NONE, HORIZONTAL, VERTICAL }

/// <summary>The ingredient kinds that a spawner may drop.</summary>
public sealed record IngredientSpawner
{
    public bool Ingredient_01 { get; set; }
    public bool Ingredient_02 { get; set; }
    public float Ingredient_01_persentage { get; set; }
    public float Ingredient_02_persentage { get; set; }
}

/// <summary>What one enter point drops: two kinds, each with its chance as a share of 1.</summary>
public sealed record SingleSpawn
{
    public string SpawnId { get; set; } = "";
    public GridPos position { get; set; }
    public Vector2 direction { get; set; }
    public float SpawnPersentage { get; set; }
    public float SpawnPersentage_2 { get; set; }
    public IngredientSpawner IngredentSpawner_01 { get; set; } = new();
    public IngredientSpawner IngredentSpawner_02 { get; set; } = new();
    public Spawners SpawnersType { get; set; }
    public Spawners SpawnersType_2 { get; set; }
    public RotationType rotationType { get; set; }
}
