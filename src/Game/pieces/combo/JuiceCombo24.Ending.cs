using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Beats grow older, and end when their pair is ready, when the game goes on without them, or when nobody takes them up.</summary>
public sealed partial class JuiceCombo24
{
    public static void GameStateChanging(LevelManager? manager, GameState next)
    {
        if (next == GameState.Pause || manager.Live()?.field is not { } board) return;
        if (!boards.Value.TryGetValue(board, out var host)) return;
        foreach (var beat in host.beats.ToArray())
        {
            if (!beat.Committed && beat.State != next) host.Cancel(beat, retire: true);
        }
        host.poseRenderer.ShowPieces();
        if (!RainbowBoosterSequence.Playable(next)) host.poseRenderer.Clear();
    }

    private void Cancel(Beat beat, bool retire)
    {
        if (beat.Cancelled || beat.Committed) return;
        beat.Cancel();
        if (!retire || beat.Manager != LevelManager.THIS || beat.Manager.field != board) return;
        if (!beat.Presentation)
        {
            RemoveUnusedBooster(beat.HandleOfA);
            RemoveUnusedBooster(beat.HandleOfB);
        }
        else if (beat.Manager.GameStatus == beat.State)
        {
            beat.Manager.FindMatches();
        }
    }

    /// <summary>A charged booster whose combination never came is marked as being destroyed: nobody else would remove it.</summary>
    private void RemoveUnusedBooster(PieceHandle piece)
    {
        if (!Beat.Live(piece, board) || piece.Item is not { destroying: true } item) return;
        var cell = item.square!;
        if (cell.Item == item) cell.Item = null;
        item.DestroyBehaviour();
    }

    public void Update()
    {
        if (beats.Count > 0) AdvanceBeats();
        if (IsTimePaused) return;
        stuckReporter.Advance(World.Current.Clock.DeltaTime);
        poseRenderer.Advance(World.Current.Clock.DeltaTime);
    }

    private void AdvanceBeats()
    {
        for (var i = beats.Count - 1; i >= 0; i--)
        {
            var beat = beats[i];
            if (beat is { Committed: false, Cancelled: false })
            {
                if (beat.Current)
                {
                    if (!IsTimePaused) beat.Advance(World.Current.Clock.DeltaTime);
                    if (beat.ReadyAge <= MaxReadySeconds) continue;
                }
                Cancel(beat, retire: true);
            }
            // Cancelling may have emptied the list.
            beats.Remove(beat);
            i = Math.Min(i, beats.Count);
        }
    }

    /// <summary>Time stands still for the beats.</summary>
    private bool IsTimePaused =>
        paused || !focused || World.Current.Clock.TimeScale <= 0 || LevelManager.THIS.Live()?.GameStatus == GameState.Pause;
}
