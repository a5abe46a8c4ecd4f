namespace Tarnvik.MainPage;

/// <summary>A purely decorative countdown at the top of the shop. It restarts each time the shop is opened, and nothing happens when it ends.</summary>
public sealed class shop_mgr(Label showTime, int playtimePrimary) : Component
{
    public static Image Build()
    {
        var seconds = ShopSettings.Current.playtimePrimary;
        var time = new Label("showTime", "", TextStyles.CounterNumber) { Offset = (0, -1) };
        return new Image("shop_clock", "timer_plate")
        {
            Anchor = Anchor.Top, Offset = (0, 96), Size = (168, 48), ScalesBordersWithHeight = true, Active = seconds > 0,
            Children = [time], Components = [new shop_mgr(time, seconds)],
        };
    }

    protected override void OnEnabled() => StartClock_qev2();

    private void StartClock_qev2() => RunCoroutine(Playtimer(World.Current.Clock.LocalTime));

    private IEnumerator Playtimer(DateTime start)
    {
        while (true)
        {
            var left = Math.Clamp(playtimePrimary - DeviceClock.GetSecondsSince(start), 0, playtimePrimary);
            showTime.ShowTime(left % TimeSpan.SecondsPerDay);
            if (left == 0) yield break;
            yield return Wait.Seconds(1);
        }
    }
}
