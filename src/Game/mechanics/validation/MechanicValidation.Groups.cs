/*
 * Runs the two checks that compare placements with each other: how covers stack, and how lanterns
 * are ordered. Both methods read board.mechanics and append their findings to the list they are
 * given, so one call can report several problems; Demand throws if such a list isn't empty. They
 * share no state and can run in either order.
 */
using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// Checks that covers on the same layer don't overlap, and that the level clearly defines the order in which the player must light the lanterns.
/// </summary>
public static partial class MechanicValidation
{
    private const int MaxCoverLayersPerCell = 5;
    private const int MaxCoveredCells = 256;
    private const int MinUncoveredCells = 3;

    public static void ValidateCoverLayout(FieldData board, List<string> messages)
    {
        var coveredCells = new HashSet<(int Layer, GridPos Cell)>();
        // Counts repeated cells too, unlike the set. Two 2x2 covers on the same spot and layer
        // give 8 here, 4 entries in the set and four overlap messages.
        var count = 0;
        foreach (var placement in board.mechanics)
        {
            if (placement is not { definition.mode: MechanicMode.CoverGrid }) continue;
            if (placement.coverLayer is < 1 or > MaxCoverLayersPerCell)
            {
                messages.Add("Cover layer must be between 1 and 5.");
                continue;
            }
            // Cells off the board are skipped here; ValidateFootprint reports them.
            foreach (var cell in placement.Cells.Where(board.Contains))
            {
                count++;
                if (!coveredCells.Add((placement.coverLayer, cell))) messages.Add("Two covers overlap on the same layer. Select another cover layer.");
            }
        }
        // A level without covered cells is exempt from the minimum of uncovered cells.
        if (count == 0) return;

        var otherObjects = board.mechanics.Where(static mechanic => mechanic is { definition.mode: not MechanicMode.CoverGrid });
        // Drops the layer, so a cell covered on layers 1 and 2 counts as one hidden cell.
        var hiddenCells = coveredCells.Select(static candidate => candidate.Cell).Concat(otherObjects.SelectMany(static candidate => candidate.Cells))
            .ToHashSet();
        if (board.levelSquares.Count(cell => CanPlaceOn(cell) && !hiddenCells.Contains(cell.position)) < MinUncoveredCells)
            messages.Add("Leave at least three uncovered candy cells for opening matches. A fully hidden board cannot start normally.");
        if (count > MaxCoveredCells) messages.Add("Use at most 256 covered cells across all cover layers on one board.");
    }

    public static void ValidateRelays(FieldData board, List<string> messages)
    {
        var relays = board.mechanics.FindAll(static mechanic => mechanic is { definition.mode: MechanicMode.RelayLantern });
        foreach (var relay in relays)
        {
            if (relay.Size != (1, 1) || relay.definition is { fallsAfterRelease: true } or { goalUnit: not MechanicGoalUnit.CompletedObject })
                messages.Add("Relay lanterns require 1x1, CompletedObject goals and no released falling.");
        }
        // Lanterns with the same definition form one chain, so two chains can both use order 1.
        foreach (var chain in relays.GroupBy(static relay => relay.definition))
        {
            var orders = chain.Select(static relay => relay.relayOrder).ToList();
            // Orders 0, 0 and 1, 3, 7 pass, since gaps are allowed. Orders 0, 1, 2 and 1, 1, 2
            // fail.
            if (orders.TrueForAll(static order => order == 0)) continue;
            if (orders.TrueForAll(static order => order > 0) && orders.Distinct().Count() == orders.Count) continue;
            messages.Add("Set a unique positive Relay order on every lantern in this chain, or use 0 on all of them.");
        }
    }
}
