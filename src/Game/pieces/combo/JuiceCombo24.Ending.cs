using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// This part counts down the short delay before special pieces take effect. If the level ends or a piece is removed during the delay, the effect is cancelled.
/// </summary>
public sealed partial class JuiceCombo24
{
    public static void GameStateChanging(LevelManager? manager, GameState newState)
    {
        if (newState == GameState.Pause || manager.NullIfDestroyed()?.field is not { } board) return;
        if (!boards.Value.TryGetValue(board, out var boardCombo)) return;
        foreach (var beat in boardCombo.beats.ToArray())
        {
            if (!beat.Committed && beat.State != newState) boardCombo.Cancel(beat, cleanUpBoard: true);
        }
        boardCombo.pairAnimation.ShowOriginalSprites();
        if (!RainbowBoosterSequence.Playable(newState)) boardCombo.pairAnimation.StopAnimations();
    }

    private void Cancel(Beat beat, bool cleanUpBoard)
    {
        if (beat.Cancelled || beat.Committed) return;
        beat.Cancel();
        if (!cleanUpBoard || beat.Manager != LevelManager.THIS || beat.Manager.field != board) return;
        if (!beat.Presentation)
        {
            RemoveChargedBooster(beat.FirstPieceHandle);
            RemoveChargedBooster(beat.SecondPieceHandle);
        }
        else if (beat.Manager.GameStatus == beat.State)
        {
            beat.Manager.FindMatches();
        }
    }

    /// <summary>Removes a swapped special piece whose effect was cancelled. Otherwise, the piece would stay on the board for ever.</summary>
    private void RemoveChargedBooster(PieceHandle piece)
    {
        if (!Beat.Live(piece, board) || piece.Item is not { destroying: true } item) return;
        var cell = item.square!;
        if (cell.Item == item) cell.Item = null;
        item.DestroyBehaviour();
    }

    public void Update()
    {
        if (beats.Count > 0) UpdateBeats();
        if (IsGameTimePaused) return;
        stuckBoardReporter.CheckBoardPeriodically(World.Current.Clock.DeltaTime);
        pairAnimation.AdvanceAnimations(World.Current.Clock.DeltaTime);
    }

    private void UpdateBeats()
    {
        for (var i = beats.Count - 1; i >= 0; i--)
        {
            var beat = beats[i];
            if (beat is { Committed: false, Cancelled: false })
            {
                if (beat.Current)
                {
                    if (!IsGameTimePaused) beat.Advance(World.Current.Clock.DeltaTime);
                    if (beat.ReadyAge <= MaxReadyWaitSeconds) continue;
                }
                Cancel(beat, cleanUpBoard: true);
            }
            // When a beat is cancelled, other beats may disappear from the list too. Keep the index within the list's bounds.
            beats.Remove(beat);
            i = Math.Min(i, beats.Count);
        }
    }

    private bool IsGameTimePaused =>
        paused || !focused || World.Current.Clock.TimeScale <= 0 || LevelManager.THIS.NullIfDestroyed()?.GameStatus == GameState.Pause;
}
