using System.Globalization;

namespace Tarnvik.Net;

/// <summary>A report about one attempt at a level, for the server's statistics. The fields are sent in the order in which they are declared.</summary>
public sealed class BrenmarAttemptRecord
{
    public const string Active = "active", Interrupted = "interrupted", MovesLimit = "moves", TimeLimit = "time";

    public int schema_version = 1;
    public string attempt_id = "", code_user = "";
    public int level_number, client_version;
    public string build_version = "", config_revision = "", mode = "", limit_kind = "";
    public int is_test, cup_index, cup_adjusted, asset_limit, configured_limit, initial_limit;
    public int moves_used, seconds_used, paid_continues, free_continues;
    public int paid_extra_moves, other_extra_moves, paid_extra_seconds, other_extra_seconds, continue_cost;

    /// <summary>The number of moves or seconds that the player had left at the end or, if the end wasn't recorded, at the last save.</summary>
    public int remaining;

    /// <summary>1 if the numbers in this report are complete. 0 if the game was closed during the level, because some numbers may then be too low.</summary>
    public int counts_complete = 1;

    public string outcome = Active, reason = "", started_utc = "", finished_utc = "";

    /// <summary>True if the player has paid to continue the level, but hasn't received the additional moves or seconds yet.</summary>
    private bool pendingPaid;

    private bool IsAttemptRunning => outcome == Active;

    private bool IsTimeLimited => limit_kind == TimeLimit;

    public static string FormatUtc(DateTime time) => time.ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture);

    public void UseMove()
    {
        if (IsAttemptRunning) moves_used++;
    }

    public void UseSecond()
    {
        if (IsAttemptRunning && IsTimeLimited) seconds_used++;
    }

    public void PaidContinue(int cost)
    {
        if (!IsAttemptRunning) return;
        paid_continues++;
        continue_cost += Math.Max(0, cost);
        pendingPaid = true;
    }

    public void ContinueGranted(int movesOrSeconds)
    {
        if (!IsAttemptRunning) return;
        if (!pendingPaid) free_continues++;
        AddExtra(movesOrSeconds, pendingPaid);
        pendingPaid = false;
    }

    public void AddExtra(int movesOrSeconds, bool isPaid)
    {
        if (!IsAttemptRunning || movesOrSeconds <= 0) return;
        ref var extra = ref IsTimeLimited
            ? ref isPaid ? ref paid_extra_seconds : ref other_extra_seconds
            : ref isPaid ? ref paid_extra_moves : ref other_extra_moves;
        extra += movesOrSeconds;
    }

    public bool Finish(string endOutcome, string endReason, int movesOrSecondsLeft, string endTimeUtc)
    {
        if (!IsAttemptRunning) return false;
        outcome = endOutcome;
        reason = endReason;
        finished_utc = endTimeUtc;
        remaining = Math.Max(0, movesOrSecondsLeft);
        if (endOutcome == Interrupted) counts_complete = 0;
        return true;
    }
}
