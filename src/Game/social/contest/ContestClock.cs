using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>The time by which the competitions decide whether they are running.</summary>
internal static class ContestClock
{
    /// <summary>In seconds since 1970, local time. The value changes only when <see cref="group_mgr.timeServer2"/> is updated.</summary>
    public static long Now => long.Parse(group_mgr.timeServer2, CultureInfo.InvariantCulture);
}
