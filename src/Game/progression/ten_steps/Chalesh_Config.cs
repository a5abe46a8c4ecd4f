using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Stores the current season of the ten-step challenge, and the goals of its steps.</summary>
public static class Chalesh_Config
{
    private const string SeasonNumberKey = PlayerDataForRequests.TenStepChallengeSeasonNumberStoreKey;

    /// <summary>A record from the server has 15 or 19 fields. If it has 19 fields, the game skips the first four.</summary>
    private const int RecordFieldCount = 15, SkippedFieldCount = 4, FirstGoalFieldIndex = 5;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static bool IsLoaded => Storage.GetInt(SeasonNumberKey) > 0;

    public static void Clear() => Storage.Set(SeasonNumberKey, 0);

    public static void set_Chalesh_Config_offline() => set_Chalesh_Config(new ServerResponseRecord(TenStepChallengeSettings.Current.FormatAsServerRecord(), 0));

    /// <summary>Stores the season and the goals from the server's records. If one of the records is invalid, stores nothing.</summary>
    /// <exception cref="FormatException">A field can't be read, or a step that needs a goal has none.</exception>
    public static void set_Chalesh_Config(params ServerResponseRecord[] records)
    {
        foreach (var (name, numbers) in Array.ConvertAll(records, ParseRecord))
        {
            Storage.Set(PlayerDataForRequests.TenStepChallengeSeasonStoreKey, name);
            foreach (var (key, number) in numbers) Storage.Set(key, number);
            Log.Info($"step1_param_ch_big::  {TenStepChallengeProgress.GetGoal(1)}");
        }
    }

    private static (string Name, Dictionary<string, int> Numbers) ParseRecord(ServerResponseRecord record)
    {
        var firstFieldIndex = record.FieldCount >= RecordFieldCount + SkippedFieldCount ? SkippedFieldCount : 0;
        var numbers = new Dictionary<string, int>
        {
            [SeasonNumberKey] = record.ReadInt(firstFieldIndex),
            ["Ch_entrance"] = record.ReadInt(firstFieldIndex + 2),
            ["Ch_ticket_num"] = record.ReadInt(firstFieldIndex + 3),
            ["step_unlock_num"] = record.ReadInt(firstFieldIndex + 4),
        };
        for (var step = 1; step <= TenStepChallengeProgress.LastStep; step++)
        {
            var goal = record.ReadInt(firstFieldIndex + FirstGoalFieldIndex + step - 1);
            if (goal <= 0 && step < TenStepChallengeProgress.LastStep) throw new FormatException("a step has no goal");
            numbers[TenStepChallengeProgress.GetGoalStorageKey(step)] = goal;
        }
        return (record.ReadNameOrId(firstFieldIndex + 1), numbers);
    }
}
