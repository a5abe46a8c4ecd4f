using System.Globalization;
using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The clock that decides whether a competition is running.</summary>
internal static class ContestClock
{
    /// <summary>The current time in seconds, like <see cref="DeviceClock.Now"/>. Changes only when <see cref="group_mgr.timeServer2"/> is updated.</summary>
    public static long Now => long.Parse(group_mgr.timeServer2, CultureInfo.InvariantCulture);

    /// <summary>Runs the action when a new day begins while the main page is open, because competitions can begin or end overnight.</summary>
    public static void RunOnEachNewDay(MainPageController page, Action action)
    {
        DateOnly? lastDay = null;
        page.Add(new ValueWatcher<DateOnly>(static () => DateOnly.FromDateTime(World.Current.Clock.LocalTime), today =>
        {
            var isNewDay = lastDay != null && lastDay != today;
            lastDay = today;
            if (isNewDay) action();
        }));
    }
}
