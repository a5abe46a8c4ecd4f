using System.Globalization;

namespace Tarnvik.Social;

/// <summary>
/// Shows the time until the end of the week, which is when Saturday begins. The weekly leaderboard switches to the new week one minute later.
/// </summary>
public sealed class timer_leader_h_mande(Label txt_time_leader_h) : Component
{
    private const long total_second_haftegi = 604_800;

    private static readonly DateTime firstWeekStart = new(2019, 7, 6);

    public static string getTime_ta_payan_hafte()
    {
        var seconds = total_second_haftegi - DeviceClock.GetSecondsSince(firstWeekStart) % total_second_haftegi;
        return string.Create(CultureInfo.InvariantCulture,
            $"{seconds / 86_400} روز {seconds / 3600 % 24} ساعت {seconds / 60 % 60} دقیقه {seconds % 60} ثانیه ");
    }

    protected override void OnEnabled() => RunCoroutine(timer_dec());

    private IEnumerator timer_dec()
    {
        while (true)
        {
            txt_time_leader_h.Text = getTime_ta_payan_hafte();
            yield return Wait.Seconds(1);
        }
    }
}
