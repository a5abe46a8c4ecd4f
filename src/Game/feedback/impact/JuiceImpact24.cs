using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>What lies over a board, from back to front; all of it below lightning and flights.</summary>
internal enum OverlayOrder { Focus = -90, Waves = -80, Rings = -75, Shards = -70, Fragments = -60, Echo = -55, Pose = -50, Accents = -45 }

/// <summary>
/// Fragments, waves, sweeping stripes and the dark behind two colour bombs, over a whole board. Each door answers whether
/// something is shown; on false the caller plays its plain effect. What doesn't fit any more is left out: that is no failure.
/// </summary>
public sealed class JuiceImpact24 : BoardFeedback, ILateUpdate
{
    private readonly PressureWaves waves = new();
    private readonly StripeSweeps sweeps = new();
    private readonly FocusOverlay focus = new();
    private readonly CandyFragments fragments;
    private readonly OverlayLog log = new();
    private JuiceMesh focusMesh = null!, waveMesh = null!;

    /// <summary>The two colour bombs that sweep the board.</summary>
    private readonly Dictionary<Item, PieceStamp> sources = [];

    /// <summary>Where the last booster struck.</summary>
    private Vector2 center;

    private BoardFrame? frame;
    private bool failed;

    private BoardFrame Frame => frame ??= BoardFrame.Of(Board);

    public JuiceImpact24() => fragments = new CandyFragments(this, waves);

    public int ActiveFragments => fragments.Count;
    public int ActiveWaves => waves.Count;
    public int ActiveSweeps => sweeps.Count;
    public float Darkness => focus.Opacity;

    private static bool IsWanted => DestructionJuice.Enabled && DestructionJuice.Settings!.materialFragments;

    // ---- doors

    /// <summary>A plain piece breaks.</summary>
    public static bool Candy(Item? piece) =>
        piece is { currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE }
        && Show(piece.square?.field, "Juice24 fragments fallback: ", piece, static (layer, piece) =>
            layer.fragments.Break(piece, layer.Frame.Cell, layer.center));

    /// <summary>Two colour bombs sweep the board.</summary>
    public static bool Double(FieldBoard? board, Item? owner, Item? partner) =>
        owner.Exists()
            && Show(board, "Juice24 double fallback: ", (owner, partner), static (layer, bombs) => layer.Sweep(bombs.owner, bombs.partner));

    /// <summary>A booster strikes. False leaves the wave to the board's own rings.</summary>
    /// <param name="radius">In cells.</param>
    public static bool Pulse(FieldBoard? board, Vector2 place, JuiceImpactKind kind, int radius, bool combo) =>
        Show(board, "Juice26 wave fallback: ", (place, kind, radius, combo), static (layer, impact) =>
            layer.Strike(impact.place, impact.kind, impact.radius, impact.combo));

    /// <summary>A blast that is drawn by its size in the world.</summary>
    public static bool PressureBlast(FieldBoard? board, Vector2 place, float radius, bool combo) =>
        DestructionJuice.SyncImpact && DestructionJuice.Settings!.layeredBombBlast
        && Show(board, "Juice26 direct wave fallback: ", (place, radius, combo), static (layer, blast) =>
        {
            if (layer.fragments.IsDouble) return true;
            layer.Aim(blast.place);
            layer.Wave(blast.radius, rainbow: false, blast.combo, bomb: true);
            return true;
        });

    /// <summary>A striped piece clears its line.</summary>
    public static bool Stripe(FieldBoard? board, Vector2 place, bool horizontal) =>
        DestructionJuice.SyncImpact && !IsFrozen
        && Show(board, "Juice27 stripe fallback: ", (place, horizontal), static (layer, line) =>
        {
            layer.sweeps.Start(layer.Object.ToLocal(line.place), line.horizontal, layer.Frame);
            return true;
        });

    /// <summary>Two colour bombs pose for so long.</summary>
    public static void FocusPair(FieldBoard? board, float seconds)
    {
        OverlayLog.FocusRequested();
        if (!DestructionJuice.SyncImpact) return;
        Show(board, "Juice28 focus skipped: ", seconds, static (layer, seconds) =>
        {
            layer.focus.Begin(seconds, layer.Frame);
            layer.log.AwaitFocus();
            return true;
        });
    }

    /// <summary>Two colour bombs sweep this board just now.</summary>
    public static bool DoubleActive(FieldBoard? board) => IsWanted && Of(board) is { fragments.IsDouble: true };

    /// <summary>The piece is one of two colour bombs that sweep the board: it needs no splash of its own.</summary>
    public static bool SuppressSource(Item? piece) =>
        IsWanted && piece != null && Of(piece.square?.field) is { } layer && layer.sources.GetValueOrDefault(piece).IsSame;

    /// <summary>Tells the log how the first stripes of a run were shown.</summary>
    /// <param name="owned">A sweep shows the line.</param>
    public static void TraceStripe(FieldBoard? board, SceneObject? source, bool horizontal, bool owned)
    {
        var layer = Of(board);
        if (OverlayLog.Route(source, horizontal, owned, layer?.ActiveSweeps ?? -1) && owned) layer?.log.AwaitMesh();
    }

    public static void ResetStripeDiagnostics() => OverlayLog.Reset();

    private static JuiceImpact24? Of(FieldBoard? board) => board.Live()?.Get<JuiceImpact24>() is { IsActive: true } layer ? layer : null;

    private static bool Show<T>(FieldBoard? board, string trouble, T what, Func<JuiceImpact24, T, bool> show)
    {
        if (!IsWanted || !board.Exists() || !board.Object.ActiveInHierarchy) return false;
        return Guard.Try(trouble, (board, what, show), static about =>
        {
            var layer = about.board.Object.GetOrAdd<JuiceImpact24>();
            return !layer.failed && !layer.IsAway && about.show(layer, about.what);
        });
    }

    // ---- behind them

    private bool Sweep(Item owner, Item? partner)
    {
        Aim(owner.Object.WorldPosition);
        Wave(Frame.ReachFrom(center), rainbow: true, combo: true, bomb: false);
        var pieces = 0;
        foreach (var cell in Board.squaresArray)
        {
            if (cell.Item is { currentType: ItemsTypes.NONE }) pieces++;
        }
        fragments.SweepAway(pieces);
        sources[owner] = owner.Stamp;
        if (partner.Exists()) sources[partner] = partner.Stamp;
        focus.Release();
        return true;
    }

    private bool Strike(Vector2 place, JuiceImpactKind kind, int radius, bool combo)
    {
        if (!fragments.IsDouble) Aim(place);
        Span<int> rings = stackalloc int[kind == JuiceImpactKind.Bomb ? radius + 1 : 0];
        if (!rings.IsEmpty) CountPieces(rings);
        fragments.BlowAway(rings);
        if (fragments.IsDouble) return true;
        if (!DestructionJuice.Settings!.synchronizeImpact) return false;
        float? cells = kind switch
        {
            JuiceImpactKind.Bomb when DestructionJuice.Settings.layeredBombBlast => radius + 0.5f,
            JuiceImpactKind.Rainbow when combo => 2.4f,
            JuiceImpactKind.Flyer => 1.05f,
            JuiceImpactKind.Stripe when combo => 1.65f,
            _ => null,
        };
        if (cells is not { } reach) return false;
        Wave(reach * Frame.Cell, kind == JuiceImpactKind.Rainbow, combo && kind != JuiceImpactKind.Flyer, kind == JuiceImpactKind.Bomb);
        return true;
    }

    /// <summary>Counts the plain pieces that a bomb reaches, by their distance from it.</summary>
    private void CountPieces(Span<int> rings)
    {
        foreach (var cell in Board.squaresArray)
        {
            if (cell.Item is not { currentType: ItemsTypes.NONE } piece) continue;
            var way = (Object.ToLocal(piece.Object.WorldPosition) - center) / Frame.Cell;
            var (x, y) = ((int)MathF.Round(way.X), (int)MathF.Round(way.Y));
            if (PowerUpTrialGeometry.InBlast(x, y, rings.Length - 1, trimCorners: true)) rings[Math.Max(Math.Abs(x), Math.Abs(y))]++;
        }
    }

    private void Aim(Vector2 place) => center = Object.ToLocal(place);

    private void Wave(float reach, bool rainbow, bool combo, bool bomb) => waves.Start(center, reach, Frame.Cell, rainbow, combo, bomb);

    // ---- life

    protected override void OnCreated()
    {
        focusMesh = AddMesh(OverlayOrder.Focus, focus.Fill);
        waveMesh = AddMesh(OverlayOrder.Waves, mesh =>
        {
            waves.Fill(mesh);
            sweeps.Fill(mesh);
        });
        fragments.Prepare();
    }

    internal JuiceMesh AddMesh(OverlayOrder order, Action<Mesh> fill, Sheet? sheet = null)
    {
        var mesh = new JuiceMesh(this, fill, sheet) { Shines = order == OverlayOrder.Waves, Layer = Layers.Effects, Order = (int)order };
        Object.Add(new SceneObject($"juice {order}") { Components = [mesh] });
        return mesh;
    }

    public void LateUpdate()
    {
        if (IsAway || !IsWanted)
        {
            Clear();
            return;
        }
        if (IsFrozen)
        {
            focus.Clear();
            return;
        }
        var seconds = World.Current.Clock.DeltaTime;
        focus.Advance(seconds);
        fragments.Advance(seconds);
        waves.Advance(seconds);
        sweeps.Advance(seconds);
        log.Focus(focus, Frame, focusMesh);
        log.Mesh(sweeps, Frame, waveMesh);
    }

    protected override void Clear()
    {
        focus.Clear();
        fragments.Clear();
        waves.Clear();
        sweeps.Clear();
        sources.Clear();
    }

    /// <summary>Drawing went wrong: from now on this board has the plain effects.</summary>
    public void Fail(Exception error)
    {
        Clear();
        if (!failed) Log.Warning("Juice24 textures fell back: " + error.Message);
        failed = true;
    }
}
