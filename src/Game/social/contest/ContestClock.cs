using System.Globalization;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>What the competitions decide by: <see cref="group_mgr.timeServer2"/> as a number.</summary>
internal static class ContestClock
{
    /// <summary>The moment of the last reading.</summary>
    public static long Now => long.Parse(group_mgr.timeServer2, CultureInfo.InvariantCulture);
}
