/*
 * Exchanges the big challenge's settings, progress and purchases, and the club's counters, with
 * the server through Ask. The settings response is written to Store, where the purchase report
 * later looks up the goal of the current step. Progress and purchase reports both call ReadStep
 * first, which refreshes the shared stepValue that they then send. Only the progress report
 * changes status.
 */
using System.Globalization;

namespace Tarnvik.Net;

/// <summary>The server's side of the big challenge and of the club.</summary>
public sealed partial class group_mgr
{
    private const int Steps = 10;

    private string status = "start_step1";
    private int stepValue;

    /// <summary>Asks what the steps of the big challenge demand.</summary>
    public void start_displayChalesh_Config() => Ask(new(Endpoints.displayChalesh_Config)
    {
        Once = true,
        Listed = static records =>
        {
            const int FirstGoal = 5;
            // The position in this list is the field number in the record, so the order must match
            // the response. Field 1 is the name and has an empty key, which keeps it out of the
            // number parsing and the storing. Goals start at field 5, so step 3 is field 7.
            string[] numbers = ["code_Config", "", "Ch_entrance", "Ch_ticket_num", "step_unlock_num", .. Enumerable.Range(1, Steps).Select(GoalKey)];
            var all = Array.ConvertAll(records, record => (
                Name: record.Name(1),
                Numbers: numbers.Select((key, field) => (Key: key, Value: key.Length == 0 ? 0 : record.Int(field))).ToArray()));
            // All records are checked before the first Store.Set, so a goal of zero or less leaves
            // the stored settings untouched.
            if (all.SelectMany(static one => one.Numbers.Skip(FirstGoal)).Any(static goal => goal.Value <= 0))
            {
                throw new FormatException("a step demands nothing");
            }
            foreach (var (name, values) in all)
            {
                Store.Set("code_Chalesh", name);
                foreach (var (key, value) in values.Where(static one => one.Key.Length > 0)) Store.Set(key, value);
            }
        },
    });

    /// <summary>Sends how far the player is in the big challenge.</summary>
    public void startupdateChalesh_users()
    {
        var step = ReadStep();
        // Outside 1 to 10 the previous status is kept: after step 10, a step of 11 is sent with
        // "in_step10".
        if (step is >= 1 and <= Steps) status = string.Create(CultureInfo.InvariantCulture, $"in_step{step}");
        Ask(new(Endpoints.updateChalesh_users, ("user_step_num", step), ("user_step_value", stepValue), ("status", status), ("mobile", "00000"))
        {
            Answered = static _ => Store.Set("niaz_be_updateChalesh_users", "no"),
        });
    }

    /// <summary>Sends the player's wins and days for the club.</summary>
    public void startupdatepelvariClub() => Ask(new(Endpoints.updatepelvariClub,
        ("tedad_win_inDay_curr", Store.Int("win_inDay_gerefteShode")),
        ("neshan30win_inDay", Store.Int("neshan30win_inDay_gerefteShode")),
        ("neshan50win_inDay", Store.Int("neshan50win_inDay_gerefteShode")),
        ("neshan100win_inDay", Store.Int("neshan100win_inDay_gerefteShode")),
        ("peyvastegi_Curr", Store.Int("my_peyvastegi_Curr"))));

    /// <summary>A purchase brings tickets for the big challenge, and is told to the server.</summary>
    public void startCreateNewChalesh_kharid(int price, string product)
    {
        var tickets = product switch
        {
            "Epack1" or "Epack2" => 2,
            "Epack3" => 4,
            "Epack4" or "Epack5" or "Epack6" or "Ecoin6" => 10,
            _ => 0,
        };
        // Added before the request and independent of its result. Other products add no tickets
        // but are still reported.
        if (tickets > 0) Store.Set("ticket_offline", Store.Int("ticket_offline") + tickets);
        var step = ReadStep();
        Ask(new(Endpoints.addChalesh_kharid,
            ("user_step_num", step), ("user_step_value", stepValue), ("price", price), ("product_id", product),
            ("step_param_kharid", step is >= 1 and <= Steps ? Store.Int(GoalKey(step)) : 0)));
    }

    /// <summary>Outside the ten steps the value stays that of the last one.</summary>
    private int ReadStep()
    {
        var step = Player.ChallengeStep;
        if (step is >= 1 and <= Steps) stepValue = Store.Int(string.Create(CultureInfo.InvariantCulture, $"user_step_value_chbig_{step}"));
        return step;
    }

    /// <summary>
    /// Builds the key for both storing and reading a goal, for example "step3_param_ch_big".
    /// </summary>
    private static string GoalKey(int step) => string.Create(CultureInfo.InvariantCulture, $"step{step}_param_ch_big");
}
