/*
 * Collects the mistakes of a whole level as text, so that they can be reported together.
 * ValidateLevel runs ValidateField on each board, puts the board number in front of its messages,
 * and then adds what shows only across boards, such as one goal counted in different units.
 * ValidateField checks the board as a whole before it goes through the placements. An empty list
 * means that no mistake was found, and ThrowIfInvalid turns any other list into one exception.
 */
using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Finds mistakes in the objects that a level puts on its boards, and describes each mistake in an English error message.</summary>
public static partial class MechanicValidation
{
    private const int NewestMechanicsSchemaVersion = 1;

    public static void ThrowIfInvalid(List<string> messages)
    {
        if (messages.Count > 0) throw new InvalidLevelException("Invalid mechanics: " + string.Join("; ", messages));
    }

    public static List<string> ValidateLevel(LevelData level)
    {
        var messages = new List<string>();
        // Kept outside the loop, because a target ID must mean the same definition on all boards.
        var definitionsByTargetId = new Dictionary<string, MechanicDefinition>();
        for (var i = 0; i < level.fields.Count; i++)
        {
            var board = level.fields[i];
            // AddRange runs the query at once, so the lambda still sees the current i. Kept for
            // later, it would see the final value.
            messages.AddRange(ValidateField(board, level.colorLimit).Select(message => $"Board {i + 1}: {message}"));
            foreach (var placement in board.mechanics)
            {
                // Placements without a definition are skipped here because ValidateField already
                // reports them.
                if (placement is not { definition: { targetId: { Length: > 0 } id } definition }) continue;
                // The first definition stays in the dictionary and later ones are compared with
                // it. Definitions A, B, B under one ID give two messages.
                if (definitionsByTargetId.TryAdd(id, definition) || definitionsByTargetId[id] == definition) continue;
                messages.Add($"Different definitions share target ID {id}. Reuse one definition for skins, or assign a new ID.");
            }
        }
        messages.AddRange(FindGoalsWithMixedUnits(level));
        return messages;
    }

    private static IEnumerable<string> FindGoalsWithMixedUnits(LevelData level)
    {
        var units = new Dictionary<string, MechanicGoalUnit>();
        foreach (var placement in level.fields.SelectMany(static board => board.mechanics))
        {
            if (placement is not { definition: { } definition } || MechanicGoals.IdFor(placement) is not { Length: > 0 } id) continue;
            // A cover grid counts accepted steps, whatever its goalUnit says, so it can share a
            // goal only with objects that count the same way.
            var unit = definition.mode == MechanicMode.CoverGrid ? MechanicGoalUnit.AcceptedStep : definition.goalUnit;
            if (!units.TryAdd(id, unit) && units[id] != unit) yield return "Shared target group mixes incompatible counting units: " + id;
        }
    }

    /// <summary>Returns the errors of all objects on one board. Empty if there are none.</summary>
    /// <param name="paletteSize">The number of piece colours in the level.</param>
    public static List<string> ValidateField(FieldData board, int paletteSize)
    {
        var messages = new List<string>();
        // Tested before the early return, so that a board without objects is also refused if its
        // version is not 0 or 1.
        if (board.mechanicsSchemaVersion is < 0 or > NewestMechanicsSchemaVersion)
            messages.Add($"Unsupported mechanic data version: {board.mechanicsSchemaVersion}");
        if (board.mechanics.Count == 0) return messages;
        ValidateCoverLayout(board, messages);
        ValidateRelays(board, messages);
        // One set serves all placements of the board, so cells entered for one object are still
        // known when the next is checked.
        var occupiedCells = new HashSet<GridPos>();
        foreach (var placement in board.mechanics)
        {
            if (placement is not { definition: { } definition })
            {
                messages.Add("A placement has no definition.");
                continue;
            }
            var prefix = $"({placement.column},{placement.row}) {definition.displayName}: ";
            messages.AddRange(ValidateRules(placement, definition, paletteSize).Select(message => prefix + message));
            messages.AddRange(ValidateModeSettings(placement, definition, board).Select(message => prefix + message));
            messages.AddRange(ValidateFootprint(placement, definition, board, occupiedCells).Select(message => prefix + message));
        }
        return messages;
    }

    /// <summary>
    /// Unlike GetFirstError, this returns all the errors. An entry of (true, null) yields nothing,
    /// so a check that returns its own message or null can be passed on directly.
    /// </summary>
    private static IEnumerable<string> GetErrors(params (bool IsWrong, string? Message)[] checks) =>
        checks.Where(static check => check is { IsWrong: true, Message: not null }).Select(static check => check.Message!);
}
