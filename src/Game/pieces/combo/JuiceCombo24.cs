using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>Delays the effect of two swapped special pieces, so that players see the pair. The board waits during the delay.</summary>
public sealed partial class JuiceCombo24 : Component, IUpdate
{
    public const float PairPoseSeconds = 0.30f;
    public const float BearPairPoseSeconds = 0.18f;

    /// <summary>
    /// Special pieces take effect after a short delay, called a beat. If this many beats are running, further special pieces take effect at once.
    /// </summary>
    private const int BeatLimit = 4;

    /// <summary>If an effect doesn't start within this time after its delay, the effect is cancelled. Otherwise, the board would wait for ever.</summary>
    private const float MaxReadyWaitSeconds = 1;

    private static readonly PerWorldValue<Dictionary<FieldBoard, JuiceCombo24>> boards = new(() => []);

    private readonly List<Beat> beats = new(BeatLimit);

    /// <summary>Special pieces whose effect has already started, and therefore must not start again.</summary>
    private readonly Dictionary<Item, PieceHandle> piecesWithPlayedCharge = [];

    /// <summary>Swapped special pieces that are ready to take effect, because the short animation after the swap has ended.</summary>
    private readonly Dictionary<Item, (PieceHandle Piece, Item? Partner)> prepared = [];

    /// <summary>
    /// All beats that were created for this board. A beat is a short delay before special pieces take effect, and can be reused after its end.
    /// </summary>
    private readonly List<Beat> reusableBeats = new(BeatLimit);

    private readonly SwappedPairAnimation pairAnimation = new();
    private StuckBoardReporter stuckBoardReporter = null!;
    private FieldBoard board = null!;
    private Camera? boardCamera;
    private bool paused;
    private bool focused = true;

    // ---- state of a piece or board

    public static bool Booster(ItemsTypes type) => type.IsBooster();

    public static bool SupportsPair(Item? firstPiece, Item? secondPiece) =>
        firstPiece.Exists() && secondPiece.Exists() && firstPiece != secondPiece && Booster(firstPiece.currentType) && Booster(secondPiece.currentType);

    /// <summary>True if this piece was swapped with another special piece, and the animation of the two has already been shown.</summary>
    public static bool WasPaired(Item? item)
    {
        if (FindForBoardOfPiece(item) is not { } boardCombo) return false;
        return boardCombo.prepared.GetValueOrDefault(item!).Piece.IsStillValid && LevelManager.THIS.NullIfDestroyed()?.field == boardCombo.board;
    }

    /// <summary>True while the piece takes part in the animation of two swapped special pieces. Nothing can destroy the piece during this time.</summary>
    public static bool IsPairHeld(Item? item)
    {
        if (FindForBoardOfPiece(item) is not { } boardCombo) return false;
        foreach (var beat in boardCombo.beats)
        {
            if (beat is { Presentation: true, Committed: false } && beat.Contains(item!) && beat.Current) return true;
        }
        return false;
    }

    public static bool BlocksResult(FieldBoard? board)
    {
        if (board == null || !boards.Value.TryGetValue(board, out var boardCombo)) return false;
        foreach (var beat in boardCombo.beats)
        {
            if (beat is { Cancelled: false, Committed: false } && beat.Current) return true;
        }
        return false;
    }

    private static JuiceCombo24? FindForBoardOfPiece(Item? item) =>
        item.NullIfDestroyed()?.square.NullIfDestroyed()?.field is { } board ? boards.Value.GetValueOrDefault(board) : null;

    // ---- starting a delay

    public static JuiceCombo24? Ensure(FieldBoard? board) => board.NullIfDestroyed()?.Object.GetOrAddComponent<JuiceCombo24>();

    /// <summary>Adds this component to the board. The component logs stuck pieces, so that developers can find the cause.</summary>
    public static void ObserveBoard(FieldBoard? board)
    {
        if (board.Exists() && board.Object.IsActiveInHierarchy && !boards.Value.ContainsKey(board)) Ensure(board);
    }

    /// <summary>Starts the animation of two swapped special pieces. Returns null for other pieces.</summary>
    public static Beat? BeginPair(Item? firstPiece, Item? secondPiece)
    {
        if (!SupportsPair(firstPiece, secondPiece)) return null;
        var bear = firstPiece!.currentType == ItemsTypes.MARMALADE || secondPiece!.currentType == ItemsTypes.MARMALADE;
        return Begin(firstPiece, secondPiece, bear ? BearPairPoseSeconds : PairPoseSeconds, isPairAnimation: true);
    }

    /// <summary>Starts a short delay before swapped special pieces take effect. Returns null if the delay can't start.</summary>
    /// <param name="isPairAnimation">True for the delay right after the swap, which shows an animation of both pieces. False for the delay right before their
    /// effect.</param>
    public static Beat? Begin(Item? firstPiece, Item? secondPiece, float seconds, bool isPairAnimation)
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager || !firstPiece.Exists() || firstPiece.square.NullIfDestroyed()?.field is not { } board)
            return null;
        if (board != manager.field || !firstPiece.Object.IsActiveInHierarchy) return null;
        if (!RainbowBoosterSequence.Playable(manager.GameStatus)) return null;
        if (secondPiece != null && (secondPiece.NullIfDestroyed()?.square.NullIfDestroyed()?.field != board || !secondPiece.Object.IsActiveInHierarchy))
            return null;

        var boardCombo = Ensure(board)!;
        if (!isPairAnimation && (boardCombo.HasPlayedChargeAnimation(firstPiece) || (secondPiece != null && boardCombo.HasPlayedChargeAnimation(secondPiece))))
            return null;
        foreach (var activeBeat in boardCombo.beats)
        {
            if (activeBeat.Cancelled || activeBeat.Committed || !(activeBeat.Contains(firstPiece) || (secondPiece != null && activeBeat.Contains(secondPiece))))
                continue;
            return activeBeat.Presentation == isPairAnimation && activeBeat.IsForSamePair(firstPiece, secondPiece) ? activeBeat : null;
        }

        var skipsWait = boardCombo.beats.Count >= BeatLimit || (!isPairAnimation && boardCombo.HasPairAnimationPlayed(firstPiece, secondPiece));
        var beat = boardCombo.GetReusableBeat().Begin(firstPiece, secondPiece, manager, isPairAnimation, skipsWait ? 0 : Math.Clamp(seconds, 0.08f, 0.4f));
        if (!isPairAnimation)
        {
            firstPiece.destroying = true;
            if (secondPiece != null) secondPiece.destroying = true;
        }
        if (skipsWait) return beat;
        boardCombo.beats.Add(beat);
        boardCombo.Pose(firstPiece, secondPiece, beat.Duration);
        if (isPairAnimation && DestructionJuice.Enabled) SpecialPiecePairSounds.Play(firstPiece, secondPiece!);
        return beat;
    }

    private bool HasPlayedChargeAnimation(Item item) => piecesWithPlayedCharge.GetValueOrDefault(item).IsStillValid;

    private bool HasPairAnimationPlayed(Item firstPiece, Item? secondPiece) =>
        secondPiece != null && WasPaired(firstPiece) && WasPaired(secondPiece) && prepared[firstPiece].Partner == secondPiece
            && prepared[secondPiece].Partner == firstPiece;

    private Beat GetReusableBeat()
    {
        foreach (var existingBeat in reusableBeats)
        {
            if (existingBeat.CanBeReused) return existingBeat;
        }
        var beat = new Beat(this);
        reusableBeats.Add(beat);
        return beat;
    }

    private void Committed(Beat beat)
    {
        Note(beat.FirstPiece, beat.SecondPiece);
        if (beat.SecondPiece != null) Note(beat.SecondPiece, beat.FirstPiece);

        void Note(Item item, Item? partner)
        {
            if (beat.Presentation) prepared[item] = (item.CurrentHandle, partner);
            else piecesWithPlayedCharge[item] = item.CurrentHandle;
        }
    }

    // ---- events of the component

    protected override void OnCreated()
    {
        board = Get<FieldBoard>()!;
        stuckBoardReporter = new StuckBoardReporter(board);
        // A Beat is a short delay before special pieces take effect. A swap needs up to two of them, so create two in advance.
        reusableBeats.AddRange([new Beat(this), new Beat(this)]);
        Object.Add(new SceneObject("posed pieces") { Components = [pairAnimation] });
    }

    protected override void OnEnabled()
    {
        boardCamera = LevelManager.THIS.NullIfDestroyed()?.BoardCamera;
        boardCamera?.BeforeRender.Add(HideOriginalSprites);
        boardCamera?.AfterRender.Add(pairAnimation.ShowOriginalSprites);
        boards.Value[board] = this;
        Log.Info("Juice33 observer active; persistent cell/position observations enabled, no automatic refill.");
        LevelManager.OnLevelLoaded += ResetForLevelChange;
        LevelManager.OnSublevelChanged += ResetForLevelChange;
        LevelManager.OnMapState += ResetForLevelChange;
    }

    protected override void OnDisabled()
    {
        boardCamera?.BeforeRender.Remove(HideOriginalSprites);
        boardCamera?.AfterRender.Remove(pairAnimation.ShowOriginalSprites);
        LevelManager.OnLevelLoaded -= ResetForLevelChange;
        LevelManager.OnSublevelChanged -= ResetForLevelChange;
        LevelManager.OnMapState -= ResetForLevelChange;
        ResetForLevelChange();
        boards.Value.Remove(board);
    }

    protected override void OnPause(bool paused)
    {
        this.paused = paused;
        if (paused) pairAnimation.StopAnimations();
    }

    protected override void OnFocus(bool focused)
    {
        this.focused = focused;
        if (!focused) pairAnimation.StopAnimations();
    }

    private void ResetForLevelChange()
    {
        foreach (var beat in beats.ToArray()) Cancel(beat, cleanUpBoard: false);
        beats.Clear();
        piecesWithPlayedCharge.Clear();
        prepared.Clear();
        stuckBoardReporter.ForgetCellObservations();
        pairAnimation.StopAnimations();
    }

    public static void ResetRegistry() => boards.Value.Clear();

    // ---- animation of a pair

    private void Pose(Item firstPiece, Item? secondPiece, float seconds)
    {
        if (!DestructionJuice.Enabled) return;
        SafeCall.TryOrWarn("Juice24 pose skipped: ", (boardCombo: this, firstPiece, secondPiece, seconds), static pose =>
        {
            var (boardCombo, firstPiece, secondPiece, seconds) = pose;
            if (firstPiece.currentType == ItemsTypes.MULTICOLOR && secondPiece?.currentType == ItemsTypes.MULTICOLOR)
                JuiceImpact24.FocusPair(boardCombo.board, seconds);
            boardCombo.pairAnimation.StartAnimation(firstPiece, secondPiece, boardCombo.board, seconds);
            return true;
        });
    }

    private void HideOriginalSprites()
    {
        if (LevelManager.THIS.NullIfDestroyed()?.field == board) pairAnimation.HideOriginalSprites();
    }
}
