using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The clock that decides whether a competition is running.</summary>
internal static class ContestClock
{
    /// <summary>The current time in seconds, like <see cref="DeviceClock.Now"/>. Changes only when <see cref="group_mgr.timeServer2"/> is updated.</summary>
    public static long Now => long.Parse(group_mgr.timeServer2, CultureInfo.InvariantCulture);
}
