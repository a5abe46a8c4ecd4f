using System.Globalization;

namespace Tarnvik.Net;

/// <summary>One try at a level. Its fields are the record as it goes to the server, in this order; once finished it never changes.</summary>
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

    /// <summary>Moves or seconds left.</summary>
    public int remaining;

    /// <summary>0 when the game ended in the middle of the level: what came after the last checkpoint is lost.</summary>
    public int counts_complete = 1;

    public string outcome = Active, reason = "", started_utc = "", finished_utc = "";

    /// <summary>What is granted next has been paid.</summary>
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

    /// <summary>False for one that has ended already: the first end counts.</summary>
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
