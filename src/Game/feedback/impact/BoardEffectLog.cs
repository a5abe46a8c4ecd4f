/*
 * Writes diagnostic lines in two steps: one when a beam or the darkening is requested, and another
 * once its geometry can be measured. The static methods log the requests and count them in a
 * per-world value that the instances share. The instance methods first mark an entry as pending;
 * LogVisibleBeam or LogVisibleBoardDimming then writes it and clears the mark.
 * LogBoardDimmingStart has to run before LogBoardDimmingWhenVisible, which relies on the raised
 * count.
 */
using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>Logs when light beams and the darkened board are drawn. The log helps to explain why a player didn't see one of these effects.</summary>
internal sealed class BoardEffectLog
{
    private const int MaxLoggedBeamStarts = 24, MaxLoggedVisibleBeams = 12, MaxLoggedDimmingStarts = 12;

    private sealed class LogEntryCounts
    {
        public int BeamStarts, DimmingStarts;
    }

    private static readonly PerWorldValue<LogEntryCounts> entryCounts = new(() => new LogEntryCounts());

    /// <summary>
    /// The frame in which the pending beam started, or null if no entry is waiting.
    /// </summary>
    private long? unloggedBeamStartFrame;
    private int loggedVisibleBeamCount;
    /// <summary>
    /// Starts as true, so that nothing is logged until LogBoardDimmingWhenVisible asks for it.
    /// </summary>
    private bool focusDrawLogged = true;

    private static long CurrentFrameNumber => World.Current.Clock.FrameNumber;
    private static DestructionJuiceSettings? Settings => DestructionJuice.Settings;

    public static void Reset() => entryCounts.Value = new LogEntryCounts();

    public static bool TryLogBeamStart(SceneObject? source, bool isHorizontal, bool isBeamShown, int beamCount)
    {
        // The count also rises for refused entries. The value before the increase is compared, so
        // 0 to 23 pass and the 25th call returns false.
        if (entryCounts.Value.BeamStarts++ >= MaxLoggedBeamStarts) return false;
        Log.Info($"Juice33 stripe route frame={CurrentFrameNumber} horizontal={isHorizontal} owned={isBeamShown}"
            + $" source={(source.Exists() ? StuckBoardReporter.FormatPosition(source.WorldPosition) : "null")}"
            + $" enabled={DestructionJuice.Enabled} synchronize={Settings?.synchronizeImpact} materialFragments={Settings?.materialFragments}"
            + $" strength={DestructionJuice.Strength} sweeps={beamCount}");
        return true;
    }

    public void LogBeamWhenVisible()
    {
        // A new start replaces a pending one, so two starts before the next entry give one line.
        // Unlike the shared count of starts, this limit applies per instance.
        if (loggedVisibleBeamCount < MaxLoggedVisibleBeams) unloggedBeamStartFrame = CurrentFrameNumber;
    }

    public void LogVisibleBeam(LightBeams lightBeams, BoardBounds board, BoardEffectMeshRenderer mesh)
    {
        // In the starting frame, or while there are no beams, the entry stays pending for a later
        // call.
        if (unloggedBeamStartFrame is not { } startFrame || startFrame == CurrentFrameNumber || lightBeams.Count == 0) return;
        unloggedBeamStartFrame = null;
        loggedVisibleBeamCount++;
        var last = lightBeams.LatestBeam;
        // Fills a separate mesh just to measure it; this one isn't drawn.
        var drawnMesh = mesh.BuildMesh();
        var low = Vector2.Transform(new Vector2(drawnMesh.Bounds.Left, drawnMesh.Bounds.Top), mesh.LocalToWorldMatrix);
        var high = Vector2.Transform(new Vector2(drawnMesh.Bounds.Right, drawnMesh.Bounds.Bottom), mesh.LocalToWorldMatrix);
        // The extent at right angles to the beam: a horizontal beam is bounded by the board's Y
        // range.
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

    public static void LogBoardDimmingStart()
    {
        if (entryCounts.Value.DimmingStarts++ >= MaxLoggedDimmingStarts) return;
        Log.Info($"Juice35 focus requested frame={CurrentFrameNumber} enabled={DestructionJuice.Enabled}"
            + $" sync={Settings?.synchronizeImpact} fragments={Settings?.materialFragments}");
    }

    /// <summary>
    /// The current start is already counted here: the 12th gives 12 &gt; 12, which is false, so it
    /// is still logged. The 13th is not.
    /// </summary>
    public void LogBoardDimmingWhenVisible() => focusDrawLogged = entryCounts.Value.DimmingStarts > MaxLoggedDimmingStarts;

    public void LogVisibleBoardDimming(BoardDimmer dimmer, BoardBounds board, BoardEffectMeshRenderer mesh)
    {
        if (focusDrawLogged || !dimmer.IsActive) return;
        focusDrawLogged = true;
        var (middle, half) = dimmer.Area;
        Log.Info($"Juice36 focus geometry frame={CurrentFrameNumber} alpha={dimmer.Opacity} lower={middle.Y - half.Y} upper={middle.Y + half.Y}"
            + $" cell={board.CellSize} layer={Layers.GetLayerName(mesh.Layer)} order={mesh.OrderInLayer}");
    }
}
