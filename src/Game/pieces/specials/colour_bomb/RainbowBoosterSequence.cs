using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// Fires the boosters that a colour bomb has made, one after another. While it lives nothing falls, the level isn't
/// judged, and its boosters go off in their own turn only. It lives on a child of the colour bomb.
/// </summary>
public sealed partial class RainbowBoosterSequence : Component, IUpdate
{
    /// <summary>A booster as it was when it joined.</summary>
    public sealed record Member(Item Item, Square Cell, ItemsTypes Type);

    private sealed class Registry
    {
        public readonly Dictionary<Item, RainbowBoosterSequence> SequencesBySource = [];
        public readonly Dictionary<Item, RainbowBoosterSequence> SequencesByBooster = [];
        public long LastSequenceId;
    }

    private static readonly WorldLocal<Registry> registry = new(() => new Registry());

    private readonly Dictionary<Item, Member> members = [];
    private readonly RainbowBoosterSchedule<Member> schedule;
    private readonly RainbowBoosterAttempt attempt;
    private readonly Item source;
    private readonly Square sourceCell;
    private Action? finishSource;

    /// <summary>The booster that may go off just now.</summary>
    private Item? dispatchPermit;

    private bool closed, sourceInvalidated, retireOnClose, appPaused;

    private RainbowBoosterSequence(Item source, RainbowBoosterAttempt attempt, float interval, Action? finish)
    {
        this.source = source;
        this.attempt = attempt;
        sourceCell = source.square!;
        schedule = new RainbowBoosterSchedule<Member>(interval);
        finishSource = finish;
    }

    /// <summary>Every booster was fired and has gone.</summary>
    public bool CompletedNormally { get; private set; }

    // ---- beginning

    public static bool Supports(ItemsTypes type) =>
        type is ItemsTypes.PACKAGE or ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED;

    /// <summary>The states in which boosters may begin to act together.</summary>
    public static bool Playable(GameState state) => state is GameState.Playing or GameState.PreWinAnimations;

    /// <summary>Null when this colour bomb can't begin a run now.</summary>
    public static RainbowBoosterSequence? Begin(Item? source, float interval, Action? finish)
    {
        if (LevelManager.THIS.Live() is not { } manager || !source.Exists() || source.square.Live() is not { } cell) return null;
        if (!source.Object.ActiveInHierarchy || registry.Value.SequencesBySource.ContainsKey(source)) return null;
        if (manager.field is not { } board || cell.field != board || !Playable(manager.GameStatus)) return null;

        var id = ++registry.Value.LastSequenceId;
        var run = new RainbowBoosterSequence(source, new RainbowBoosterAttempt(manager, board, manager.GameStatus, id), interval, finish);
        registry.Value.SequencesBySource[source] = run;
        source.Object.Add(new SceneObject("Rainbow booster sequence T026") { Components = [run] });
        return run;
    }

    /// <summary>Takes a fresh booster into the run.</summary>
    public bool Reserve(Item? item)
    {
        if (!Alive || !item.Exists() || !Supports(item.currentType) || registry.Value.SequencesByBooster.ContainsKey(item)) return false;
        if (item.square.Live() is not { } cell || cell.field != attempt.Board) return false;
        if (!item.Object.ActiveInHierarchy || item.destroying) return false;
        var member = new Member(item, cell, item.currentType);
        if (!schedule.Add(member)) return false;
        members[item] = member;
        registry.Value.SequencesByBooster[item] = this;
        item.RainbowSequenceAttempt = attempt;
        Trace(item, "reserve");
        return true;
    }

    /// <summary>All boosters are in: the firing begins.</summary>
    public void Seal()
    {
        if (Alive) schedule.Seal();
    }

    // ---- asking

    public bool Alive => !closed && !schedule.Finished;
    public bool ContextActive => Alive && SameAttempt;

    private bool SameAttempt =>
        !sourceInvalidated && attempt.IsBoardActive && source.Exists() && source.Object.ActiveInHierarchy && source.square == sourceCell;

    // ---- running

    public void Update()
    {
        if (closed) return;
        if (!SameAttempt)
        {
            Cancel();
            return;
        }
        var clock = World.Current.Clock;
        var paused = appPaused || attempt.Manager.GameStatus == GameState.Pause || clock.TimeScale == 0;
        SafeCall.Run(() => schedule.Tick(clock.DeltaTime, paused, Valid, Settled, Dispatch));
        if (schedule.Finished) Close();
    }

    private bool Valid(Member member)
    {
        var item = member.Item;
        return SameAttempt && item.Exists() && members.GetValueOrDefault(item) == member
            && item.Object.ActiveInHierarchy && item.square == member.Cell && member.Cell.Item == item
            && member.Cell.field == attempt.Board && item.currentType == member.Type && !item.destroying;
    }

    private bool Settled(Member member)
    {
        var (item, cell, type) = member;
        return !item.Exists() || members.GetValueOrDefault(item) != member || !item.Object.ActiveInHierarchy
            || !cell.Exists() || cell.Item != item || item.square != cell || item.currentType != type;
    }

    private bool Dispatch(Member member)
    {
        var item = member.Item;
        dispatchPermit = item;
        Trace(item, "dispatch");
        try
        {
            item.DestroyItem(showScore: true, explodedItem: source);
        }
        finally
        {
            dispatchPermit = null;
        }
        return !item.Exists() || !item.Object.ActiveInHierarchy || item.destroying;
    }

    // ---- ending

    public void Cancel()
    {
        if (closed) return;
        schedule.Cancel();
        Close();
    }

    private void Close()
    {
        if (closed) return;
        var same = SameAttempt;
        var timedOut = schedule.State == RainbowBoosterSchedule<Member>.Phase.TimedOut;
        if (!same || timedOut) attempt.Aborted = true;
        closed = true;
        dispatchPermit = null;
        CompletedNormally = schedule is
        { State: RainbowBoosterSchedule<Member>.Phase.Completed, RejectedCount: 0, InvalidatedCount: 0 };
        ReleaseReservations();
        if (!CompletedNormally)
        {
            Log.Warning($"T026 sequence ended: {schedule.State}; dispatched={schedule.DispatchCount}; rejected={schedule.RejectedCount};"
                + $" invalidated={schedule.InvalidatedCount}. Review gameplay; no forced catch-up activations were issued.");
        }
        SafeCall.Run(() =>
        {
            if ((retireOnClose || timedOut) && attempt.Manager == LevelManager.THIS && attempt.Manager.field == attempt.Board) RemoveFiredBoosters();
            if (same) finishSource?.Invoke();
        });
        finishSource = null;
        Object.Destroy();
    }

    /// <summary>Boosters that were never fired are ordinary boosters again.</summary>
    private void ReleaseReservations()
    {
        var owners = registry.Value.SequencesBySource;
        var reservations = registry.Value.SequencesByBooster;
        foreach (var entry in schedule.Entries)
        {
            var item = entry.Value.Item;
            if (reservations.GetValueOrDefault(item) == this) reservations.Remove(item);
            if (entry.State is RainbowBoosterSchedule<Member>.MemberState.Dispatched or RainbowBoosterSchedule<Member>.MemberState.Settled) continue;
            if (!item.Exists() || item.RainbowSequenceAttempt != attempt) continue;
            item.RainbowSequenceAttempt = null;
            item.RainbowSequenceDispatched = false;
        }
        members.Clear();
        if (owners.GetValueOrDefault(source) == this) owners.Remove(source);
    }

    /// <summary>Removes fired boosters that still stand: they carry the mark of a run that is over and would never go off.</summary>
    private void RemoveFiredBoosters()
    {
        foreach (var entry in schedule.Entries)
        {
            if (entry.State == RainbowBoosterSchedule<Member>.MemberState.Dispatched && entry.Value.Item.RainbowSequenceAttempt == attempt)
            {
                RetireConsumed(entry.Value.Item, entry.Value.Cell);
            }
        }
        if (retireOnClose) RetireConsumed(source, sourceCell);
    }

    private void RetireConsumed(Item item, Square cell)
    {
        if (!item.Exists() || item.square != cell || cell.field != attempt.Board || !item.Object.ActiveInHierarchy) return;
        if (cell.Item == item) cell.Item = null;
        ObjectPooler.Instance.PutBack(item.Object);
    }

    protected override void OnDisabled() => Cancel();
    protected override void OnPause(bool paused) => appPaused = paused;
}
