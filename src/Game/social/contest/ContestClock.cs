using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>What the competitions decide by: <see cref="group_mgr.timeServer2"/> as a number.</summary>
internal static class ContestClock
{
    /// <summary>The moment of the last reading.</summary>
    public static long Now => long.Parse(group_mgr.timeServer2, CultureInfo.InvariantCulture);

    /// <summary>
    /// Countdowns go by the device itself and not by counting frames, since the game stands still while its window is in the
    /// background.
    /// </summary>
    public static long Until(long moment) => Math.Max(0, moment - DeviceClock.Now);
}
