using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The celebration before a win, on the board.</summary>
internal static class BoardWinCelebration
{
    public const int MaxTrails = 5;

    private const float FinaleSeconds = 3;

    /// <summary>The last moves turn into striped pieces, and everything that can fire does.</summary>
    /// <param name="manager">Of the won level.</param>
    /// <param name="left">So many moves are worth a striped piece.</param>
    public static IEnumerator PreWinLoop(LevelManager manager, int left)
    {
        var stamp = manager.BoardHandle;
        var board = stamp.Board!;
        var data = stamp.Level!;
        bool Goes() => !manager.skipWin && stamp.IsCurrent;
        var trails = new List<TrailEffect>();
        var banner = manager.preCompleteBanner;
        var bannerShown = false;
        try
        {
            var moves = data.limitType == LIMIT.MOVES;
            var from = manager.movesTransform is Element place ? place.CentreInWorld : manager.Object.WorldPosition + new Vector2(0, 5);
            foreach (var piece in board.GetRandomItems(moves ? left : MaxTrails))
            {
                if (!Goes()) yield break;
                var trail = TrailEffect.Create(from, piece);
                trails.Add(trail);
                trail.StartAnim(landed =>
                {
                    if (moves) manager.SetMovesOrSecondsLeft(manager.MovesOrSecondsLeft - 1);
                    landed.NextType = ItemsTypesExtensions.RandomStripedType();
                    landed.ChangeType();
                });
                yield return Wait.Seconds(0.3f);
            }
            while (Goes() && trails.Exists(static trail => trail is { IsActive: true, WorkComplete76: false })) yield return null;
            if (!Goes()) yield break;
            manager.SetMovesOrSecondsLeft(0);

            do
            {
                while (Goes() && board.GetAllExtaItems().FirstOrDefault() is { } special)
                {
                    ActivateSpecial(board, special);
                    manager.DragBlocked = true;
                    yield return Wait.Seconds(0.1f);
                    manager.FindMatches();
                }
                while (Goes() && manager.findMatchesStarted) yield return null;
            }
            while (Goes() && board.GetAllExtaItems().Count > 0);
            if (!Goes()) yield break;

            manager.FindMatches();
            while (Goes() && manager.DragBlocked) yield return null;
            yield return Wait.Seconds(1);
            if (!Goes() || !banner.Exists()) yield break;
            banner.Active = bannerShown = true;
            for (var end = World.Current.Clock.Time + 3; Goes() && World.Current.Clock.Time < end;) yield return null;
        }
        finally
        {
            var same = stamp.IsCurrent;
            if (bannerShown && same && banner.Exists()) banner.Active = false;
            foreach (var trail in trails)
            {
                if (trail.Exists() && (!same || manager.skipWin || !trail.WorkComplete76)) trail.Cancel76();
            }
        }
    }

    /// <summary>Its time is over: all that is left goes off together, and what lay behind a cage or a cover follows. Nothing new is born.</summary>
    public static IEnumerator ExplodeRemainingPieces(LevelManager manager)
    {
        var stamp = manager.BoardHandle;
        for (var end = World.Current.Clock.Time + FinaleSeconds; stamp.IsCurrent && World.Current.Clock.Time < end;)
        {
            foreach (var special in stamp.Board!.GetAllExtaItems()) ActivateSpecial(stamp.Board, special);
            yield return Wait.Seconds(0.1f);
        }
    }

    private static void ActivateSpecial(FieldBoard board, Item special)
    {
        // A colour bomb takes its time.
        if (special.destroying) return;
        if (special.currentType == ItemsTypes.MULTICOLOR && board.GetRandomItems(1).FirstOrDefault() is { } partner) special.Check(special, partner);
        else special.DestroyItem();
    }
}
