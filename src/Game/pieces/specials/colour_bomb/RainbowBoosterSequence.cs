using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>After a colour bomb has created special pieces, explodes them one by one. The board waits until all have exploded.</summary>
public sealed partial class RainbowBoosterSequence : Component, IUpdate
{
    /// <summary>A special piece in the sequence, with the cell and the kind that it had when it was added.</summary>
    public sealed record Member(Item Item, Square Cell, ItemsTypes Type);

    private sealed class ExplosionSequenceRegistry
    {
        public readonly Dictionary<Item, RainbowBoosterSequence> SequencesByStartingColorBomb = [];
        public readonly Dictionary<Item, RainbowBoosterSequence> SequencesByPieceToExplode = [];
        public long LastSequenceId;
    }

    private static readonly PerWorldValue<ExplosionSequenceRegistry> sequenceRegistry = new(() => new ExplosionSequenceRegistry());

    private readonly Dictionary<Item, Member> members = [];
    private readonly RainbowBoosterSchedule<Member> schedule;
    private readonly RainbowBoosterAttempt attempt;
    private readonly Item source;
    private readonly Square sourceCell;
    private Action? finishSource;

    /// <summary>The piece that may explode at this moment. Hits on the other pieces of the sequence are ignored.</summary>
    private Item? dispatchPermit;

    private bool closed, sourceInvalidated, retireOnClose, appPaused;

    private RainbowBoosterSequence(Item source, RainbowBoosterAttempt attempt, float secondsBetweenBoosters, Action? onFinished)
    {
        this.source = source;
        this.attempt = attempt;
        sourceCell = source.square!;
        schedule = new RainbowBoosterSchedule<Member>(secondsBetweenBoosters);
        finishSource = onFinished;
    }

    /// <summary>True if all special pieces of the sequence have exploded.</summary>
    public bool CompletedNormally { get; private set; }

    // ---- starting a sequence

    public static bool Supports(ItemsTypes type) =>
        type is ItemsTypes.PACKAGE or ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED;

    /// <summary>True in the game states in which combined effects of special pieces can start.</summary>
    public static bool Playable(GameState state) => state is GameState.Playing or GameState.PreWinAnimations;

    /// <summary>
    /// Starts a sequence of explosions for this colour bomb. Returns null if no sequence can start, for example because the bomb already has one.
    /// </summary>
    public static RainbowBoosterSequence? Begin(Item? source, float secondsBetweenBoosters, Action? onFinished)
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager || !source.Exists() || source.square.NullIfDestroyed() is not { } cell) return null;
        if (!source.Object.IsActiveInHierarchy || sequenceRegistry.Value.SequencesByStartingColorBomb.ContainsKey(source)) return null;
        if (manager.field is not { } board || cell.field != board || !Playable(manager.GameStatus)) return null;

        var sequenceId = ++sequenceRegistry.Value.LastSequenceId;
        var sequence = new RainbowBoosterSequence(
            source, new RainbowBoosterAttempt(manager, board, manager.GameStatus, sequenceId), secondsBetweenBoosters, onFinished);
        sequenceRegistry.Value.SequencesByStartingColorBomb[source] = sequence;
        source.Object.Add(new SceneObject("Rainbow booster sequence T026") { Components = [sequence] });
        return sequence;
    }

    /// <summary>
    /// Adds a special piece to the pieces that will explode one after the other. Returns false if the piece can't be added, for example because it is already
    /// exploding.
    /// </summary>
    public bool Reserve(Item? item)
    {
        if (!Alive || !item.Exists() || !Supports(item.currentType) || sequenceRegistry.Value.SequencesByPieceToExplode.ContainsKey(item)) return false;
        if (item.square.NullIfDestroyed() is not { } cell || cell.field != attempt.Board) return false;
        if (!item.Object.IsActiveInHierarchy || item.destroying) return false;
        var member = new Member(item, cell, item.currentType);
        if (!schedule.Add(member)) return false;
        members[item] = member;
        sequenceRegistry.Value.SequencesByPieceToExplode[item] = this;
        item.RainbowSequenceAttempt = attempt;
        Trace(item, "reserve");
        return true;
    }

    /// <summary>Starts the explosions. Call this after adding all special pieces.</summary>
    public void Seal()
    {
        if (Alive) schedule.Seal();
    }

    // ---- state of the sequence

    public bool Alive => !closed && !schedule.Finished;
    public bool ContextActive => Alive && SameAttempt;

    private bool SameAttempt =>
        !sourceInvalidated && attempt.HasSameBoardAndState && source.Exists() && source.Object.IsActiveInHierarchy && source.square == sourceCell;

    // ---- updating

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
            && item.Object.IsActiveInHierarchy && item.square == member.Cell && member.Cell.Item == item
            && member.Cell.field == attempt.Board && item.currentType == member.Type && !item.destroying;
    }

    private bool Settled(Member member)
    {
        var (item, cell, type) = member;
        return !item.Exists() || members.GetValueOrDefault(item) != member || !item.Object.IsActiveInHierarchy
            || !cell.Exists() || cell.Item != item || item.square != cell || item.currentType != type;
    }

    private bool Dispatch(Member member)
    {
        var item = member.Item;
        dispatchPermit = item;
        Trace(item, "dispatch");
        try
        {
            item.DestroyItem(showScore: true, destroyer: source);
        }
        finally
        {
            dispatchPermit = null;
        }
        return !item.Exists() || !item.Object.IsActiveInHierarchy || item.destroying;
    }

    // ---- ending a sequence

    public void Cancel()
    {
        if (closed) return;
        schedule.Cancel();
        Close();
    }

    private void Close()
    {
        if (closed) return;
        var isSameAttempt = SameAttempt;
        var timedOut = schedule.State == RainbowBoosterSchedule<Member>.Phase.TimedOut;
        if (!isSameAttempt || timedOut) attempt.Aborted = true;
        closed = true;
        dispatchPermit = null;
        CompletedNormally = schedule is
        { State: RainbowBoosterSchedule<Member>.Phase.Completed, RejectedCount: 0, InvalidatedCount: 0 };
        ReleaseReservedBoosters();
        if (!CompletedNormally)
        {
            Log.Warning($"T026 sequence ended: {schedule.State}; dispatched={schedule.DispatchCount}; rejected={schedule.RejectedCount};"
                + $" invalidated={schedule.InvalidatedCount}. Review gameplay; no forced catch-up activations were issued.");
        }
        SafeCall.Run(() =>
        {
            if ((retireOnClose || timedOut) && attempt.Manager == LevelManager.THIS && attempt.Manager.field == attempt.Board) RemoveFiredBoosters();
            if (isSameAttempt) finishSource?.Invoke();
        });
        finishSource = null;
        Object.Destroy();
    }

    /// <summary>Ends the protection of pieces that haven't exploded, so that any hit can destroy them again.</summary>
    private void ReleaseReservedBoosters()
    {
        var sequencesByColorBomb = sequenceRegistry.Value.SequencesByStartingColorBomb;
        var sequencesBySpecialPiece = sequenceRegistry.Value.SequencesByPieceToExplode;
        foreach (var entry in schedule.Entries)
        {
            var item = entry.Value.Item;
            if (sequencesBySpecialPiece.GetValueOrDefault(item) == this) sequencesBySpecialPiece.Remove(item);
            if (entry.State is RainbowBoosterSchedule<Member>.MemberState.Dispatched or RainbowBoosterSchedule<Member>.MemberState.Settled) continue;
            if (!item.Exists() || item.RainbowSequenceAttempt != attempt) continue;
            item.RainbowSequenceAttempt = null;
            item.RainbowSequenceDispatched = false;
        }
        members.Clear();
        if (sequencesByColorBomb.GetValueOrDefault(source) == this) sequencesByColorBomb.Remove(source);
    }

    /// <summary>
    /// Removes special pieces whose explosions were interrupted when the sequence ended early. Otherwise, they would stay on the board, because they ignore all
    /// further hits.
    /// </summary>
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
        if (!item.Exists() || item.square != cell || cell.field != attempt.Board || !item.Object.IsActiveInHierarchy) return;
        if (cell.Item == item) cell.Item = null;
        ObjectPooler.Instance.PutBack(item.Object);
    }

    protected override void OnDisabled() => Cancel();
    protected override void OnPause(bool paused) => appPaused = paused;
}
