using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>New pieces, which enter at the enter points.</summary>
public partial class Square
{
    public SingleSpawn? SpawnerType { get; init; }
    public bool isSpawnerPoint => SpawnerType is { SpawnersType: not Spawners.None };

    /// <summary>What is seen of the spawner.</summary>
    public Disperser? Spawner { get; private set; }

    internal void CreateSpawnerSprite()
    {
        if (isSpawnerPoint && isEnterPoint) Spawner = Disperser.Create(this);
    }

    /// <summary>What this spawner drew last: it never drops the same special kind twice in a row.</summary>
    private Spawners Prev;

    /// <summary>An ingredient spawner rests at every other turn.</summary>
    private bool SpawnOneByOne;
    private IngredientType CurrentIngredientType;

    /// <summary>Only enter points have one.</summary>
    private ReusableCoroutine? refillCoroutine;

    /// <summary>Its next piece is on order.</summary>
    public bool IsRefilling => refillCoroutine is { IsRunning: true };

    /// <summary>An empty enter point owns exactly one routine that brings its next piece. True when it had to be started.</summary>
    public bool EnsureRefill68()
    {
        if (IsRefilling || !isEnterPoint || !IsActive || LevelManager.THIS.Live() is not { } manager || !NeedsPiece(manager)) return false;
        refillCoroutine!.Begin();
        return true;
    }

    private bool NeedsPiece(LevelManager manager) =>
        item == null && isEnterPoint && IsActive && field != null && field == manager.field && manager.GameStatus != GameState.RegenLevel
        && !IsNone() && Mechanic == null && CanGoInto();

    private IEnumerable OwnedRefill68()
    {
        var stamp = LevelManager.THIS.BoardHandle;
        do yield return Wait.EndOfFrame;
        while (stamp.IsCurrent && NeedsPiece(stamp.Manager) && SpawnPiece(stamp.Level!));
    }

    /// <summary>False when there was nothing to bring it from: the watch over the board tries again later.</summary>
    private bool SpawnPiece(LevelData level)
    {
        if (!isSpawnerPoint || SpawnerType is not { } spawner || level.IsTotalTargetReached()) return GenItem() != null;
        if (spawner.SpawnersType == Spawners.Ingredient) return SpawnIngredient(level, spawner.IngredentSpawner_01);
        if (spawner.SpawnersType_2 == Spawners.Ingredient) return SpawnIngredient(level, spawner.IngredentSpawner_02);

        var kind = SpawnSelector.SelectNext(spawner, ref Prev, World.Current.GameRandom.Value);
        if (kind != Spawners.None) Spawner?.Animate();
        return GenItem(falling: true, SpawnSelector.ToItemType(kind)) != null;
    }

    // ---- ingredients

    private bool SpawnIngredient(LevelData level, IngredientSpawner settings)
    {
        if (!settings.Ingredient_01 && !settings.Ingredient_02) return GenItem() != null;
        SpawnOneByOne = !SpawnOneByOne;
        return !SpawnOneByOne || GenIngredientOneByOne(level, settings) != null;
    }

    private Item? GenIngredientOneByOne(LevelData level, IngredientSpawner settings)
    {
        var goals = Ingredients.IngredientGoals(level);
        var wanted = goals.FindAll(goal =>
            Ingredients.TypeOf(goal) == IngredientType.ingredient_01 ? settings.Ingredient_01 : settings.Ingredient_02);
        if (wanted.Count > 0 && orderInSequence > 0)
        {
            var goal = World.Current.GameRandom.Pick(wanted);
            CurrentIngredientType = Ingredients.TypeOf(goal);
            if (Ingredients.NeedsMorePieces(goal))
            {
                Spawner?.Animate();
                return GenItem(falling: true, ItemsTypes.INGREDIENT);
            }
        }
        return GenItem();
    }

    /// <summary>Now and then a plain refill is an ingredient instead, while a goal still needs more than are underway.</summary>
    private SceneObject? GetIngredientItem(LevelData level, bool falling)
    {
        if (!level.TargetCounters.Exists(Ingredients.IsIngredientGoal) || IsObstacle() || orderInSequence == 0) return null;
        if (!falling && field!.IngredientsByEditor) return null;
        if (level is { generateIngredientOnlyFromSpawner: true, SpawnerExits: true }) return null;

        var goals = Ingredients.IngredientGoals(level);
        goals.RemoveAll(goal => !Ingredients.NeedsMorePieces(goal));
        if (goals.Count == 0) return null;
        var wanted = World.Current.GameRandom.Pick(goals);
        if (World.Current.GameRandom.Range(0, level.limit / 3) != 0) return null;
        var thing = ObjectPooler.Instance.GetPooledObject(wanted.targetTemplate);
        if (thing?.Get<Item>() is not { } piece || Ingredients.CountOnBoardAndFlying(wanted, field!) < piece.SpawnAmount) return thing;
        ObjectPooler.Instance.PutBack(thing);
        return null;
    }

    // ---- any piece

    /// <summary>Makes a piece for this cell: one that comes falling in, or one that lies here at once.</summary>
    /// <param name="color">-1 lets the board choose.</param>
    /// <param name="squareBlockItem">What the level's file wants here.</param>
    public Item? GenItem(bool falling = true, ItemsTypes itemType = ItemsTypes.NONE, int color = -1, ItemForEditor? squareBlockItem = null)
    {
        if (Mechanic != null || (IsNone() && !CanGoInto())) return null;
        var manager = LevelManager.THIS;
        var thing = GetFromPool(manager.levelData, falling, itemType, squareBlockItem);
        if (thing?.Get<Item>() is not { } piece)
        {
            Log.Error($"there is no {itemType} in pool ");
            return null;
        }

        if (itemType != ItemsTypes.NONE) piece.anim?.Trigger(PieceAnimations.Appear);
        piece.field = field;
        piece.square = this;
        piece.itemForEditor = squareBlockItem;
        if (manager.levelData is { } level) Ingredients.MarkAsGoalPiece(piece, level);
        if (piece is itemTimeBomb bomb) bomb.SetFreshTimer77(field?.fieldData.bombTimer ?? 0);
        piece.CheckPlusFive();
        if (color >= 0) piece.color = color;
        else if (colorGenerator != null) piece.GenColor(colorGenerator);

        piece.needFall = falling;
        piece.JustCreatedItem = falling;
        thing.WorldPosition = Object.WorldPosition - (falling ? direction * (field?.squareHeight ?? 0) : Vector2.Zero);
        var waits = manager.GameStatus == GameState.Playing && IsHaveFallingItemsAbove();
        if (!waits) Item = piece;
        if (falling) piece.StartFalling();
        CashChallengeCounting.CreatedRainbow77(piece);
        return piece;
    }

    private SceneObject? GetFromPool(LevelData? level, bool falling, ItemsTypes kind, ItemForEditor? preset)
    {
        var pool = ObjectPooler.Instance;
        if (preset is { Item.Length: > 0 }) return pool.GetPooledObject(preset.Item);
        if (kind == ItemsTypes.INGREDIENT) return pool.GetPooledObject(Ingredients.TemplateName(CurrentIngredientType));
        var fruit = kind != ItemsTypes.NONE || level == null || preset != null ? null : GetIngredientItem(level, falling);
        return fruit ?? pool.GetPooledObject(PieceTemplates.NameOf(kind));
    }
}
