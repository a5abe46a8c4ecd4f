using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>This part of Square creates the cell's pieces: its starting piece, and the new pieces that enter the board at this cell.</summary>
public partial class Square
{
    public SingleSpawn? SpawnerType { get; init; }
    public bool isSpawnerPoint => SpawnerType is { SpawnersType: not Spawners.None };

    /// <summary>The visible spawner that drops certain pieces into this cell. Null if the cell has none.</summary>
    public Disperser? Spawner { get; private set; }

    internal void CreateSpawnerSprite()
    {
        if (isSpawnerPoint && isEnterPoint) Spawner = Disperser.Create(this);
    }

    /// <summary>
    /// The kind of piece that the spawner chose last. Remembered so that a spawner with two kinds of special pieces never drops the same kind twice in a row.
    /// </summary>
    private Spawners Prev;

    /// <summary>
    /// Toggled at each attempt to create an ingredient, so that every second attempt is skipped. Ingredients are fruits that the player must collect.
    /// </summary>
    private bool SpawnOneByOne;
    private IngredientType CurrentIngredientType;

    /// <summary>The coroutine that creates the next piece. Null for cells where no new pieces enter.</summary>
    private ReusableCoroutine? refillCoroutine;

    public bool IsWaitingForNewPiece => refillCoroutine is { IsRunning: true };

    public bool EnsureRefill68()
    {
        if (IsWaitingForNewPiece || !isEnterPoint || !IsActive || LevelManager.THIS.NullIfDestroyed() is not { } manager || !NeedsNewPiece(manager))
            return false;
        refillCoroutine!.StartRun();
        return true;
    }

    private bool NeedsNewPiece(LevelManager manager) =>
        item == null && isEnterPoint && IsActive && field != null && field == manager.field && manager.GameStatus != GameState.RegenLevel
        && !IsNone() && Mechanic == null && CanGoInto();

    private IEnumerable OwnedRefill68()
    {
        var boardHandle = LevelManager.THIS.BoardHandle;
        do yield return Wait.EndOfFrame;
        while (boardHandle.IsCurrentBoard && NeedsNewPiece(boardHandle.Manager) && SpawnPiece(boardHandle.Level!));
    }

    /// <summary>Creates the next piece. If this fails, returns false, and <see cref="EmptyCellRefiller"/> tries again later.</summary>
    private bool SpawnPiece(LevelData level)
    {
        if (!isSpawnerPoint || SpawnerType is not { } spawner || level.IsTotalTargetReached()) return GenItem() != null;
        if (spawner.SpawnersType == Spawners.Ingredient) return SpawnIngredient(level, spawner.IngredentSpawner_01);
        if (spawner.SpawnersType_2 == Spawners.Ingredient) return SpawnIngredient(level, spawner.IngredentSpawner_02);

        var kind = SpawnedPieceSelector.SelectNextSpawnKind(spawner, ref Prev, World.Current.GameplayRandom.NextFraction);
        if (kind != Spawners.None) Spawner?.Animate();
        return GenItem(falling: true, SpawnedPieceSelector.ToItemType(kind)) != null;
    }

    // ---- creating ingredients (fruits for a goal)

    private bool SpawnIngredient(LevelData level, IngredientSpawner settings)
    {
        if (!settings.Ingredient_01 && !settings.Ingredient_02) return GenItem() != null;
        SpawnOneByOne = !SpawnOneByOne;
        return !SpawnOneByOne || GenIngredientOneByOne(level, settings) != null;
    }

    private Item? GenIngredientOneByOne(LevelData level, IngredientSpawner settings)
    {
        var goals = Ingredients.GetIngredientGoals(level);
        var spawnableGoals = goals.FindAll(goal =>
            Ingredients.GetIngredientType(goal) == IngredientType.ingredient_01 ? settings.Ingredient_01 : settings.Ingredient_02);
        if (spawnableGoals.Count > 0 && orderInSequence > 0)
        {
            var goal = World.Current.GameplayRandom.PickItem(spawnableGoals);
            CurrentIngredientType = Ingredients.GetIngredientType(goal);
            if (Ingredients.NeedsMoreIngredients(goal))
            {
                Spawner?.Animate();
                return GenItem(falling: true, ItemsTypes.INGREDIENT);
            }
        }
        return GenItem();
    }

    /// <summary>Decides at random whether the next piece is an ingredient (a fruit that a goal still needs). Returns null for a plain piece.</summary>
    private SceneObject? GetIngredientItem(LevelData level, bool falling)
    {
        if (!level.TargetCounters.Exists(Ingredients.IsIngredientGoal) || IsObstacle() || orderInSequence == 0) return null;
        if (!falling && field!.IngredientsByEditor) return null;
        if (level is { generateIngredientOnlyFromSpawner: true, SpawnerExits: true }) return null;

        var goals = Ingredients.GetIngredientGoals(level);
        goals.RemoveAll(goal => !Ingredients.NeedsMoreIngredients(goal));
        if (goals.Count == 0) return null;
        var chosenGoal = World.Current.GameplayRandom.PickItem(goals);
        if (World.Current.GameplayRandom.NextInRange(0, level.limit / 3) != 0) return null;
        var pieceObject = ObjectPooler.Instance.GetPooledObject(chosenGoal.targetTemplate);
        if (pieceObject?.Get<Item>() is not { } piece || Ingredients.CountIngredientsOnBoardAndInFlight(chosenGoal, field!) < piece.SpawnAmount)
            return pieceObject;
        ObjectPooler.Instance.PutBack(pieceObject);
        return null;
    }

    // ---- creating pieces of any kind

    /// <summary>Creates a piece for this cell. Returns null if the cell can't hold a piece.</summary>
    /// <param name="falling">True if the piece falls into the cell from outside, false if it appears directly in the cell.</param>
    /// <param name="color">The number of the colour. -1 for a random colour.</param>
    /// <param name="squareBlockItem">The piece that the level file sets for this cell. Null if it sets none.</param>
    public Item? GenItem(bool falling = true, ItemsTypes itemType = ItemsTypes.NONE, int color = -1, ItemForEditor? squareBlockItem = null)
    {
        if (Mechanic != null || (IsNone() && !CanGoInto())) return null;
        var manager = LevelManager.THIS;
        var pieceObject = GetPieceFromPool(manager.levelData, falling, itemType, squareBlockItem);
        if (pieceObject?.Get<Item>() is not { } piece)
        {
            Log.Error($"there is no {itemType} in pool ");
            return null;
        }

        if (itemType != ItemsTypes.NONE) piece.anim?.PlayClip(PieceAnimations.AppearAnimationName);
        piece.field = field;
        piece.square = this;
        piece.itemForEditor = squareBlockItem;
        if (manager.levelData is { } level) Ingredients.MarkIfNeededByGoal(piece, level);
        if (piece is itemTimeBomb bomb) bomb.SetFreshTimer77(field?.fieldData.bombTimer ?? 0);
        piece.CheckPlusFive();
        if (color >= 0) piece.color = color;
        else if (colorGenerator != null) piece.GenColor(colorGenerator);

        piece.needFall = falling;
        piece.JustCreatedItem = falling;
        pieceObject.WorldPosition = Object.WorldPosition - (falling ? direction * (field?.squareHeight ?? 0) : Vector2.Zero);
        var mustWaitForPiecesAbove = manager.GameStatus == GameState.Playing && IsHaveFallingItemsAbove();
        if (!mustWaitForPiecesAbove) Item = piece;
        if (falling) piece.StartFalling();
        CashChallengeCounting.CreatedRainbow77(piece);
        return piece;
    }

    private SceneObject? GetPieceFromPool(LevelData? level, bool falling, ItemsTypes kind, ItemForEditor? preset)
    {
        var pool = ObjectPooler.Instance;
        if (preset is { Item.Length: > 0 }) return pool.GetPooledObject(preset.Item);
        if (kind == ItemsTypes.INGREDIENT) return pool.GetPooledObject(Ingredients.GetTemplateName(CurrentIngredientType));
        var ingredient = kind != ItemsTypes.NONE || level == null || preset != null ? null : GetIngredientItem(level, falling);
        return ingredient ?? pool.GetPooledObject(PieceCatalog.GetTemplateName(kind));
    }
}
