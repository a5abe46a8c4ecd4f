using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Which season of the ten steps runs, and what its steps demand.</summary>
public static class Chalesh_Config
{
    private const string SeasonNumberKey = PlayerRequestValues.SeasonNumberKey;

    /// <summary>A record has so many fields; a long one has four of no meaning before them.</summary>
    private const int FieldCount = 15, SkippedFields = 4, FirstGoalField = 5;

    private static Store Store => World.Current.Store;

    public static bool IsLoaded => Store.Int(SeasonNumberKey) > 0;

    public static void Clear() => Store.Set(SeasonNumberKey, 0);

    public static void set_Chalesh_Config_offline() => set_Chalesh_Config(new ServerRecord(StepSettings.Current.Configuration(), 0));

    /// <summary>Stores all of them, or nothing.</summary>
    /// <exception cref="FormatException">One of them can't be read, or has a step that demands nothing.</exception>
    public static void set_Chalesh_Config(params ServerRecord[] records)
    {
        foreach (var (name, numbers) in Array.ConvertAll(records, ParseRecord))
        {
            Store.Set(PlayerRequestValues.SeasonKey, name);
            foreach (var (key, number) in numbers) Store.Set(key, number);
            Log.Info($"step1_param_ch_big::  {StepProgress.Goal(1)}");
        }
    }

    private static (string Name, Dictionary<string, int> Numbers) ParseRecord(ServerRecord record)
    {
        var first = record.FieldCount >= FieldCount + SkippedFields ? SkippedFields : 0;
        var numbers = new Dictionary<string, int>
        {
            [SeasonNumberKey] = record.Int(first),
            ["Ch_entrance"] = record.Int(first + 2),
            ["Ch_ticket_num"] = record.Int(first + 3),
            ["step_unlock_num"] = record.Int(first + 4),
        };
        for (var step = 1; step <= StepProgress.LastStep; step++)
        {
            var goal = record.Int(first + FirstGoalField + step - 1);
            if (goal <= 0 && step < StepProgress.LastStep) throw new FormatException("a step demands nothing");
            numbers[StepProgress.GoalKey(step)] = goal;
        }
        return (record.ShortText(first + 1), numbers);
    }
}
