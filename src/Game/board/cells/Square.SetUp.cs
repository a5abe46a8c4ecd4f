using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>What the level's file makes of a cell: its layers, its links and its walls.</summary>
public partial class Square
{
    // ---- layers

    /// <summary>Builds the stack of layers that the file gives this cell.</summary>
    public void SetType(SquareBlocks record)
    {
        var number = 0;
        for (var index = 0; index < record.blocks.Count; index++)
        {
            var entry = record.blocks[index];
            // The same kind once more means its next layer.
            number = index > 0 && entry.squareType == record.blocks[index - 1].squareType ? number + 1 : 0;
            CreateSubblock(entry, number, index);
            // A pot takes the whole cell: nothing falls here.
            if (type == SquareTypes.ChocoSpread) type = SquareTypes.NONE;
        }
    }

    private void CreateSubblock(SquareTypeLayer entry, int number, int index)
    {
        if (entry.squareType is SquareTypes.NONE or SquareTypes.EmptySquare) return;
        if (entry.squareType == SquareTypes.SpiralBlock)
        {
            GenSpiral();
            return;
        }
        if (entry.anotherSquare)
        {
            var anchor = field?.GetSquare(entry.originalPos.X, entry.originalPos.Y);
            if (anchor?.subSquares.FindAll(layer => layer.type == entry.squareType).ElementAtOrDefault(number) is { } shared) PushLayer(shared);
            return;
        }
        var templates = LayerTemplates.GetLayers(entry.squareType);
        if (templates.IsEmpty) return;
        var template = templates[Math.Min(number, templates.Length - 1)];
        AddLayer(entry.squareType, entry.size == new GridPos(1, 1) ? template : template with { Size = entry.size }, index, entry.rotate);
    }

    /// <summary>Jelly reaches the cell during play, if the cell can carry it.</summary>
    public void SpreadJelly()
    {
        if (IsTypeExist(SquareTypes.JellyBlock) || type is SquareTypes.WireBlock or SquareTypes.SolidBlock or SquareTypes.NONE) return;
        if (IsUndestroyable()) return;
        AddLayer(SquareTypes.JellyBlock, LayerTemplates.GetLayers(SquareTypes.JellyBlock)[0], order: 0);
        counter_itermChalesh_morv.jelly(LevelManager.THIS);
    }

    /// <summary>Lays so many layers of an obstacle over whatever the cell holds.</summary>
    public void CreateObstacle(SquareTypes obstacleType, int obLayer)
    {
        if (obstacleType == SquareTypes.SpiralBlock)
        {
            GenSpiral();
            return;
        }
        if (obLayer < 1) return;
        foreach (var template in LayerTemplates.GetLayers(obstacleType, obLayer - 1)) AddLayer(obstacleType, template, subSquares.Count + 1);
    }

    /// <summary>Where a layer over so many cells lies from its first.</summary>
    private Vector2 LayerOffset(GridPos size) => new Vector2((size.X - 1) * CellSize.X, (1 - size.Y) * CellSize.Y) / 2;

    private void AddLayer(SquareTypes kind, LayerTemplate template, int order, bool turned = false)
    {
        var size = turned ? new GridPos(template.Size.Y, template.Size.X) : template.Size;
        var sprite = World.Current.Assets.Sprite(template.SpriteName);
        var thing = new SceneObject(kind.ToString())
        {
            Scale = new Vector2(template.Size.X * CellSize.X / sprite.WorldSize.X),
            Position = LayerOffset(size),
            Rotation = turned ? -90 : 0,
        };
        var layer = template.CreateLayer();
        layer.type = kind;
        layer.field = field;
        layer.col = col;
        layer.row = row;
        layer.mainSquare = this;
        layer.score = template.Score;
        layer.canMoveIn = template.CanMoveIn;
        layer.canMoveOut = template.CanMoveOut;
        layer.cannotBeDestroy = template.ResistsHits;
        layer.undestroyable = template.Undestroyable;
        layer.aboveItem = template.AboveItem;
        layer.sizeInSquares = size;
        layer.mainRenderer = thing.Add(new SpriteRenderer
        {
            Sprite = sprite,
            Order = (mainRenderer?.Order ?? 0) + order,
        });
        thing.Add(layer);

        var level = LevelManager.THIS.Live()?.levelData;
        layer.isSquareToClear = level != null && IsClearGoalSprite(level, layer.mainRenderer.Sprite);
        if (level != null && level.TargetCounters.Exists(goal => CountsForGoal(goal, layer))) thing.Add(new TargetComponent { field = field });
        Object.Add(thing);
        PushLayer(layer);
        level?.SetSquareTarget(layer, kind);
    }

    private static bool IsClearGoalSprite(LevelData level, Sprite? sprite) =>
        level.GetTargetsByAction(CollectingTypes.Clear).Any(goal => goal.extraObjects?.Contains(sprite) == true);

    private static bool CountsForGoal(TargetCounter goal, Square layer) =>
        goal.targetTemplate == layer.type.ToString() || goal.extraObjects?.Contains(layer.mainRenderer?.Sprite) == true;

    /// <summary>Jelly lies below everything else, whenever it comes.</summary>
    private void PushLayer(Square layer)
    {
        if (layer.type == SquareTypes.JellyBlock) subSquares.Insert(0, layer);
        else subSquares.Add(layer);
        UpdateTypeFromTop();
        undestroyable = layer.undestroyable;
        HideCoveredLayers();
        if (item != null) UpdatePieceSortingOrder(item);
    }

    /// <summary>Of several layers of one kind only the highest is seen: its picture stands for all of them.</summary>
    private void HideCoveredLayers()
    {
        for (var i = 0; i < subSquares.Count; i++)
        {
            var covered = i + 1 < subSquares.Count && subSquares[i + 1].type == subSquares[i].type;
            if (subSquares[i].mainRenderer is { } picture) picture.Enabled = !covered;
        }
    }

    private void GenSpiral() => GenItem(falling: false, ItemsTypes.SPIRAL);

    // ---- links

    private Vector2 CellSize => new(this.field?.squareWidth ?? 0, this.field?.squareHeight ?? 0);

    /// <summary>Ties a teleport to its way out.</summary>
    internal void SetTeleports()
    {
        if (teleportDestinationCoord == GridPos.None) return;
        teleportDestination = field?.GetSquare(teleportDestinationCoord.X, teleportDestinationCoord.Y);
        if (teleportDestination != null) teleportDestination.teleportOrigin = this;
    }

    internal void SetDirection() => nextSquare = teleportDestination ?? Neighbour(direction);

    /// <param name="source">The first cell of this one's stream, whether pieces enter there or not.</param>
    internal void SetEnterSquare(Square source)
    {
        enterSquare = source;
        linkedEnterSquare = source.isEnterPoint;
    }

    internal void JoinStream(List<Square> stream, int order)
    {
        sequence = stream;
        orderInSequence = order;
        sequenceBeforeThisSquare = [.. stream.Skip(order + 1)];
    }

    // ---- walls

    /// <summary>A wall shuts both cells that it stands between.</summary>
    internal void SetSquareRestriction(Vector2 dir, bool neibhour = false)
    {
        if (!neibhour) AdjacentSquare(dir)?.SetSquareRestriction(-dir, neibhour: true);
        if (!directionRestriction.Contains(dir)) directionRestriction.Add(dir);
    }

    internal void SetSeparators(SquareBlocks record)
    {
        for (var side = 0; side < Directions.Sides.Length && side < record.separatorIndexes.Length; side++)
        {
            // The other cell may have brought its wall already.
            if (!record.separatorIndexes[side] || IsDirectionRestricted(Directions.Sides[side])) continue;
            BoardSprites.AddWall(this, Directions.Sides[side]);
            SetSquareRestriction(Directions.Sides[side]);
        }
    }

    /// <summary>Where two streams meet head-on a wall keeps them apart.</summary>
    internal void SetBorderDirection()
    {
        if (IsNone()) return;
        SetBorderDirection(Directions.Right);
        SetBorderDirection(Directions.Down);
    }

    private void SetBorderDirection(Vector2 dir)
    {
        if (Neighbour(dir) is not { } other || other.IsNone() || other.direction != -direction) return;
        BoardSprites.AddWall(this, dir);
        SetSquareRestriction(dir);
    }
}
