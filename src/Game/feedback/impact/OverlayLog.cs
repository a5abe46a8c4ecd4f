using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>
/// Writes down how the first stripes and the first dark of a run were shown: for whoever gets a picture in which they are missing.
/// </summary>
internal sealed class OverlayLog
{
    private const int MostRoutes = 24, MostMeshes = 12, MostFocuses = 12;

    private sealed class Written
    {
        public int Routes, Focuses;
    }

    private static readonly WorldLocal<Written> written = new(() => new Written());

    /// <summary>Of a stripe that is shown, but hasn't been drawn yet.</summary>
    private long? stripeFrame;
    private int stripes;
    private bool focusDrawLogged = true;

    private static long Now => World.Current.Clock.FrameNumber;
    private static DestructionJuiceSettings? Settings => DestructionJuice.Settings;

    public static void Reset() => written.Value = new Written();

    /// <summary>A stripe was asked for; false when the log has enough of them.</summary>
    public static bool Route(SceneObject? source, bool horizontal, bool owned, int sweeps)
    {
        if (written.Value.Routes++ >= MostRoutes) return false;
        Log.Info($"Juice33 stripe route frame={Now} horizontal={horizontal} owned={owned}"
            + $" source={(source.Exists() ? BoardDiagnosis.Written(source.WorldPosition) : "null")}"
            + $" enabled={DestructionJuice.Enabled} synchronize={Settings?.synchronizeImpact} materialFragments={Settings?.materialFragments}"
            + $" strength={DestructionJuice.Strength} sweeps={sweeps}");
        return true;
    }

    public void AwaitMesh()
    {
        if (stripes < MostMeshes) stripeFrame = Now;
    }

    public void Mesh(StripeSweeps sweeps, BoardFrame board, JuiceMesh mesh)
    {
        if (stripeFrame is not { } asked || asked == Now || sweeps.Count == 0) return;
        stripeFrame = null;
        stripes++;
        var last = sweeps.Last;
        var shape = mesh.Shape();
        var low = Vector2.Transform(new Vector2(shape.Bounds.Left, shape.Bounds.Top), mesh.Place);
        var high = Vector2.Transform(new Vector2(shape.Bounds.Right, shape.Bounds.Bottom), mesh.Place);
        var across = last.Horizontal ? $"{board.Low.Y},{board.High.Y}" : $"{board.Low.X},{board.High.X}";
        var camera = LevelManager.THIS.Live()?.BoardCamera;
        var seen = camera == null ? "unknown" : BoardDiagnosis.Written(camera.ToScreen(Vector2.Transform(last.Center, mesh.Place)) / camera.Pixels);
        Log.Info($"Juice33 stripe mesh frame={Now} age={last.Age} originLocal={BoardDiagnosis.Written(last.Center)} cell={last.Cell}"
            + $" along={last.Low},{last.High} across={across} vertices={shape.VertexCount} enabled={mesh.Enabled}"
            + $" sortingLayer={Layers.NameOf(mesh.Layer)} order={mesh.Order}"
            + $" worldBounds={BoardDiagnosis.Written((low + high) / 2)} {BoardDiagnosis.Written((high - low) / 2)}"
            + $" camera={camera?.Object.Name ?? "null"} cameraIncludesLayer={camera != null && (camera.Sees >> mesh.Group & 1) != 0} originViewport={seen}");
    }

    public static void FocusRequested()
    {
        if (written.Value.Focuses++ >= MostFocuses) return;
        Log.Info($"Juice35 focus requested frame={Now} enabled={DestructionJuice.Enabled}"
            + $" sync={Settings?.synchronizeImpact} fragments={Settings?.materialFragments}");
    }

    public void AwaitFocus() => focusDrawLogged = written.Value.Focuses > MostFocuses;

    public void Focus(FocusOverlay focus, BoardFrame board, JuiceMesh mesh)
    {
        if (focusDrawLogged || !focus.IsOn) return;
        focusDrawLogged = true;
        var (middle, half) = focus.Area;
        Log.Info($"Juice36 focus geometry frame={Now} alpha={focus.Opacity} lower={middle.Y - half.Y} upper={middle.Y + half.Y}"
            + $" cell={board.Cell} layer={Layers.NameOf(mesh.Layer)} order={mesh.Order}");
    }
}
