/*
 * Logs what was asked of the stripe and focus effects and what geometry was then really drawn, so
 * that the two can be compared by frame number. A request is logged through the static methods; an
 * Expect method then arms the instance, and the matching Drawn method writes one entry once there
 * is something to show. Request counts are static and shared by the instances until Reset, whereas
 * the armed state and the count of drawn stripes belong to each instance.
 */
using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>
/// Writes down how the first stripes and the first dark of a run were shown: for whoever gets a picture in which they are missing.
/// </summary>
internal sealed class OverlayLog
{
    private const int MaxRequestEntries = 24, MaxDrawnEntries = 12, MaxFocusEntries = 12;

    private sealed class EntryCounts
    {
        public int StripeRequests, FocusRequests;
    }

    private static readonly WorldLocal<EntryCounts> entryCounts = new(() => new EntryCounts());

    /// <summary>Of a stripe that is shown, but hasn't been drawn yet.</summary>
    private long? undrawnStripeFrame;
    private int drawnEntryCount;
    /// <summary>
    /// Starts as true, so that nothing is logged about the focus until ExpectFocusDrawn arms it.
    /// </summary>
    private bool focusDrawLogged = true;

    private static long CurrentFrame => World.Current.Clock.FrameNumber;
    private static DestructionJuiceSettings? Settings => DestructionJuice.Settings;

    public static void Reset() => entryCounts.Value = new EntryCounts();

    /// <summary>A stripe was asked for; false when the log has enough of them.</summary>
    public static bool LogStripeRequest(SceneObject? source, bool horizontal, bool owned, int sweeps)
    {
        // The count also rises on refused calls: the first 24 calls are logged, and from the 25th
        // on the caller gets false until Reset.
        if (entryCounts.Value.StripeRequests++ >= MaxRequestEntries) return false;
        Log.Info($"Juice33 stripe route frame={CurrentFrame} horizontal={horizontal} owned={owned}"
            + $" source={(source.Exists() ? StuckBoardReporter.FormatPosition(source.WorldPosition) : "null")}"
            + $" enabled={DestructionJuice.Enabled} synchronize={Settings?.synchronizeImpact} materialFragments={Settings?.materialFragments}"
            + $" strength={DestructionJuice.Strength} sweeps={sweeps}");
        return true;
    }

    public void ExpectStripeDrawn()
    {
        // A newer stripe overwrites the frame of one still waiting, so several requests before a
        // draw give a single entry.
        if (drawnEntryCount < MaxDrawnEntries) undrawnStripeFrame = CurrentFrame;
    }

    public void LogStripeDrawn(StripeSweeps sweeps, BoardBounds board, OverlayMeshRenderer mesh)
    {
        // Waits for a later frame than the one of the request, and for at least one sweep, because
        // Last is read below. Until then the request stays armed.
        if (undrawnStripeFrame is not { } asked || asked == CurrentFrame || sweeps.Count == 0) return;
        undrawnStripeFrame = null;
        drawnEntryCount++;
        var last = sweeps.Last;
        var shape = mesh.BuildMesh();
        var low = Vector2.Transform(new Vector2(shape.Bounds.Left, shape.Bounds.Top), mesh.LocalToWorld);
        var high = Vector2.Transform(new Vector2(shape.Bounds.Right, shape.Bounds.Bottom), mesh.LocalToWorld);
        var across = last.Horizontal ? $"{board.Min.Y},{board.Max.Y}" : $"{board.Min.X},{board.Max.X}";
        var camera = LevelManager.THIS.Live()?.BoardCamera;
        // Dividing screen pixels by the camera's size gives a fraction of the view: values outside
        // 0 to 1 mean that the stripe's centre is off screen.
        var seen = camera == null ? "unknown" : StuckBoardReporter.FormatPosition(camera.ToScreen(Vector2.Transform(last.Center, mesh.LocalToWorld)) / camera.PixelSize);
        Log.Info($"Juice33 stripe mesh frame={CurrentFrame} age={last.Age} originLocal={StuckBoardReporter.FormatPosition(last.Center)} cell={last.Cell}"
            + $" along={last.Low},{last.High} across={across} vertices={shape.VertexCount} enabled={mesh.Enabled}"
            + $" sortingLayer={Layers.NameOf(mesh.Layer)} order={mesh.Order}"
            + $" worldBounds={StuckBoardReporter.FormatPosition((low + high) / 2)} {StuckBoardReporter.FormatPosition((high - low) / 2)}"
            + $" camera={camera?.Object.Name ?? "null"} cameraIncludesLayer={camera != null && (camera.VisibleGroups >> mesh.CameraGroup & 1) != 0} originViewport={seen}");
    }

    public static void LogFocusRequest()
    {
        if (entryCounts.Value.FocusRequests++ >= MaxFocusEntries) return;
        Log.Info($"Juice35 focus requested frame={CurrentFrame} enabled={DestructionJuice.Enabled}"
            + $" sync={Settings?.synchronizeImpact} fragments={Settings?.materialFragments}");
    }

    /// <summary>
    /// Relies on LogFocusRequest having counted the request first. The 12th request leaves the
    /// count at 12 and is still armed; the 13th makes it 13, so neither its request nor its drawing
    /// is logged.
    /// </summary>
    public void ExpectFocusDrawn() => focusDrawLogged = entryCounts.Value.FocusRequests > MaxFocusEntries;

    public void LogFocusDrawn(FocusDimmer focus, BoardBounds board, OverlayMeshRenderer mesh)
    {
        if (focusDrawLogged || !focus.IsActive) return;
        focusDrawLogged = true;
        var (middle, half) = focus.Area;
        Log.Info($"Juice36 focus geometry frame={CurrentFrame} alpha={focus.Opacity} lower={middle.Y - half.Y} upper={middle.Y + half.Y}"
            + $" cell={board.CellSize} layer={Layers.NameOf(mesh.Layer)} order={mesh.Order}");
    }
}
