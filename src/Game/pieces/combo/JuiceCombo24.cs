using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>
/// Holds a board while two boosters pose after their swap or charge before they strike: nothing falls, nothing else
/// destroys them and the level isn't judged. This is a rule of the game, not an effect: it works with the feedback
/// layer switched off. No beat can hold the board for ever.
/// </summary>
public sealed partial class JuiceCombo24 : Component, IUpdate
{
    public const float PairPoseSeconds = 0.30f;
    public const float BearPairPoseSeconds = 0.18f;

    /// <summary>More beats at once don't wait at all.</summary>
    private const int BeatLimit = 4;

    /// <summary>A beat that is ready and never committed is given up after this time.</summary>
    private const float MaxReadySeconds = 1;

    private static readonly WorldLocal<Dictionary<FieldBoard, JuiceCombo24>> boards = new(() => []);

    private readonly List<Beat> beats = new(BeatLimit);

    /// <summary>Pieces whose charge was played: a combination never plays twice.</summary>
    private readonly Dictionary<Item, PieceHandle> chargedPieces = [];

    /// <summary>Pieces that have posed, and with whom.</summary>
    private readonly Dictionary<Item, (PieceHandle Piece, Item? Partner)> prepared = [];

    /// <summary>All beats that the board has ever had: those that are over serve again.</summary>
    private readonly List<Beat> beatPool = new(BeatLimit);

    private readonly PairPoseRenderer poseRenderer = new();
    private StuckBoardReporter stuckReporter = null!;
    private FieldBoard board = null!;
    private Camera? camera;
    private bool paused;
    private bool focused = true;

    // ---- asking

    public static bool Booster(ItemsTypes type) => type.IsBooster();

    public static bool SupportsPair(Item? a, Item? b) =>
        a.Exists() && b.Exists() && a != b && Booster(a.currentType) && Booster(b.currentType);

    /// <summary>The swap has already let this piece pose.</summary>
    public static bool WasPaired(Item? item)
    {
        if (FindFor(item) is not { } host) return false;
        return host.prepared.GetValueOrDefault(item!).Piece.IsValid && LevelManager.THIS.Live()?.field == host.board;
    }

    /// <summary>The piece poses just now: nothing may destroy it.</summary>
    public static bool IsPairHeld(Item? item)
    {
        if (FindFor(item) is not { } host) return false;
        foreach (var beat in host.beats)
        {
            if (beat is { Presentation: true, Committed: false } && beat.Contains(item!) && beat.Current) return true;
        }
        return false;
    }

    public static bool BlocksResult(FieldBoard? board)
    {
        if (board == null || !boards.Value.TryGetValue(board, out var host)) return false;
        foreach (var beat in host.beats)
        {
            if (beat is { Cancelled: false, Committed: false } && beat.Current) return true;
        }
        return false;
    }

    private static JuiceCombo24? FindFor(Item? item) =>
        item.Live()?.square.Live()?.field is { } board ? boards.Value.GetValueOrDefault(board) : null;

    // ---- beginning

    public static JuiceCombo24? Ensure(FieldBoard? board) => board.Live()?.Object.GetOrAdd<JuiceCombo24>();

    /// <summary>Every played board has its beats, so that whoever watches boards finds them there.</summary>
    public static void ObserveBoard(FieldBoard? board)
    {
        if (board.Exists() && board.Object.ActiveInHierarchy && !boards.Value.ContainsKey(board)) Ensure(board);
    }

    /// <summary>The pose of two boosters that were swapped; null when the pair needs none.</summary>
    public static Beat? BeginPair(Item? a, Item? b)
    {
        if (!SupportsPair(a, b)) return null;
        var bear = a!.currentType == ItemsTypes.MARMALADE || b!.currentType == ItemsTypes.MARMALADE;
        return Begin(a, b, bear ? BearPairPoseSeconds : PairPoseSeconds, presentation: true);
    }

    /// <summary>
    /// A pose (<paramref name="presentation"/>) or the charge of a combination, which marks its pieces as being
    /// destroyed. Null: the combination must not play now. Yield while it waits, then commit it.
    /// </summary>
    public static Beat? Begin(Item? a, Item? b, float seconds, bool presentation)
    {
        if (LevelManager.THIS.Live() is not { } manager || !a.Exists() || a.square.Live()?.field is not { } board) return null;
        if (board != manager.field || !a.Object.ActiveInHierarchy) return null;
        if (!RainbowBoosterSequence.Playable(manager.GameStatus)) return null;
        if (b != null && (b.Live()?.square.Live()?.field != board || !b.Object.ActiveInHierarchy)) return null;

        var host = Ensure(board)!;
        if (!presentation && (host.HasPlayedCharge(a) || (b != null && host.HasPlayedCharge(b)))) return null;
        foreach (var running in host.beats)
        {
            if (running.Cancelled || running.Committed || !(running.Contains(a) || (b != null && running.Contains(b)))) continue;
            return running.Presentation == presentation && running.IsForPair(a, b) ? running : null;
        }

        var passes = host.beats.Count >= BeatLimit || (!presentation && host.HavePosedTogether(a, b));
        var beat = host.GetFreeBeat().Begin(a, b, manager, presentation, passes ? 0 : Math.Clamp(seconds, 0.08f, 0.4f));
        if (!presentation)
        {
            a.destroying = true;
            if (b != null) b.destroying = true;
        }
        if (passes) return beat;
        host.beats.Add(beat);
        host.Pose(a, b, beat.Duration);
        if (presentation && DestructionJuice.Enabled) BoosterPairSounds.Play(a, b!);
        return beat;
    }

    private bool HasPlayedCharge(Item item) => chargedPieces.GetValueOrDefault(item).IsValid;

    private bool HavePosedTogether(Item a, Item? b) =>
        b != null && WasPaired(a) && WasPaired(b) && prepared[a].Partner == b && prepared[b].Partner == a;

    private Beat GetFreeBeat()
    {
        foreach (var old in beatPool)
        {
            if (old.IsReusable) return old;
        }
        var beat = new Beat(this);
        beatPool.Add(beat);
        return beat;
    }

    private void Committed(Beat beat)
    {
        Note(beat.A, beat.B);
        if (beat.B != null) Note(beat.B, beat.A);

        void Note(Item item, Item? partner)
        {
            if (beat.Presentation) prepared[item] = (item.Handle, partner);
            else chargedPieces[item] = item.Handle;
        }
    }

    // ---- life

    protected override void OnCreated()
    {
        board = Get<FieldBoard>()!;
        stuckReporter = new StuckBoardReporter(board);
        // One for the pose and one for the charge of a pair.
        beatPool.AddRange([new Beat(this), new Beat(this)]);
        Object.Add(new SceneObject("posed pieces") { Components = [poseRenderer] });
    }

    protected override void OnEnabled()
    {
        camera = LevelManager.THIS.Live()?.BoardCamera;
        camera?.BeforeRender.Add(BeforeRender);
        camera?.AfterRender.Add(poseRenderer.ShowPieces);
        boards.Value[board] = this;
        Log.Info("Juice33 observer active; persistent cell/position observations enabled, no automatic refill.");
        LevelManager.OnLevelLoaded += ResetLevel;
        LevelManager.OnSublevelChanged += ResetLevel;
        LevelManager.OnMapState += ResetLevel;
    }

    protected override void OnDisabled()
    {
        camera?.BeforeRender.Remove(BeforeRender);
        camera?.AfterRender.Remove(poseRenderer.ShowPieces);
        LevelManager.OnLevelLoaded -= ResetLevel;
        LevelManager.OnSublevelChanged -= ResetLevel;
        LevelManager.OnMapState -= ResetLevel;
        ResetLevel();
        boards.Value.Remove(board);
    }

    protected override void OnPause(bool paused)
    {
        this.paused = paused;
        if (paused) poseRenderer.Clear();
    }

    protected override void OnFocus(bool focused)
    {
        this.focused = focused;
        if (!focused) poseRenderer.Clear();
    }

    private void ResetLevel()
    {
        foreach (var beat in beats.ToArray()) Cancel(beat, retire: false);
        beats.Clear();
        chargedPieces.Clear();
        prepared.Clear();
        stuckReporter.Reset();
        poseRenderer.Clear();
    }

    public static void ResetRegistry() => boards.Value.Clear();

    // ---- what is seen of a pose

    private void Pose(Item a, Item? b, float seconds)
    {
        if (!DestructionJuice.Enabled) return;
        SafeCall.TryOrWarn("Juice24 pose skipped: ", (host: this, a, b, seconds), static pose =>
        {
            var (host, a, b, seconds) = pose;
            if (a.currentType == ItemsTypes.MULTICOLOR && b?.currentType == ItemsTypes.MULTICOLOR) JuiceImpact24.FocusPair(host.board, seconds);
            host.poseRenderer.Begin(a, b, host.board, seconds);
            return true;
        });
    }

    private void BeforeRender()
    {
        if (LevelManager.THIS.Live()?.field == board) poseRenderer.HidePieces();
    }
}
