using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Sets up a cell's layers, walls and links to other cells, as the level file defines them.</summary>
public partial class Square
{
    // ---- creating layers

    /// <summary>Creates the layers that the level file sets for this cell.</summary>
    public void SetType(SquareBlocks cellData)
    {
        var layerNumber = 0;
        for (var index = 0; index < cellData.blocks.Count; index++)
        {
            var layerData = cellData.blocks[index];
            // Successive entries of the same type are layers on top of each other. Number them from 0.
            layerNumber = index > 0 && layerData.squareType == cellData.blocks[index - 1].squareType ? layerNumber + 1 : 0;
            CreateSubblock(layerData, layerNumber, index);
            // ChocoSpread is a pot that fills the whole cell. Treat the cell as a hole, so that no piece falls into it.
            if (type == SquareTypes.ChocoSpread) type = SquareTypes.NONE;
        }
    }

    private void CreateSubblock(SquareTypeLayer layerData, int layerNumber, int index)
    {
        if (layerData.squareType is SquareTypes.NONE or SquareTypes.EmptySquare) return;
        if (layerData.squareType == SquareTypes.SpiralBlock)
        {
            GenSpiral();
            return;
        }
        if (layerData.anotherSquare)
        {
            var anchor = field?.GetSquare(layerData.originalPos.X, layerData.originalPos.Y);
            if (anchor?.subSquares.FindAll(layer => layer.type == layerData.squareType).ElementAtOrDefault(layerNumber) is { } sharedLayer)
                AddToLayerStack(sharedLayer);
            return;
        }
        var templates = CellLayerTemplates.GetTemplates(layerData.squareType);
        if (templates.IsEmpty) return;
        var template = templates[Math.Min(layerNumber, templates.Length - 1)];
        AddLayer(layerData.squareType, layerData.size == new GridPos(1, 1) ? template : template with { Size = layerData.size }, index, layerData.rotate);
    }

    public void CoverWithJelly()
    {
        if (IsTypeExist(SquareTypes.JellyBlock) || type is SquareTypes.WireBlock or SquareTypes.SolidBlock or SquareTypes.NONE) return;
        if (IsUndestroyable()) return;
        AddLayer(SquareTypes.JellyBlock, CellLayerTemplates.GetTemplates(SquareTypes.JellyBlock)[0], sortingOffset: 0);
        counter_itermChalesh_morv.jelly(LevelManager.THIS);
    }

    /// <summary>Adds the given number of obstacle layers on top of the cell's other layers.</summary>
    public void CreateObstacle(SquareTypes obstacleType, int obLayer)
    {
        if (obstacleType == SquareTypes.SpiralBlock)
        {
            GenSpiral();
            return;
        }
        if (obLayer < 1) return;
        foreach (var template in CellLayerTemplates.GetTemplates(obstacleType, obLayer - 1)) AddLayer(obstacleType, template, subSquares.Count + 1);
    }

    /// <summary>Returns the centre of a layer that covers several cells, relative to its upper left cell.</summary>
    private Vector2 LayerOffset(GridPos size) => new Vector2((size.X - 1) * WorldCellSize.X, (1 - size.Y) * WorldCellSize.Y) / 2;

    private void AddLayer(SquareTypes kind, CellLayerTemplate template, int sortingOffset, bool isTurned = false)
    {
        var size = isTurned ? new GridPos(template.Size.Y, template.Size.X) : template.Size;
        var sprite = World.Current.Assets.GetSprite(template.SpriteName);
        var layerObject = new SceneObject(kind.ToString())
        {
            Scale = new Vector2(template.Size.X * WorldCellSize.X / sprite.WorldSize.X),
            Position = LayerOffset(size),
            Rotation = isTurned ? -90 : 0,
        };
        var layer = template.CreateLayer();
        layer.type = kind;
        layer.field = field;
        layer.col = col;
        layer.row = row;
        layer.mainSquare = this;
        layer.score = template.Score;
        layer.canMoveIn = template.CanPiecesEnter;
        layer.canMoveOut = template.CanPiecesLeave;
        layer.cannotBeDestroy = template.ResistsHits;
        layer.undestroyable = template.IsIndestructible;
        layer.aboveItem = template.IsDrawnAbovePiece;
        layer.sizeInSquares = size;
        layer.mainRenderer = layerObject.Add(new SpriteRenderer
        {
            Sprite = sprite,
            OrderInLayer = (mainRenderer?.OrderInLayer ?? 0) + sortingOffset,
        });
        layerObject.Add(layer);

        var level = LevelManager.THIS.NullIfDestroyed()?.levelData;
        layer.isSquareToClear = level != null && IsSpriteOfClearGoal(level, layer.mainRenderer.Sprite);
        if (level != null && level.TargetCounters.Exists(goal => DoesLayerCountForGoal(goal, layer))) layerObject.Add(new TargetComponent { field = field });
        Object.Add(layerObject);
        AddToLayerStack(layer);
        level?.SetSquareTarget(layer, kind);
    }

    private static bool IsSpriteOfClearGoal(LevelData level, Sprite? sprite) =>
        level.GetTargetsByAction(CollectingTypes.Clear).Any(goal => goal.extraObjects?.Contains(sprite) == true);

    private static bool DoesLayerCountForGoal(TargetCounter goal, Square layer) =>
        goal.targetTemplate == layer.type.ToString() || goal.extraObjects?.Contains(layer.mainRenderer?.Sprite) == true;

    private void AddToLayerStack(Square layer)
    {
        if (layer.type == SquareTypes.JellyBlock) subSquares.Insert(0, layer);
        else subSquares.Add(layer);
        UpdateTypeFromTopLayer();
        undestroyable = layer.undestroyable;
        HideCoveredLayers();
        if (item != null) UpdatePieceSortingOrder(item);
    }

    /// <summary>If several layers of the same type lie on top of each other, shows only the top one. Its sprite depicts all of them.</summary>
    private void HideCoveredLayers()
    {
        for (var i = 0; i < subSquares.Count; i++)
        {
            var isCovered = i + 1 < subSquares.Count && subSquares[i + 1].type == subSquares[i].type;
            if (subSquares[i].mainRenderer is { } renderer) renderer.Enabled = !isCovered;
        }
    }

    private void GenSpiral() => GenItem(falling: false, ItemsTypes.SPIRAL);

    // ---- links to other cells

    private Vector2 WorldCellSize => new(this.field?.squareWidth ?? 0, this.field?.squareHeight ?? 0);

    internal void SetTeleports()
    {
        if (teleportDestinationCoord == GridPos.None) return;
        teleportDestination = field?.GetSquare(teleportDestinationCoord.X, teleportDestinationCoord.Y);
        if (teleportDestination != null) teleportDestination.teleportOrigin = this;
    }

    internal void SetDirection() => nextSquare = teleportDestination ?? GetNeighbour(direction);

    /// <param name="firstCellOfPath">The start of the path on which pieces fall to this cell. Not necessarily a cell where new pieces enter.</param>
    internal void SetEnterSquare(Square firstCellOfPath)
    {
        enterSquare = firstCellOfPath;
        linkedEnterSquare = firstCellOfPath.isEnterPoint;
    }

    internal void SetFallPath(List<Square> path, int indexInPath)
    {
        sequence = path;
        orderInSequence = indexInPath;
        sequenceBeforeThisSquare = [.. path.Skip(indexInPath + 1)];
    }

    // ---- walls

    /// <summary>Prevents pieces from moving between this cell and its neighbour in the given direction.</summary>
    internal void SetSquareRestriction(Vector2 dir, bool neibhour = false)
    {
        if (!neibhour) GetNeighbourIgnoringWalls(dir)?.SetSquareRestriction(-dir, neibhour: true);
        if (!directionRestriction.Contains(dir)) directionRestriction.Add(dir);
    }

    internal void SetSeparators(SquareBlocks cellData)
    {
        for (var side = 0; side < Directions.LeftRightUpDown.Length && side < cellData.separatorIndexes.Length; side++)
        {
            // Skip the wall if it exists already, for example because the neighbouring cell has created it.
            if (!cellData.separatorIndexes[side] || IsDirectionRestricted(Directions.LeftRightUpDown[side])) continue;
            BoardSprites.AddWall(this, Directions.LeftRightUpDown[side]);
            SetSquareRestriction(Directions.LeftRightUpDown[side]);
        }
    }

    /// <summary>Adds walls between neighbouring cells whose pieces fall in opposite directions.</summary>
    internal void SetBorderDirection()
    {
        if (IsNone()) return;
        SetBorderDirection(Directions.Right);
        SetBorderDirection(Directions.Down);
    }

    private void SetBorderDirection(Vector2 dir)
    {
        if (GetNeighbour(dir) is not { } other || other.IsNone() || other.direction != -direction) return;
        BoardSprites.AddWall(this, dir);
        SetSquareRestriction(dir);
    }
}
