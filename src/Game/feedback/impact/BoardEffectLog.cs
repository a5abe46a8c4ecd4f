using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>
/// Writes details about two effects to the log: the light of striped pieces, and the darkening behind colour bombs. If a player reports that these effects are
/// missing, the log helps to find the cause. Only the first few effects after the start of the game are logged.
/// </summary>
internal sealed class BoardEffectLog
{
    private const int MaxStripeRequestEntries = 24, MaxDrawnStripeEntries = 12, MaxFocusEntries = 12;

    private sealed class LogEntryCounts
    {
        public int StripeRequests, FocusRequests;
    }

    private static readonly PerWorldValue<LogEntryCounts> entryCounts = new(() => new LogEntryCounts());

    /// <summary>The frame in which the light of a striped piece was requested, if it hasn't been drawn since. Otherwise null.</summary>
    private long? undrawnStripeFrameNumber;
    private int drawnStripeEntryCount;
    private bool focusDrawLogged = true;

    private static long CurrentFrameNumber => World.Current.Clock.FrameNumber;
    private static DestructionJuiceSettings? Settings => DestructionJuice.Settings;

    public static void Reset() => entryCounts.Value = new LogEntryCounts();

    /// <summary>Logs that the light of a striped piece was requested. Returns false if there are already enough such entries.</summary>
    public static bool TryLogStripeRequest(SceneObject? source, bool isHorizontal, bool isSweepShown, int sweepCount)
    {
        if (entryCounts.Value.StripeRequests++ >= MaxStripeRequestEntries) return false;
        Log.Info($"Juice33 stripe route frame={CurrentFrameNumber} horizontal={isHorizontal} owned={isSweepShown}"
            + $" source={(source.Exists() ? StuckBoardReporter.FormatPosition(source.WorldPosition) : "null")}"
            + $" enabled={DestructionJuice.Enabled} synchronize={Settings?.synchronizeImpact} materialFragments={Settings?.materialFragments}"
            + $" strength={DestructionJuice.Strength} sweeps={sweepCount}");
        return true;
    }

    public void LogNextDrawnStripe()
    {
        if (drawnStripeEntryCount < MaxDrawnStripeEntries) undrawnStripeFrameNumber = CurrentFrameNumber;
    }

    public void LogDrawnStripeIfPending(StripeLightSweeps stripeSweeps, BoardBounds board, BoardEffectMeshRenderer mesh)
    {
        if (undrawnStripeFrameNumber is not { } requestFrameNumber || requestFrameNumber == CurrentFrameNumber || stripeSweeps.Count == 0) return;
        undrawnStripeFrameNumber = null;
        drawnStripeEntryCount++;
        var last = stripeSweeps.LatestSweep;
        var drawnMesh = mesh.BuildMesh();
        var low = Vector2.Transform(new Vector2(drawnMesh.Bounds.Left, drawnMesh.Bounds.Top), mesh.LocalToWorldMatrix);
        var high = Vector2.Transform(new Vector2(drawnMesh.Bounds.Right, drawnMesh.Bounds.Bottom), mesh.LocalToWorldMatrix);
        var across = last.Horizontal ? $"{board.Min.Y},{board.Max.Y}" : $"{board.Min.X},{board.Max.X}";
        var camera = LevelManager.THIS.NullIfDestroyed()?.BoardCamera;
        var viewportPosition = camera == null ? "unknown" : StuckBoardReporter.FormatPosition(camera.WorldToScreen(Vector2.Transform(last.Center, mesh.LocalToWorldMatrix)) / camera.PixelSize);
        Log.Info($"Juice33 stripe mesh frame={CurrentFrameNumber} age={last.Age} originLocal={StuckBoardReporter.FormatPosition(last.Center)} cell={last.Cell}"
            + $" along={last.Low},{last.High} across={across} vertices={drawnMesh.VertexCount} enabled={mesh.Enabled}"
            + $" sortingLayer={Layers.GetLayerName(mesh.Layer)} order={mesh.OrderInLayer}"
            + $" worldBounds={StuckBoardReporter.FormatPosition((low + high) / 2)} {StuckBoardReporter.FormatPosition((high - low) / 2)}"
            + $" camera={camera?.Object.Name ?? "null"} cameraIncludesLayer={camera != null && (camera.VisibleGroupMask >> mesh.CameraGroup & 1) != 0} originViewport={viewportPosition}");
    }

    public static void LogFocusRequest()
    {
        if (entryCounts.Value.FocusRequests++ >= MaxFocusEntries) return;
        Log.Info($"Juice35 focus requested frame={CurrentFrameNumber} enabled={DestructionJuice.Enabled}"
            + $" sync={Settings?.synchronizeImpact} fragments={Settings?.materialFragments}");
    }

    public void LogNextDrawnFocus() => focusDrawLogged = entryCounts.Value.FocusRequests > MaxFocusEntries;

    public void LogDrawnFocusIfPending(BoardDimmer focus, BoardBounds board, BoardEffectMeshRenderer mesh)
    {
        if (focusDrawLogged || !focus.IsActive) return;
        focusDrawLogged = true;
        var (middle, half) = focus.Area;
        Log.Info($"Juice36 focus geometry frame={CurrentFrameNumber} alpha={focus.Opacity} lower={middle.Y - half.Y} upper={middle.Y + half.Y}"
            + $" cell={board.CellSize} layer={Layers.GetLayerName(mesh.Layer)} order={mesh.OrderInLayer}");
    }
}
