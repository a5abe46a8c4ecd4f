using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>Logs when light beams and the darkened board are drawn, in case players report that they are missing.</summary>
internal sealed class BoardEffectLog
{
    private const int MaxLightSweepRequestEntries = 24, MaxDrawnLightSweepEntries = 12, MaxDimmingEntries = 12;

    private sealed class LogEntryCounts
    {
        public int LightSweepRequests, DimmingRequests;
    }

    private static readonly PerWorldValue<LogEntryCounts> entryCounts = new(() => new LogEntryCounts());

    /// <summary>The frame in which a light beam started that hasn't been logged yet. Null if there is none.</summary>
    private long? undrawnLightSweepFrameNumber;
    private int drawnLightSweepEntryCount;
    private bool focusDrawLogged = true;

    private static long CurrentFrameNumber => World.Current.Clock.FrameNumber;
    private static DestructionJuiceSettings? Settings => DestructionJuice.Settings;

    public static void Reset() => entryCounts.Value = new LogEntryCounts();

    /// <summary>Logs the start of a light beam. Returns false if the log already has enough of these entries.</summary>
    public static bool TryLogLightSweepRequest(SceneObject? source, bool isHorizontal, bool isSweepShown, int sweepCount)
    {
        if (entryCounts.Value.LightSweepRequests++ >= MaxLightSweepRequestEntries) return false;
        Log.Info($"Juice33 stripe route frame={CurrentFrameNumber} horizontal={isHorizontal} owned={isSweepShown}"
            + $" source={(source.Exists() ? StuckBoardReporter.FormatPosition(source.WorldPosition) : "null")}"
            + $" enabled={DestructionJuice.Enabled} synchronize={Settings?.synchronizeImpact} materialFragments={Settings?.materialFragments}"
            + $" strength={DestructionJuice.Strength} sweeps={sweepCount}");
        return true;
    }

    public void LogNextDrawnLightSweep()
    {
        if (drawnLightSweepEntryCount < MaxDrawnLightSweepEntries) undrawnLightSweepFrameNumber = CurrentFrameNumber;
    }

    public void LogDrawnLightSweepIfPending(StripedPieceLightSweeps lightSweeps, BoardBounds board, BoardEffectMeshRenderer mesh)
    {
        if (undrawnLightSweepFrameNumber is not { } requestFrameNumber || requestFrameNumber == CurrentFrameNumber || lightSweeps.Count == 0) return;
        undrawnLightSweepFrameNumber = null;
        drawnLightSweepEntryCount++;
        var last = lightSweeps.LatestSweep;
        var drawnMesh = mesh.BuildMesh();
        var low = Vector2.Transform(new Vector2(drawnMesh.Bounds.Left, drawnMesh.Bounds.Top), mesh.LocalToWorldMatrix);
        var high = Vector2.Transform(new Vector2(drawnMesh.Bounds.Right, drawnMesh.Bounds.Bottom), mesh.LocalToWorldMatrix);
        var across = last.Horizontal ? $"{board.Min.Y},{board.Max.Y}" : $"{board.Min.X},{board.Max.X}";
        var camera = LevelManager.THIS.NullIfDestroyed()?.BoardCamera;
        var viewportPosition = camera == null
            ? "unknown"
            : StuckBoardReporter.FormatPosition(camera.WorldToScreen(Vector2.Transform(last.Center, mesh.LocalToWorldMatrix)) / camera.PixelSize);
        Log.Info($"Juice33 stripe mesh frame={CurrentFrameNumber} age={last.Age} originLocal={StuckBoardReporter.FormatPosition(last.Center)} cell={last.Cell}"
            + $" along={last.Low},{last.High} across={across} vertices={drawnMesh.VertexCount} enabled={mesh.Enabled}"
            + $" sortingLayer={Layers.GetLayerName(mesh.Layer)} order={mesh.OrderInLayer}"
            + $" worldBounds={StuckBoardReporter.FormatPosition((low + high) / 2)} {StuckBoardReporter.FormatPosition((high - low) / 2)}"
            + $" camera={camera?.Object.Name ?? "null"} cameraIncludesLayer={camera != null && (camera.VisibleGroupMask >> mesh.CameraGroup & 1) != 0} originViewport={viewportPosition}");
    }

    public static void LogDimmingRequest()
    {
        if (entryCounts.Value.DimmingRequests++ >= MaxDimmingEntries) return;
        Log.Info($"Juice35 focus requested frame={CurrentFrameNumber} enabled={DestructionJuice.Enabled}"
            + $" sync={Settings?.synchronizeImpact} fragments={Settings?.materialFragments}");
    }

    public void LogNextDrawnDimming() => focusDrawLogged = entryCounts.Value.DimmingRequests > MaxDimmingEntries;

    public void LogDrawnDimmingIfPending(BoardDimmer dimmer, BoardBounds board, BoardEffectMeshRenderer mesh)
    {
        if (focusDrawLogged || !dimmer.IsActive) return;
        focusDrawLogged = true;
        var (middle, half) = dimmer.Area;
        Log.Info($"Juice36 focus geometry frame={CurrentFrameNumber} alpha={dimmer.Opacity} lower={middle.Y - half.Y} upper={middle.Y + half.Y}"
            + $" cell={board.CellSize} layer={Layers.GetLayerName(mesh.Layer)} order={mesh.OrderInLayer}");
    }
}
