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
    private readonly ShockWaves waves = new();
    private readonly StripeSweeps sweeps = new();
    private readonly FocusDimmer focus = new();
    private readonly PieceFragments fragments;
    private readonly OverlayLog log = new();
    private OverlayMeshRenderer focusMesh = null!, waveMesh = null!;

    /// <summary>The two colour bombs that sweep the board.</summary>
    private readonly Dictionary<Item, PieceHandle> doubleBombs = [];

    /// <summary>Where the last booster struck.</summary>
    private Vector2 center;

    private BoardBounds? bounds;
    private bool failed;

    private BoardBounds Bounds => bounds ??= BoardBounds.Of(Board);

    public JuiceImpact24() => fragments = new PieceFragments(this, waves);

    public int ActiveFragments => fragments.Count;
    public int ActiveWaves => waves.Count;
    public int ActiveSweeps => sweeps.Count;
    public float FocusOpacity => focus.Opacity;

    private static bool IsEnabled => DestructionJuice.Enabled && DestructionJuice.Settings!.materialFragments;

    // ---- doors

    /// <summary>A plain piece breaks.</summary>
    public static bool Candy(Item? piece) =>
        piece is { currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE }
        && TryShow(piece.square?.field, "Juice24 fragments fallback: ", piece, static (layer, piece) =>
            layer.fragments.Break(piece, layer.Bounds.CellSize, layer.center));

    /// <summary>Two colour bombs sweep the board.</summary>
    public static bool Double(FieldBoard? board, Item? owner, Item? partner) =>
        owner.Exists()
            && TryShow(board, "Juice24 double fallback: ", (owner, partner), static (layer, bombs) => layer.ShowDouble(bombs.owner, bombs.partner));

    /// <summary>A booster strikes. False leaves the wave to the board's own rings.</summary>
    /// <param name="radius">In cells.</param>
    public static bool Pulse(FieldBoard? board, Vector2 place, JuiceImpactKind kind, int radius, bool combo) =>
        TryShow(board, "Juice26 wave fallback: ", (place, kind, radius, combo), static (layer, impact) =>
            layer.ShowBoosterImpact(impact.place, impact.kind, impact.radius, impact.combo));

    /// <summary>A blast that is drawn by its size in the world.</summary>
    public static bool PressureBlast(FieldBoard? board, Vector2 place, float radius, bool combo) =>
        DestructionJuice.SyncImpact && DestructionJuice.Settings!.layeredBombBlast
        && TryShow(board, "Juice26 direct wave fallback: ", (place, radius, combo), static (layer, blast) =>
        {
            if (layer.fragments.IsDoubleActive) return true;
            layer.SetCenter(blast.place);
            layer.StartWave(blast.radius, rainbow: false, blast.combo, bomb: true);
            return true;
        });

    /// <summary>A striped piece clears its line.</summary>
    public static bool Stripe(FieldBoard? board, Vector2 place, bool horizontal) =>
        DestructionJuice.SyncImpact && !IsGamePaused
        && TryShow(board, "Juice27 stripe fallback: ", (place, horizontal), static (layer, line) =>
        {
            layer.sweeps.Start(layer.Object.ToLocal(line.place), line.horizontal, layer.Bounds);
            return true;
        });

    /// <summary>Two colour bombs pose for so long.</summary>
    public static void FocusPair(FieldBoard? board, float seconds)
    {
        OverlayLog.LogFocusRequest();
        if (!DestructionJuice.SyncImpact) return;
        TryShow(board, "Juice28 focus skipped: ", seconds, static (layer, seconds) =>
        {
            layer.focus.Begin(seconds, layer.Bounds);
            layer.log.ExpectFocusDrawn();
            return true;
        });
    }

    /// <summary>Two colour bombs sweep this board just now.</summary>
    public static bool DoubleActive(FieldBoard? board) => IsEnabled && FindFor(board) is { fragments.IsDoubleActive: true };

    /// <summary>The piece is one of two colour bombs that sweep the board: it needs no splash of its own.</summary>
    public static bool SuppressSource(Item? piece) =>
        IsEnabled && piece != null && FindFor(piece.square?.field) is { } layer && layer.doubleBombs.GetValueOrDefault(piece).IsValid;

    /// <summary>Tells the log how the first stripes of a run were shown.</summary>
    /// <param name="owned">A sweep shows the line.</param>
    public static void TraceStripe(FieldBoard? board, SceneObject? source, bool horizontal, bool owned)
    {
        var layer = FindFor(board);
        if (OverlayLog.LogStripeRequest(source, horizontal, owned, layer?.ActiveSweeps ?? -1) && owned) layer?.log.ExpectStripeDrawn();
    }

    public static void ResetStripeDiagnostics() => OverlayLog.Reset();

    private static JuiceImpact24? FindFor(FieldBoard? board) => board.Live()?.Get<JuiceImpact24>() is { IsActive: true } layer ? layer : null;

    private static bool TryShow<T>(FieldBoard? board, string trouble, T what, Func<JuiceImpact24, T, bool> show)
    {
        if (!IsEnabled || !board.Exists() || !board.Object.ActiveInHierarchy) return false;
        return SafeCall.TryOrWarn(trouble, (board, what, show), static about =>
        {
            var layer = about.board.Object.GetOrAdd<JuiceImpact24>();
            return !layer.failed && !layer.IsAppInactive && about.show(layer, about.what);
        });
    }

    // ---- behind them

    private bool ShowDouble(Item owner, Item? partner)
    {
        SetCenter(owner.Object.WorldPosition);
        StartWave(Bounds.MaxDistanceFrom(center), rainbow: true, combo: true, bomb: false);
        var pieces = 0;
        foreach (var cell in Board.squaresArray)
        {
            if (cell.Item is { currentType: ItemsTypes.NONE }) pieces++;
        }
        fragments.StartDoubleWindow(pieces);
        doubleBombs[owner] = owner.Handle;
        if (partner.Exists()) doubleBombs[partner] = partner.Handle;
        focus.FadeOut();
        return true;
    }

    private bool ShowBoosterImpact(Vector2 place, JuiceImpactKind kind, int radius, bool combo)
    {
        if (!fragments.IsDoubleActive) SetCenter(place);
        Span<int> rings = stackalloc int[kind == JuiceImpactKind.Bomb ? radius + 1 : 0];
        if (!rings.IsEmpty) CountPiecesByDistance(rings);
        fragments.StartBoosterWindow(rings);
        if (fragments.IsDoubleActive) return true;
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
        StartWave(reach * Bounds.CellSize, kind == JuiceImpactKind.Rainbow, combo && kind != JuiceImpactKind.Flyer, kind == JuiceImpactKind.Bomb);
        return true;
    }

    /// <summary>Counts the plain pieces that a bomb reaches, by their distance from it.</summary>
    private void CountPiecesByDistance(Span<int> rings)
    {
        foreach (var cell in Board.squaresArray)
        {
            if (cell.Item is not { currentType: ItemsTypes.NONE } piece) continue;
            var way = (Object.ToLocal(piece.Object.WorldPosition) - center) / Bounds.CellSize;
            var (x, y) = ((int)MathF.Round(way.X), (int)MathF.Round(way.Y));
            if (PowerUpTrialGeometry.InBlast(x, y, rings.Length - 1, trimCorners: true)) rings[Math.Max(Math.Abs(x), Math.Abs(y))]++;
        }
    }

    private void SetCenter(Vector2 place) => center = Object.ToLocal(place);

    private void StartWave(float reach, bool rainbow, bool combo, bool bomb) => waves.Start(center, reach, Bounds.CellSize, rainbow, combo, bomb);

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

    internal OverlayMeshRenderer AddMesh(OverlayOrder order, Action<Mesh> fill, Sheet? sheet = null)
    {
        var mesh = new OverlayMeshRenderer(this, fill, sheet) { UsesScreenBlend = order == OverlayOrder.Waves, Layer = Layers.Effects, Order = (int)order };
        Object.Add(new SceneObject($"juice {order}") { Components = [mesh] });
        return mesh;
    }

    public void LateUpdate()
    {
        if (IsAppInactive || !IsEnabled)
        {
            Clear();
            return;
        }
        if (IsGamePaused)
        {
            focus.Clear();
            return;
        }
        var seconds = World.Current.Clock.DeltaTime;
        focus.Advance(seconds);
        fragments.Advance(seconds);
        waves.Advance(seconds);
        sweeps.Advance(seconds);
        log.LogFocusDrawn(focus, Bounds, focusMesh);
        log.LogStripeDrawn(sweeps, Bounds, waveMesh);
    }

    protected override void Clear()
    {
        focus.Clear();
        fragments.Clear();
        waves.Clear();
        sweeps.Clear();
        doubleBombs.Clear();
    }

    /// <summary>Drawing went wrong: from now on this board has the plain effects.</summary>
    public void Fail(Exception error)
    {
        Clear();
        if (!failed) Log.Warning("Juice24 textures fell back: " + error.Message);
        failed = true;
    }
}
