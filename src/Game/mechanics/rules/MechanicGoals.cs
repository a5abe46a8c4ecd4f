using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Creates the goals of a level from the objects on its boards. For example, three vases become a goal to break three vases.</summary>
public static class MechanicGoals
{
    /// <summary>Returns the ID of the goal that an object counts towards, or an empty string. For cover objects, each picture has a goal of its own.</summary>
    public static string IdFor(MechanicPlacement? placement)
    {
        if (placement?.definition is not { GoalId: { Length: > 0 } id } definition) return "";
        if (definition.mode != MechanicMode.CoverGrid || placement.Skin is not { } skin) return id;
        var coverSprite = skin.HasConnectedCover ? skin.connectedCoverTiles[0] : skin.coverStages.FirstOrDefault();
        return $"{id}.cover.{coverSprite?.Name ?? skin.name}";
    }

    /// <summary>Returns a summary of each goal, in the order in which the goals' objects first appear on the boards.</summary>
    public static List<MechanicGoalSummary> Summarize(LevelData level)
    {
        var summaries = new List<MechanicGoalSummary>();
        for (var boardIndex = 0; boardIndex < level.fields.Count; boardIndex++)
        {
            foreach (var placement in level.fields[boardIndex].mechanics)
            {
                if (placement is not { definition: { } definition, countsAsTarget: true } || IdFor(placement) is not { Length: > 0 } id) continue;
                var summary = summaries.Find(goal => goal.Id == id);
                if (summary == null) summaries.Add(summary = new MechanicGoalSummary(id, definition, placement.Skin, level.fields.Count));
                summary.CountsByField[boardIndex] += definition.GetGoalCount(placement);
            }
        }
        return summaries;
    }

    public static void AppendTo(LevelData level)
    {
        foreach (var goal in Summarize(level))
        {
            level.TargetCounters.Add(TargetCounter.ForMechanic(new MechanicGoalProgress(goal.Id, goal.CountsByField), goal.Icon, goal.Description));
        }
    }
}

/// <summary>One goal of a level, with the number of objects or parts to clear on each board.</summary>
public sealed class MechanicGoalSummary(string id, MechanicDefinition definition, MechanicSkin? skin, int boardCount)
{
    public string Id => id;

    /// <summary>The type of object that gives the goal its name and icon. Other types of objects can count towards the same goal.</summary>
    public MechanicDefinition Definition => definition;

    public int[] CountsByField { get; } = new int[boardCount];
    public int Total => CountsByField.Sum();
    public Sprite? Icon => skin?.GetTargetIcon(definition.mode);
    public string DisplayName => MechanicNames.DisplayName(definition, skin);

    public string Description
    {
        get
        {
            var text = skin is { targetDescription.Length: > 0 } ? skin.targetDescription
                : definition.description.Length > 0 ? definition.description : DisplayName;
            return text.Contains("{count}") ? text.Replace("{count}", $"{Total}") : $"{text} ({Total})";
        }
    }
}

/// <summary>Stores how much is left of one goal, separately for each board of the level.</summary>
public sealed class MechanicGoalProgress(string id, IEnumerable<int> countsByField)
{
    private readonly int[] remainingByField = [.. countsByField.Select(static count => Math.Max(0, count))];

    public string Id => id;
    public int Remaining => remainingByField.Sum();

    /// <summary>Returns how much of the goal is left on one board. For an invalid index, returns the total of all boards.</summary>
    public int ForField(int boardIndex) => boardIndex >= 0 && boardIndex < remainingByField.Length ? remainingByField[boardIndex] : Remaining;

    public void Advance(int boardIndex, int amount)
    {
        if (boardIndex < 0 || boardIndex >= remainingByField.Length || amount < 1) return;
        remainingByField[boardIndex] -= Math.Min(amount, remainingByField[boardIndex]);
    }
}
