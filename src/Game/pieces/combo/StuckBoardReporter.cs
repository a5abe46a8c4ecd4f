/*
 * Watches one board and logs a snapshot of it when a cell stays in an unexpected state for 7
 * seconds of play. JuiceCombo24 calls CheckBoardPeriodically from its Update, which scans the
 * cells at intervals and compares each with its stored observation. A scan that finds a stuck cell
 * leads to a report, unless the time or count limit holds it back. The report reads the
 * observations of the scan just made, so it must follow a scan. JuiceCombo24 calls
 * ForgetCellObservations on level changes, which restarts the clock, the limits and the error
 * state together.
 */
using System.Text;
using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Writes a diagnostic report if a piece has been stuck or a cell has stayed empty for several seconds. Never changes the board.</summary>
internal sealed class StuckBoardReporter(FieldBoard board)
{
    private const float BoardScanIntervalSeconds = 0.5f, MinStuckSeconds = 7, ReportIntervalSeconds = 15;
    private const int MaxReports = 4, MaxReportedStrayPieces = 256;

    private readonly record struct CellState(PieceHandle Piece, bool IsPieceFalling, bool IsPieceBeingDestroyed, bool IsPieceActive, bool IsUnexpected);

    /// <summary>
    /// PiecePosition is the position when the observation began, not at the latest scan. Slow drift
    /// therefore adds up: a piece that creeps 0.01 cells per scan passes the 0.03 tolerance on the
    /// fourth scan and counts as moved.
    /// </summary>
    private record struct CellObservation(CellState State, Vector2 PiecePosition, float UnchangedSinceSeconds);

    private CellObservation[] cellObservations = [];
    /// <summary>
    /// Both due times are measured on elapsedSeconds, which advances only while this board is the
    /// manager's field and the state is Playing. All three must be reset together, or the next scan
    /// would wait until the restarted clock reached the old due time.
    /// </summary>
    private float elapsedSeconds, nextScanTime, nextReportTime;
    private int writtenReportCount;
    private bool isDisabledByError;

    private static LevelManager Manager => LevelManager.THIS;

    public void ForgetCellObservations()
    {
        cellObservations = [];
        elapsedSeconds = nextScanTime = nextReportTime = 0;
        writtenReportCount = 0;
        isDisabledByError = false;
    }

    public void CheckBoardPeriodically(float deltaSeconds)
    {
        if (isDisabledByError || !Manager.Exists() || Manager.field != board) return;
        if (Manager.GameStatus != GameState.Playing)
        {
            // Time outside Playing must not count as stuck time. After the return to Playing, each
            // cell needs a full 7 seconds again, while the report limits carry on.
            cellObservations = [];
            return;
        }
        elapsedSeconds += deltaSeconds;
        if (elapsedSeconds < nextScanTime) return;
        // Counts from now rather than from the missed due time, so a single long frame causes one
        // scan and not a burst.
        nextScanTime = elapsedSeconds + BoardScanIntervalSeconds;
        try
        {
            // The scan must stay first in this condition. Behind the other two checks it would be
            // skipped between reports, and the observations would go stale.
            if (UpdateObservationsAndCheckForStuckCell() && elapsedSeconds >= nextReportTime && writtenReportCount < MaxReports)
            {
                nextReportTime = elapsedSeconds + ReportIntervalSeconds;
                // Raised before the report is built, because the text and the file name both use
                // it as the report's number, from 1 to 4.
                writtenReportCount++;
                WriteReportToLogAndFile(BuildBoardReport());
            }
        }
        catch (Exception error)
        {
            // Stays set until ForgetCellObservations, so a failing scan neither repeats its
            // warning nor breaks the Update that called it.
            isDisabledByError = true;
            Log.Warning("Juice33 observation disabled after diagnostic failure: " + error.Message);
        }
    }

    /// <summary>Records how long each piece or empty cell has been stuck. Returns true if one of them has been stuck for too long.</summary>
    private bool UpdateObservationsAndCheckForStuckCell()
    {
        var cells = board.squaresArray;
        if (cellObservations.Length != cells.Length) cellObservations = new CellObservation[cells.Length];
        var isStuckCellFound = false;
        for (var i = 0; i < cells.Length; i++)
        {
            if (!cells[i].Exists() || cells[i].IsNone()) continue;
            ref var observation = ref cellObservations[i];
            var currentState = ReadCellState(cells[i]);
            var position = cells[i].Item?.Object.WorldPosition ?? default;
            var hasChanged = currentState != observation.State || Vector2.Distance(position, observation.PiecePosition) > PiecePositionTolerance;
            // A new array element holds the default state, which is not unexpected. An unexpected
            // cell therefore always differs from it and starts its time here, not at zero.
            if (hasChanged) observation = new CellObservation(currentState, position, elapsedSeconds);
            else if (!currentState.IsUnexpected) observation.UnchangedSinceSeconds = elapsedSeconds;
            // No early exit on a hit, since the remaining cells still need their update. A cell
            // first seen stuck at 10.0 is reported by the first scan at 17.0 or later.
            isStuckCellFound |= currentState.IsUnexpected && elapsedSeconds - observation.UnchangedSinceSeconds >= MinStuckSeconds;
        }
        return isStuckCellFound;
    }

    private float PiecePositionTolerance => 0.03f * board.squareHeight;

    private CellState ReadCellState(Square cell) => cell.Item is { } piece
        ? new CellState(piece.CurrentHandle, piece.falling, piece.destroying, piece.Object.IsActiveInHierarchy, HasUnexpectedPieceState(piece, cell))
        : new CellState(default, false, false, false, cell.CanGoInto() && cell.IsFree());

    private bool HasUnexpectedPieceState(Item piece, Square cell)
    {
        // Falling and being destroyed are normal for a moment. They matter only if they last, and
        // a piece that really falls keeps restarting its time by moving.
        if (!piece.Object.IsActiveInHierarchy || piece.falling || piece.destroying || piece.square != cell) return true;
        var position = piece.Object.WorldPosition;
        // Five tolerances are 0.15 of a cell's height.
        if (Vector2.Distance(position, cell.Object.WorldPosition) > 5 * PiecePositionTolerance) return true;
        if (piece.currentType != ItemsTypes.NONE) return false;
        foreach (var renderer in piece.GetSpriteRenderers())
        {
            if (renderer is { IsActive: true, Color.A: > 0.1f } && Vector2.Distance(renderer.Object.WorldPosition, position) > 0.45f * board.squareHeight)
                return true;
        }
        return false;
    }

    // ---- writing the report

    private string BuildBoardReport()
    {
        var report = new StringBuilder();
        report.AppendLine("Juice39 board observation; NOT a confirmed deadlock; no automatic reset. Coordinates are native col,row.");
        report.AppendLine($"frame={World.Current.Clock.FrameNumber} state={Manager.GameStatus} StopFall={Manager.StopFall}"
            + $" DragBlocked={Manager.DragBlocked}"
            + $" rainbow={RainbowBoosterSequence.BlocksResult(board)} pair={JuiceCombo24.BlocksResult(board)} report={writtenReportCount}");
        foreach (var blocker in Manager._stopFall)
        {
            report.AppendLine($"blocker={blocker.NullIfDestroyed()?.Object.Name ?? "null"} active={blocker.NullIfDestroyed()?.IsActive ?? false}");
        }
        for (var i = 0; i < board.squaresArray.Length; i++)
        {
            var cell = board.squaresArray[i];
            if (!cell.Exists() || cell.IsNone()) continue;
            report.Append($"cell={cell.col},{cell.row} tile={cell.type} position={FormatPosition(cell.Object.WorldPosition)}"
                + $" unchangedSeconds={elapsedSeconds - cellObservations[i].UnchangedSinceSeconds:0.0} anomaly={cellObservations[i].State.IsUnexpected} ");
            AppendPieceDetails(report, cell.Item);
        }
        // Finds active pieces of this board that the cell loop can't reach, because their cell is
        // null or holds something else.
        var strayPieces = World.Current.Scenes.GetAllComponents<Item>().FindAll(piece => piece.IsActive && piece.field == board && piece.square?.Item != piece);
        foreach (var strayPiece in strayPieces.Take(MaxReportedStrayPieces)) AppendPieceDetails(report.Append("unowned-or-booster-child "), strayPiece);
        if (strayPieces.Count > MaxReportedStrayPieces) report.AppendLine($"child item scan truncated at {MaxReportedStrayPieces}");
        return report.ToString();
    }

    private static void AppendPieceDetails(StringBuilder report, Item? piece)
    {
        if (piece == null)
        {
            report.AppendLine("EMPTY");
            return;
        }
        var pieceCell = piece.square.NullIfDestroyed();
        report.AppendLine($"id={piece.Id} generation={piece.Juice24Generation} type={piece.currentType}"
            + $" destroying={piece.destroying} falling={piece.falling}"
            + $" next={piece.NextType} active={piece.Object.IsActiveInHierarchy} position={FormatPosition(piece.Object.WorldPosition)}"
            + $" owner={(pieceCell == null ? "null" : $"{pieceCell.col},{pieceCell.row}")} ownerPointsBack={pieceCell?.Item == piece}");
        foreach (var renderer in piece.GetSpriteRenderers())
        {
            report.AppendLine($"  sprite={renderer.Sprite?.Name ?? "null"} enabled={renderer.Enabled} active={renderer.Object.IsActiveInHierarchy}"
                + $" alpha={renderer.Color.A} layer={Layers.GetLayerName(renderer.Layer)} order={renderer.OrderInLayer}"
                + $" position={FormatPosition(renderer.Object.WorldPosition)}");
        }
    }

    /// <summary>Formats a position for the log, which uses three coordinates. The third is always 0, because the game has only two dimensions.</summary>
    internal static string FormatPosition(Vector2 position) => $"({position.X:0.000}, {position.Y:0.000}, 0.000)";

    private void WriteReportToLogAndFile(string report)
    {
        // Logged before the file is written, so the report survives a failed write. Exceptions
        // other than the two caught below reach CheckBoardPeriodically and stop further scans.
        Log.Warning(report);
        try
        {
            var filePath = Path.Combine(World.Current.DataFolder, $"Brenmar_Juice39_Board_{writtenReportCount}.txt");
            File.WriteAllText(filePath, report);
            Log.Info("Juice39 diagnostic file: " + filePath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Juice33 file failed; snapshot remains in log: " + error.Message);
        }
    }
}
