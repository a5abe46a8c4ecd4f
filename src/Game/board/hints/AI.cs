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
    private readonly KeptRoutine search;

    /// <summary>What the search has found; its <see cref="PossibleMove.Items"/> are null while there is no hint.</summary>
    private PossibleMove shown;
    private readonly List<PieceStamp> hintedPieces = [];
    private BoardStamp hinted;

    /// <summary>The search waits to show its hint.</summary>
    private bool isAboutToShow;

    public static AI? THIS => current.Value.Live();

    /// <summary>Hints may be shown: nothing has begun to fall since the last search.</summary>
    public bool allowShowTip;

    /// <summary>A lesson shows a move of its own: another one would only confuse.</summary>
    public bool IsSilent;

    /// <summary>The move of the board for which a hint was taken.</summary>
    public int tipID { get; private set; }

    /// <summary>The automatic player's last move did nothing: it tries another colour.</summary>
    public bool changeTipAI { get; private set; }

    /// <summary>The piece to drag.</summary>
    public Item? TipItem => shown.Items is [var first, ..] ? first : null;

    public AI() => search = new KeptRoutine(this, CheckPossibleCombines);

    protected override void OnCreated() => current.Value = this;

    protected override void OnDisabled() => CancelHint77();

    /// <summary>Begins anew, whatever was being looked for.</summary>
    public void Search()
    {
        search.Stop();
        search.Begin();
    }

    /// <summary>One search for as long as nothing happens: a board at rest makes no garbage.</summary>
    public IEnumerable CheckPossibleCombines()
    {
        if (LevelManager.THIS.Live() is not { field: { } board, levelData: not null } manager) yield break;
        var stamp = manager.Stamp;
        while (true)
        {
            isAboutToShow = false;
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
            if (moves.Find(board, skips) is { } move)
            {
                showTip(move);
                isAboutToShow = true;
                yield return Wait.Seconds(TimeToLook);
                if (!HintContext77) continue;
                // What is found while a lesson waits is the lesson's own swap.
                if (manager.GameStatus == GameState.Tutorial || (!IsSilent && !manager.IsInRiddle)) Beckon();
                if (!manager.DebugSettings.AI || manager.GameStatus != GameState.Playing) continue;
                Drag(shown);
                yield return Wait.Seconds(1);
                changeTipAI = HintContext77;
            }
            // Nothing found among some of the colours says nothing about the others.
            else if (changeTipAI) changeTipAI = false;
            else if (manager.CanRunNoMatches && !board.HasPiece(static piece => piece.IsBusy)) manager.NoMatches();
        }
    }

    /// <summary>Who has no move left needs no hint.</summary>
    private static bool IsInPlay(LevelManager manager) =>
        manager.GameStatus == GameState.Tutorial || manager is { GameStatus: GameState.Playing, levelData.limit: > 0 };

    // ---- the hint

    public void showTip(PossibleMove move)
    {
        changeTipAI = false;
        if (HintContext77 && move == shown) return;
        var manager = LevelManager.THIS;
        shown = move;
        tipID = manager.moveID;
        hinted = manager.Stamp;
        hintedPieces.Clear();
        foreach (var piece in move.Items) hintedPieces.Add(piece.Stamp);
    }

    public void CancelHint77() => shown = default;

    /// <summary>The hint still fits the board.</summary>
    public bool HintContext77
    {
        get
        {
            if (shown.Items == null || !allowShowTip || LevelManager.THIS.Live() is not { } manager) return false;
            if (!hinted.IsCurrent || manager.moveID != tipID || manager.DragBlocked || !IsInPlay(manager)) return false;
            foreach (var piece in hintedPieces)
            {
                if (!piece.StandsOn(hinted.Board) || piece.Item!.destroying) return false;
            }
            return true;
        }
    }

    public void LateUpdate()
    {
        if (shown.Items != null && !HintContext77) LoseHint();
    }

    /// <summary>The player touched the board without a move: the search goes on, since no pass will start it again.</summary>
    private void LoseHint()
    {
        CancelHint77();
        if (isAboutToShow) Search();
    }

    private void Beckon()
    {
        foreach (var piece in shown.Items) piece.anim?.Trigger(PieceClips.Tip);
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
