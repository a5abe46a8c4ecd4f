using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>
/// Looks for a move on a settled board. What it finds it shows again and again until the player moves; when there is nothing
/// to find, the board is shuffled. With the switch of the automatic player it also makes the move.
/// </summary>
public sealed class AI : Component, ILateUpdate
{
    private const float TimeToThink = 1, TimeToLook = 1, BlockedPause = 2;

    private static readonly WorldLocal<AI?> current = new();

    private readonly MoveSearch moves = new();
    private Routine? search, hint;
    private PossibleMove shown;
    private int[] generations = [];
    private BoardStamp hinted;

    public static AI? THIS => current.Value.Live();

    /// <summary>Hints may be shown: nothing has begun to fall since the last search.</summary>
    public bool allowShowTip;

    /// <summary>A lesson shows a move of its own: two at once would only confuse.</summary>
    public bool IsSilent;

    /// <summary>The move of the board for which a hint was taken.</summary>
    public int tipID { get; private set; }

    /// <summary>The automatic player's last move did nothing: it tries another colour.</summary>
    public bool changeTipAI { get; private set; }

    /// <summary>The piece to drag.</summary>
    public Item? TipItem => shown.Items is [var first, ..] ? first : null;

    protected override void OnCreated() => current.Value = this;

    protected override void OnDisabled() => CancelHint77();

    /// <summary>Begins anew, whatever was being looked for.</summary>
    public void Search()
    {
        search?.Stop();
        search = Run(CheckPossibleCombines());
    }

    public IEnumerator CheckPossibleCombines()
    {
        if (LevelManager.THIS.Live() is not { field: { } board, levelData: not null } manager) yield break;
        var stamp = manager.Stamp;
        while (true)
        {
            yield return Wait.Seconds(TimeToThink);
            if (!stamp.IsCurrent) yield break;
            if (!IsInPlay(manager) || manager.findMatchesStarted) continue;
            if (manager.DragBlocked)
            {
                yield return Wait.Seconds(BlockedPause);
                continue;
            }

            allowShowTip = true;
            Func<bool>? skips = changeTipAI ? static () => World.Current.Rules.Chance(0.5f) : null;
            if (moves.Find(board, manager.GameStatus == GameState.Tutorial, skips) is { } move)
            {
                showTip(move);
                yield break;
            }
            // Nothing found among some of the colours says nothing about the others.
            if (changeTipAI) changeTipAI = false;
            else if (manager.CanRunNoMatches && !board.GetItems().Exists(static piece => piece.IsBusy)) manager.NoMatches();
        }
    }

    /// <summary>Who has no move left needs no hint.</summary>
    private static bool IsInPlay(LevelManager manager) =>
        manager.GameStatus == GameState.Tutorial || manager is { GameStatus: GameState.Playing, levelData.limit: > 0 };

    // ---- the hint

    public void showTip(PossibleMove move)
    {
        if (hint is { Done: false } && HintContext77 && shown.Items.SequenceEqual(move.Items)) return;
        CancelHint77();
        var manager = LevelManager.THIS;
        shown = move;
        tipID = manager.moveID;
        hinted = manager.Stamp;
        generations = [.. move.Items.Select(static piece => piece.Juice24Generation)];
        if (!HintContext77) return;
        changeTipAI = false;
        hint = Run(Show());
    }

    public void CancelHint77()
    {
        hint?.Stop();
        hint = null;
        shown = default;
    }

    /// <summary>The hint still fits the board.</summary>
    public bool HintContext77
    {
        get
        {
            if (shown.Items == null || !allowShowTip || LevelManager.THIS.Live() is not { } manager) return false;
            if (!hinted.IsCurrent || manager.moveID != tipID || manager.DragBlocked || !IsInPlay(manager)) return false;
            for (var i = 0; i < generations.Length; i++)
            {
                if (shown.Items[i] is not { IsActive: true, destroying: false } piece || piece.Juice24Generation != generations[i]) return false;
                if (piece.square is not { } cell || cell.Item != piece || cell.field != hinted.Board) return false;
            }
            return true;
        }
    }

    public void LateUpdate()
    {
        if (hint != null && !HintContext77) LoseHint();
    }

    /// <summary>The player touched the board without a move: the search goes on, since no pass will start it again.</summary>
    private void LoseHint()
    {
        CancelHint77();
        if (search is null or { Done: true }) Search();
    }

    private IEnumerator Show()
    {
        yield return Wait.Seconds(TimeToLook);
        if (!HintContext77) yield break;
        foreach (var piece in IsSilent ? [] : shown.Items)
        {
            piece.anim?.SetFlag(PieceClips.Idle, false);
            piece.anim?.Trigger(PieceClips.Tip);
        }
        if (LevelManager.THIS.DebugSettings.AI && LevelManager.GetGameStatus == GameState.Playing)
        {
            Drag(shown);
            yield return Wait.Seconds(1);
            changeTipAI = HintContext77;
        }
        Search();
    }

    /// <summary>Makes a move with the player's own hand.</summary>
    public static void Drag(PossibleMove move)
    {
        var place = move.Items[0].square!.Object.WorldPosition;
        var hand = InputHandler.Instance;
        hand.MouseDown(place);
        hand.MouseMove(place + move.Swipe);
        hand.MouseUp(place + move.Swipe);
    }
}
