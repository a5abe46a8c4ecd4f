/*
 * Adds spawners to the mouths of a board and fills boards that start with fixed sweets. OrderOf
 * runs AddChute before all other things and LayPieces after all but cloth, so the first finds the
 * mouths unclaimed and the second sees which cells are left. Both rely on the board and taken that
 * Lay has set up.
 */
namespace Tarnvik.Forge;

/// <summary>Chutes, and boards that are laid sweet by sweet.</summary>
internal sealed partial class Composer
{
    private void AddChute(Ingredient thing)
    {
        // The kind must be the first word. An unknown word there ends in the Ingredient case with
        // both fruits switched on.
        var kind = thing.Words.FirstOrDefault() ?? "cherry";
        var chance = float.Parse(thing.Word("chance") ?? "0.12", System.Globalization.CultureInfo.InvariantCulture);
        foreach (var mouth in Choose(thing.Place.Length > 0 ? thing.Place : "mid", Math.Max(1, thing.Number), cell => board[cell].enterSquare && board[cell].spawners.Count == 0 && !IsLinked(board[cell])))
        {
            var chute = new SingleSpawn { position = mouth, SpawnPersentage = chance };
            (chute.SpawnersType, chute.SpawnersType_2) = kind switch
            {
                "upright" => (Spawners.VERTICAL_STRIPED, Spawners.None),
                "lying" => (Spawners.HORIZONTAL_STRIPED, Spawners.None),
                "striped" => (Spawners.VERTICAL_STRIPED, Spawners.HORIZONTAL_STRIPED),
                "bear" => (Spawners.MARMALADE, Spawners.None),
                "colourbomb" => (Spawners.MULTICOLOR, Spawners.None),
                "liquorice" => (Spawners.SpiralBlock, Spawners.None),
                "bomb" => (Spawners.TimeBomb, Spawners.None),
                _ => (Spawners.Ingredient, Spawners.None),
            };
            if (chute.SpawnersType_2 != Spawners.None) chute.SpawnPersentage_2 = chance;
            if (chute.SpawnersType == Spawners.Ingredient) chute.IngredentSpawner_01 = new IngredientSpawner { Ingredient_01 = kind != "pistachio", Ingredient_02 = kind != "cherry" };
            board[mouth].spawners.Add(chute);
            taken.Add(mouth);
        }
        var wanted = thing.Word("goal") is { } fruits ? Less(int.Parse(fruits)) : 0;
        // "both" gives cherries the odd one: 7 become 4 cherries and 3 pistachios.
        if (wanted > 0 && kind != "pistachio") AddGoal("Cherries", kind == "both" ? (wanted + 1) / 2 : wanted);
        if (wanted > 0 && kind is "pistachio" or "both") AddGoal("Pistachios", kind == "both" ? wanted / 2 : wanted);
        // A "fuse" is placed later and replaces this 12, while bombs placed as pieces keep it.
        if (kind == "bomb" && board.bombTimer == 0) board.bombTimer = 12;
    }

    /// <summary>Every sweet is set, so that a riddle begins the same way each time.</summary>
    private void LayPieces()
    {
        // The plan is a flat list, row by row, for the whole rectangle: with 8 columns, cell (3,2)
        // is entry 2 * 8 + 3 = 19. The seed of random comes from level and attempt, so the same
        // pair repeats the same plan.
        var plan = MatchFree.Make(board.maxCols, board.maxRows, recipe.Colours, random);
        foreach (var cell in FallLinks.Cells(board))
        {
            if (taken.Contains(cell) || !CanHold(cell)) continue;
            var colour = plan[cell.Y * board.maxCols + cell.X];
            // Fruit, colour bombs and liquorice have no colour of their own and get -1.
            if (board[cell].item is { } special) special.Color = special.ItemType is ItemsTypes.INGREDIENT or ItemsTypes.MULTICOLOR or ItemsTypes.SPIRAL ? -1 : colour;
            else board[cell].item = new ItemForEditor { Color = colour };
        }
    }
}
