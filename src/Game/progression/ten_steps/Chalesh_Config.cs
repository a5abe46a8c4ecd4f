using Tarnvik.Net;

namespace Tarnvik.Progression;

/// <summary>Which season of the ten steps runs, and what its steps demand.</summary>
public static class Chalesh_Config
{
    private const string NumberKey = PlayerValues.SeasonNumberKey;

    /// <summary>A record has so many fields; a long one has four of no meaning before them.</summary>
    private const int Fields = 15, Unread = 4, FirstGoal = 5;

    private static Store Store => World.Current.Store;

    public static bool IsKnown => Store.Int(NumberKey) > 0;

    public static void Forget() => Store.Set(NumberKey, 0);

    public static void set_Chalesh_Config_offline() => set_Chalesh_Config(new Record(StepSettings.Current.Configuration(), 0));

    /// <summary>Stores all of them, or nothing.</summary>
    /// <exception cref="FormatException">One of them can't be read, or has a step that demands nothing.</exception>
    public static void set_Chalesh_Config(params Record[] records)
    {
        foreach (var (name, numbers) in Array.ConvertAll(records, Read))
        {
            Store.Set(PlayerValues.SeasonKey, name);
            foreach (var (key, number) in numbers) Store.Set(key, number);
            Log.Info($"step1_param_ch_big::  {StepBook.Goal(1)}");
        }
    }

    private static (string Name, Dictionary<string, int> Numbers) Read(Record record)
    {
        var first = record.Count >= Fields + Unread ? Unread : 0;
        var numbers = new Dictionary<string, int>
        {
            [NumberKey] = record.Int(first),
            ["Ch_entrance"] = record.Int(first + 2),
            ["Ch_ticket_num"] = record.Int(first + 3),
            ["step_unlock_num"] = record.Int(first + 4),
        };
        for (var step = 1; step <= StepBook.Top; step++)
        {
            var goal = record.Int(first + FirstGoal + step - 1);
            if (goal <= 0 && step < StepBook.Top) throw new FormatException("a step demands nothing");
            numbers[StepBook.GoalKey(step)] = goal;
        }
        return (record.Name(first + 1), numbers);
    }
}
