using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The celebration on the board after a level is won, before the result is shown.</summary>
internal static class BoardWinCelebration
{
    public const int MaxLightTrails = 5;

    private const float ExplosionSeconds = 3;

    /// <summary>Turns a few plain pieces into striped pieces, then makes all special pieces explode.</summary>
    /// <param name="trailCount">The number of remaining moves that are turned into striped pieces. Not used in timed levels.</param>
    public static IEnumerator PreWinLoop(LevelManager manager, int trailCount)
    {
        var boardHandle = manager.BoardHandle;
        var board = boardHandle.Board!;
        var level = boardHandle.Level!;
        bool ShouldContinue() => !manager.skipWin && boardHandle.IsCurrentBoard;
        var trails = new List<TrailEffect>();
        var banner = manager.preCompleteBanner;
        var bannerShown = false;
        try
        {
            var isMoveLimited = level.limitType == LIMIT.MOVES;
            var from = manager.movesTransform is Element movesLabel ? movesLabel.WorldCentre : manager.Object.WorldPosition + new Vector2(0, 5);
            foreach (var piece in board.GetRandomItems(isMoveLimited ? trailCount : MaxLightTrails))
            {
                if (!ShouldContinue()) yield break;
                var trail = TrailEffect.Create(from, piece);
                trails.Add(trail);
                trail.StartAnim(targetPiece =>
                {
                    if (isMoveLimited) manager.SetMovesOrSecondsLeft(manager.MovesOrSecondsLeft - 1);
                    targetPiece.NextType = PieceTypeExtensions.ChooseRandomStripedType();
                    targetPiece.ChangeType();
                });
                yield return Wait.Seconds(0.3f);
            }
            while (ShouldContinue() && trails.Exists(static trail => trail is { IsActive: true, WorkComplete76: false })) yield return null;
            if (!ShouldContinue()) yield break;
            manager.SetMovesOrSecondsLeft(0);

            do
            {
                while (ShouldContinue() && board.GetAllExtaItems().FirstOrDefault() is { } specialPiece)
                {
                    ActivateSpecialPiece(board, specialPiece);
                    manager.DragBlocked = true;
                    yield return Wait.Seconds(0.1f);
                    manager.FindMatches();
                }
                while (ShouldContinue() && manager.findMatchesStarted) yield return null;
            }
            while (ShouldContinue() && board.GetAllExtaItems().Count > 0);
            if (!ShouldContinue()) yield break;

            manager.FindMatches();
            while (ShouldContinue() && manager.DragBlocked) yield return null;
            yield return Wait.Seconds(1);
            if (!ShouldContinue() || !banner.Exists()) yield break;
            banner.Active = bannerShown = true;
            for (var endTime = World.Current.Clock.GameTime + 3; ShouldContinue() && World.Current.Clock.GameTime < endTime;) yield return null;
        }
        finally
        {
            var isSameBoard = boardHandle.IsCurrentBoard;
            // The banner may have just appeared, so let it fade out instead of hiding it at once.
            if (bannerShown && isSameBoard) banner.NullIfDestroyed()?.Get<TimedPopup>()?.CloseEarly();
            foreach (var trail in trails)
            {
                if (trail.Exists() && (!isSameBoard || manager.skipWin || !trail.WorkComplete76)) trail.Cancel76();
            }
        }
    }

    /// <summary>Makes the remaining special pieces explode. Repeats this for three seconds, because explosions can free trapped special pieces.</summary>
    public static IEnumerator ExplodeRemainingSpecialPieces(LevelManager manager)
    {
        var boardHandle = manager.BoardHandle;
        for (var endTime = World.Current.Clock.GameTime + ExplosionSeconds; boardHandle.IsCurrentBoard && World.Current.Clock.GameTime < endTime;)
        {
            foreach (var specialPiece in boardHandle.Board!.GetAllExtaItems()) ActivateSpecialPiece(boardHandle.Board, specialPiece);
            yield return Wait.Seconds(0.1f);
        }
    }

    private static void ActivateSpecialPiece(FieldBoard board, Item specialPiece)
    {
        // Skip pieces that are already exploding: this method is called repeatedly, and a colour bomb takes several frames to disappear.
        if (specialPiece.destroying) return;
        if (specialPiece.currentType == ItemsTypes.MULTICOLOR && board.GetRandomItems(1).FirstOrDefault() is { } partner)
            specialPiece.Check(specialPiece, partner);
        else specialPiece.DestroyItem();
    }
}
