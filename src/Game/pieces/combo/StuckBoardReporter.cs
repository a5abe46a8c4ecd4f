using System.Text;
using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// Watches a played board for cells that look wrong and don't change, and then writes down how everything stands.
/// It only looks on, and a report proves no fault.
/// </summary>
internal sealed class StuckBoardReporter(FieldBoard board)
{
    private const float ScanIntervalSeconds = 0.5f, StuckSeconds = 7, ReportIntervalSeconds = 15;
    private const int MaxReports = 4, MaxListedStrays = 256;

    private readonly record struct CellState(PieceHandle Piece, bool Falling, bool Destroying, bool Active, bool IsAnomaly);

    private record struct Observation(CellState State, Vector2 Position, float Since);

    private Observation[] observations = [];
    private float elapsedSeconds, nextScanTime, nextReportTime;
    private int reportCount;
    private bool failed;

    private static LevelManager Manager => LevelManager.THIS;

    public void Reset()
    {
        observations = [];
        elapsedSeconds = nextScanTime = nextReportTime = 0;
        reportCount = 0;
        failed = false;
    }

    public void Advance(float seconds)
    {
        if (failed || !Manager.Exists() || Manager.field != board) return;
        if (Manager.GameStatus != GameState.Playing)
        {
            observations = [];
            return;
        }
        elapsedSeconds += seconds;
        if (elapsedSeconds < nextScanTime) return;
        nextScanTime = elapsedSeconds + ScanIntervalSeconds;
        try
        {
            if (HasStuckCell() && elapsedSeconds >= nextReportTime && reportCount < MaxReports)
            {
                nextReportTime = elapsedSeconds + ReportIntervalSeconds;
                reportCount++;
                WriteReport(BuildReport());
            }
        }
        catch (Exception error)
        {
            failed = true;
            Log.Warning("Juice33 observation disabled after diagnostic failure: " + error.Message);
        }
    }

    /// <summary>True when some cell has been wrong for too long.</summary>
    private bool HasStuckCell()
    {
        var cells = board.squaresArray;
        if (observations.Length != cells.Length) observations = new Observation[cells.Length];
        var isSuspect = false;
        for (var i = 0; i < cells.Length; i++)
        {
            if (!cells[i].Exists() || cells[i].IsNone()) continue;
            ref var known = ref observations[i];
            var seen = ReadCellState(cells[i]);
            var place = cells[i].Item?.Object.WorldPosition ?? default;
            var changed = seen != known.State || Vector2.Distance(place, known.Position) > PositionTolerance;
            if (changed) known = new Observation(seen, place, elapsedSeconds);
            else if (!seen.IsAnomaly) known.Since = elapsedSeconds;
            isSuspect |= seen.IsAnomaly && elapsedSeconds - known.Since >= StuckSeconds;
        }
        return isSuspect;
    }

    private float PositionTolerance => 0.03f * board.squareHeight;

    private CellState ReadCellState(Square cell) => cell.Item is { } piece
        ? new CellState(piece.Handle, piece.falling, piece.destroying, piece.Object.ActiveInHierarchy, IsPieceAnomalous(piece, cell))
        : new CellState(default, false, false, false, cell.CanGoInto() && cell.IsFree());

    private bool IsPieceAnomalous(Item piece, Square cell)
    {
        if (!piece.Object.ActiveInHierarchy || piece.falling || piece.destroying || piece.square != cell) return true;
        var place = piece.Object.WorldPosition;
        if (Vector2.Distance(place, cell.Object.WorldPosition) > 5 * PositionTolerance) return true;
        if (piece.currentType != ItemsTypes.NONE) return false;
        foreach (var picture in piece.GetSpriteRenderers())
        {
            if (picture is { IsActive: true, Color.A: > 0.1f } && Vector2.Distance(picture.Object.WorldPosition, place) > 0.45f * board.squareHeight) return true;
        }
        return false;
    }

    // ---- the report

    private string BuildReport()
    {
        var text = new StringBuilder();
        text.AppendLine("Juice39 board observation; NOT a confirmed deadlock; no automatic reset. Coordinates are native col,row.");
        text.AppendLine($"frame={World.Current.Clock.FrameNumber} state={Manager.GameStatus} StopFall={Manager.StopFall}"
            + $" DragBlocked={Manager.DragBlocked}"
            + $" rainbow={RainbowBoosterSequence.BlocksResult(board)} pair={JuiceCombo24.BlocksResult(board)} report={reportCount}");
        foreach (var blocker in Manager._stopFall)
        {
            text.AppendLine($"blocker={blocker.Live()?.Object.Name ?? "null"} active={blocker.Live()?.IsActive ?? false}");
        }
        for (var i = 0; i < board.squaresArray.Length; i++)
        {
            var cell = board.squaresArray[i];
            if (!cell.Exists() || cell.IsNone()) continue;
            text.Append($"cell={cell.col},{cell.row} tile={cell.type} position={FormatPosition(cell.Object.WorldPosition)}"
                + $" unchangedSeconds={elapsedSeconds - observations[i].Since:0.0} anomaly={observations[i].State.IsAnomaly} ");
            AppendPiece(text, cell.Item);
        }
        var strays = World.Current.Scenes.AllComponents<Item>().FindAll(piece => piece.IsActive && piece.field == board && piece.square?.Item != piece);
        foreach (var stray in strays.Take(MaxListedStrays)) AppendPiece(text.Append("unowned-or-booster-child "), stray);
        if (strays.Count > MaxListedStrays) text.AppendLine($"child item scan truncated at {MaxListedStrays}");
        return text.ToString();
    }

    private static void AppendPiece(StringBuilder text, Item? piece)
    {
        if (piece == null)
        {
            text.AppendLine("EMPTY");
            return;
        }
        var owner = piece.square.Live();
        text.AppendLine($"id={piece.Id} generation={piece.Juice24Generation} type={piece.currentType}"
            + $" destroying={piece.destroying} falling={piece.falling}"
            + $" next={piece.NextType} active={piece.Object.ActiveInHierarchy} position={FormatPosition(piece.Object.WorldPosition)}"
            + $" owner={(owner == null ? "null" : $"{owner.col},{owner.row}")} ownerPointsBack={owner?.Item == piece}");
        foreach (var picture in piece.GetSpriteRenderers())
        {
            text.AppendLine($"  sprite={picture.Sprite?.Name ?? "null"} enabled={picture.Enabled} active={picture.Object.ActiveInHierarchy}"
                + $" alpha={picture.Color.A} layer={Layers.NameOf(picture.Layer)} order={picture.Order}"
                + $" position={FormatPosition(picture.Object.WorldPosition)}");
        }
    }

    /// <summary>With its depth, like every place in the log: a board is flat.</summary>
    internal static string FormatPosition(Vector2 place) => $"({place.X:0.000}, {place.Y:0.000}, 0.000)";

    private void WriteReport(string report)
    {
        Log.Warning(report);
        try
        {
            var file = Path.Combine(World.Current.DataFolder, $"Brenmar_Juice39_Board_{reportCount}.txt");
            File.WriteAllText(file, report);
            Log.Info("Juice39 diagnostic file: " + file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning("Juice33 file failed; snapshot remains in log: " + error.Message);
        }
    }
}
