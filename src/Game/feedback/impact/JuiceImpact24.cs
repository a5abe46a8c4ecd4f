using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Feedback;

/// <summary>Effects with lower numbers are drawn first. All numbers are negative, so that these effects stay behind lightning and flying objects.</summary>
internal enum BoardEffectDrawOrder { Focus = -90, Waves = -80, Rings = -75, Shards = -70, Fragments = -60, Echo = -55, Pose = -50, Accents = -45 }

/// <summary>
/// Shows shock waves, light beams and fragments of pieces on the board. If drawing them fails, the board only shows simpler effects from then on.
/// </summary>
public sealed class JuiceImpact24 : BoardEffectComponent, ILateUpdate
{
    private readonly ShockWaves waves = new();
    private readonly LightBeams sweeps = new();
    private readonly BoardDimmer focus = new();
    private readonly PieceFragmentEffects fragments;
    private readonly BoardEffectLog effectLog = new();
    private BoardEffectMeshRenderer focusMesh = null!, waveMesh = null!;

    /// <summary>The two combined colour bombs that are clearing the board.</summary>
    private readonly Dictionary<Item, PieceHandle> colorBombPair = [];

    /// <summary>The position of the last explosion, in the board's own coordinates.</summary>
    private Vector2 center;

    private BoardBounds? boardBounds;
    private bool failed;

    private BoardBounds Bounds => boardBounds ??= BoardBounds.Of(Board);

    public JuiceImpact24() => fragments = new PieceFragmentEffects(this, waves);

    public int ActiveFragments => fragments.Count;
    public int ActiveWaveCount => waves.Count;
    public int ActiveBeamCount => sweeps.Count;
    public float FocusOpacity => focus.Opacity;

    private static bool IsEnabled => DestructionJuice.Enabled && DestructionJuice.Settings!.materialFragments;

    // ---- methods that start an effect

    /// <summary>Breaks a normal piece into fragments. Returns false if the caller must show a simple effect instead.</summary>
    public static bool Candy(Item? piece) =>
        piece is { currentType: ItemsTypes.NONE, NextType: ItemsTypes.NONE }
        && TryShowEffect(piece.square?.field, "Juice24 fragments fallback: ", piece, static (effects, piece) =>
            effects.fragments.Break(piece, effects.Bounds.CellSize, effects.center));

    /// <summary>
    /// Shows the effect of two combined colour bombs, which clear the whole board. Returns false if the caller must show another effect instead.
    /// </summary>
    public static bool Double(FieldBoard? board, Item? owner, Item? partner) =>
        owner.Exists()
            && TryShowEffect(board, "Juice24 double fallback: ", (owner, partner),
                static (effects, bombs) => effects.ShowColorBombPair(bombs.owner, bombs.partner));

    /// <summary>
    /// Shows the effects of a special piece that goes off. Returns false if no shock wave is shown, so that the caller can show a simpler effect.
    /// </summary>
    /// <param name="radius">The radius of a bomb's explosion, in cells.</param>
    public static bool Pulse(FieldBoard? board, Vector2 position, JuiceImpactKind kind, int radius, bool isCombo) =>
        TryShowEffect(board, "Juice26 wave fallback: ", (position, kind, radius, isCombo), static (effects, impact) =>
            effects.ShowBoosterImpact(impact.position, impact.kind, impact.radius, impact.isCombo));

    /// <summary>Shows the shock wave of an explosion. Returns false if the caller must show a simpler explosion instead.</summary>
    /// <param name="radius">The radius in world units, not in cells.</param>
    public static bool PressureBlast(FieldBoard? board, Vector2 position, float radius, bool isCombo) =>
        DestructionJuice.SyncImpact && DestructionJuice.Settings!.layeredBombBlast
        && TryShowEffect(board, "Juice26 direct wave fallback: ", (position, radius, isCombo), static (effects, blast) =>
        {
            if (effects.fragments.IsColorBombPairEffectActive) return true;
            effects.SetImpactCenter(blast.position);
            effects.StartWave(blast.radius, isRainbow: false, blast.isCombo, isBomb: true);
            return true;
        });

    /// <summary>Shows a light beam along the line that a striped piece clears. Returns false if the caller must show a simpler light instead.</summary>
    public static bool Stripe(FieldBoard? board, Vector2 position, bool isHorizontal) =>
        DestructionJuice.SyncImpact && !IsGamePaused
        && TryShowEffect(board, "Juice27 stripe fallback: ", (position, isHorizontal), static (effects, line) =>
        {
            effects.sweeps.Start(effects.Object.WorldToLocal(line.position), line.isHorizontal, effects.Bounds);
            return true;
        });

    /// <summary>Darkens the board while two combined colour bombs are about to explode.</summary>
    public static void FocusPair(FieldBoard? board, float seconds)
    {
        BoardEffectLog.LogBoardDimmingStart();
        if (!DestructionJuice.SyncImpact) return;
        TryShowEffect(board, "Juice28 focus skipped: ", seconds, static (effects, seconds) =>
        {
            effects.focus.Begin(seconds, effects.Bounds);
            effects.effectLog.LogBoardDimmingWhenVisible();
            return true;
        });
    }

    /// <summary>True while two combined colour bombs are clearing this board.</summary>
    public static bool DoubleActive(FieldBoard? board) => IsEnabled && FindOnBoard(board) is { fragments.IsColorBombPairEffectActive: true };

    /// <summary>True if the piece is one of two combined colour bombs that are clearing the board, and therefore needs no effects of its own.</summary>
    public static bool SuppressSource(Item? piece) =>
        IsEnabled && piece != null && FindOnBoard(piece.square?.field) is { } effects && effects.colorBombPair.GetValueOrDefault(piece).IsStillValid;

    /// <summary>Logs whether the light beam of a striped piece is shown, in case players report that it is missing.</summary>
    public static void TraceStripe(FieldBoard? board, SceneObject? source, bool isHorizontal, bool isBeamShown)
    {
        var effects = FindOnBoard(board);
        if (BoardEffectLog.TryLogBeamStart(source, isHorizontal, isBeamShown, effects?.ActiveBeamCount ?? -1) && isBeamShown)
            effects?.effectLog.LogBeamWhenVisible();
    }

    public static void ResetStripeDiagnostics() => BoardEffectLog.Reset();

    private static JuiceImpact24? FindOnBoard(FieldBoard? board) =>
        board.NullIfDestroyed()?.Get<JuiceImpact24>() is { IsActive: true } effects ? effects : null;

    private static bool TryShowEffect<T>(FieldBoard? board, string warningPrefix, T effectData, Func<JuiceImpact24, T, bool> show)
    {
        if (!IsEnabled || !board.Exists() || !board.Object.IsActiveInHierarchy) return false;
        return SafeCall.TryOrWarn(warningPrefix, (board, effectData, show), static request =>
        {
            var effects = request.board.Object.GetOrAddComponent<JuiceImpact24>();
            return !effects.failed && !effects.IsAppPausedOrUnfocused && request.show(effects, request.effectData);
        });
    }

    // ---- how the effects are shown

    private bool ShowColorBombPair(Item owner, Item? partner)
    {
        SetImpactCenter(owner.Object.WorldPosition);
        StartWave(Bounds.MaxDistanceFrom(center), isRainbow: true, isCombo: true, isBomb: false);
        var pieces = 0;
        foreach (var cell in Board.squaresArray)
        {
            if (cell.Item is { currentType: ItemsTypes.NONE }) pieces++;
        }
        fragments.StartColorBombPairEffect(pieces);
        colorBombPair[owner] = owner.CurrentHandle;
        if (partner.Exists()) colorBombPair[partner] = partner.CurrentHandle;
        focus.FadeOutDimming();
        return true;
    }

    private bool ShowBoosterImpact(Vector2 position, JuiceImpactKind kind, int blastRadius, bool isCombo)
    {
        if (!fragments.IsColorBombPairEffectActive) SetImpactCenter(position);
        Span<int> pieceCounts = stackalloc int[kind == JuiceImpactKind.Bomb ? blastRadius + 1 : 0];
        if (!pieceCounts.IsEmpty) CountPiecesByDistance(pieceCounts);
        fragments.StartExplosionEffect(pieceCounts);
        if (fragments.IsColorBombPairEffectActive) return true;
        if (!DestructionJuice.Settings!.synchronizeImpact) return false;
        float? waveRadius = kind switch
        {
            JuiceImpactKind.Bomb when DestructionJuice.Settings.layeredBombBlast => blastRadius + 0.5f,
            JuiceImpactKind.Rainbow when isCombo => 2.4f,
            JuiceImpactKind.Flyer => 1.05f,
            JuiceImpactKind.Stripe when isCombo => 1.65f,
            _ => null,
        };
        if (waveRadius is not { } radiusInCells) return false;
        StartWave(radiusInCells * Bounds.CellSize, kind == JuiceImpactKind.Rainbow, isCombo && kind != JuiceImpactKind.Flyer, kind == JuiceImpactKind.Bomb);
        return true;
    }

    /// <summary>Counts the normal pieces that a bomb reaches, by their distance from the bomb in cells.</summary>
    private void CountPiecesByDistance(Span<int> pieceCounts)
    {
        foreach (var cell in Board.squaresArray)
        {
            if (cell.Item is not { currentType: ItemsTypes.NONE } piece) continue;
            var offset = (Object.WorldToLocal(piece.Object.WorldPosition) - center) / Bounds.CellSize;
            var (x, y) = ((int)MathF.Round(offset.X), (int)MathF.Round(offset.Y));
            if (PowerUpTrialGeometry.InBlast(x, y, pieceCounts.Length - 1, trimCorners: true)) pieceCounts[Math.Max(Math.Abs(x), Math.Abs(y))]++;
        }
    }

    private void SetImpactCenter(Vector2 position) => center = Object.WorldToLocal(position);

    private void StartWave(float radius, bool isRainbow, bool isCombo, bool isBomb) => waves.Start(center, radius, Bounds.CellSize, isRainbow, isCombo, isBomb);

    protected override void OnCreated()
    {
        focusMesh = AddMeshRenderer(BoardEffectDrawOrder.Focus, focus.Fill);
        waveMesh = AddMeshRenderer(BoardEffectDrawOrder.Waves, mesh =>
        {
            waves.Fill(mesh);
            sweeps.Fill(mesh);
        });
        fragments.Prepare();
    }

    internal BoardEffectMeshRenderer AddMeshRenderer(BoardEffectDrawOrder order, Action<Mesh> fill, SpriteSheet? sheet = null)
    {
        var mesh = new BoardEffectMeshRenderer(
            this, fill, sheet)
        { UsesScreenBlend = order == BoardEffectDrawOrder.Waves, Layer = Layers.Effects, OrderInLayer = (int)order };
        Object.Add(new SceneObject($"juice {order}") { Components = [mesh] });
        return mesh;
    }

    public void LateUpdate()
    {
        if (IsAppPausedOrUnfocused || !IsEnabled)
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
        effectLog.LogVisibleBoardDimming(focus, Bounds, focusMesh);
        effectLog.LogVisibleBeam(sweeps, Bounds, waveMesh);
    }

    protected override void Clear()
    {
        focus.Clear();
        fragments.Clear();
        waves.Clear();
        sweeps.Clear();
        colorBombPair.Clear();
    }

    /// <summary>Called if drawing an effect has failed. From then on, this board only shows simple effects.</summary>
    public void Fail(Exception error)
    {
        Clear();
        if (!failed) Log.Warning("Juice24 textures fell back: " + error.Message);
        failed = true;
    }
}
