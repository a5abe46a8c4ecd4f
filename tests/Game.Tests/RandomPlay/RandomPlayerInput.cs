/*
 * Turns a stream of random numbers into taps, drags, keys, clock jumps, restarts and server
 * changes for one simulated device. DoRandomAction first reacts to the state of the game, and
 * otherwise draws from a weighted table of actions. Most actions find a control or a point, post
 * input events and run a few frames, but some only queue events that the caller's next frames
 * handle. All choices come from one shared random stream, so adding, removing or reordering a draw
 * changes every later action of a seed.
 */
namespace Tarnvik.Game.Tests.RandomPlay;

/// <summary>
/// Simulates everything that a player or a device can do, often before windows have finished opening or closing. Each action returns a short description, which
/// error messages show.
/// </summary>
internal sealed partial class RandomPlayerInput
{
    private static readonly string[] keyNames =
        ["Return", "Backspace", "Delete", "Left", "Right", "Home", "End", "Space", "Tab", "A", "C", "V", "X"];

    /// <summary>
    /// Includes separators, quotes, a format placeholder, emoji, invisible direction characters and
    /// a text of 200 letters, which are likely to upset parsing, saving or layout.
    /// </summary>
    private static readonly string[] textsToType =
    [
        "سارا", "گروه ما", "a", "Sara 7", "09123456789", "۱۲۳", " ", "town01", "a;b~c|d-e", "'\"\\&=%",
        "😀👍🏽", "{0}", "\u200c\u202e", new('ش', 200),
    ];

    private static readonly Point[] appWindowSizes =
        [(720, 1280), (720, 1280), (240, 426), (1366, 768), (1080, 2400), (2000, 426), (240, 1400), (801, 799)];
    private static readonly double[] clockJumpHours = [0.01, 0.4, 1, 5, 13, 24, 24, 72, 170, 24 * 40, 24 * 400];

    /// <summary>
    /// The keys are names without digits, so controls that differ only in their number share one
    /// count.
    /// </summary>
    private readonly Dictionary<string, int> tapCountsByControl = [];
    /// <summary>
    /// Weights are relative and needn't reach a fixed total. They now add up to 1904, so
    /// TapRandomControl gets about 60 percent of the draws.
    /// </summary>
    private readonly (int Weight, Func<string> Perform)[] weightedActions;
    private readonly SimulatedPlayerDevice device;
    private readonly RandomStream random;

    public RandomPlayerInput(SimulatedPlayerDevice device, RandomStream random, RandomServerBehaviour serverFaults)
    {
        this.device = device;
        this.random = random;
        weightedActions =
        [
            (1150, TapRandomControl), (120, () => TapOrDrag(GetRandomScreenPoint(), default)), (170, Drag), (40, TurnMouseWheel), (90, PressEscape),
            (30, PressRandomKey), (30, TypeRandomText),
            (15, HoldPointerDown), (10, RightClick), (12, ResizeAppWindow), (12, LoseAndRegainFocus), (12, ChangeDeviceClock), (3, Restart),
            (60, RunRandomlyChosenAutoPlayMode), (3, WaitWithoutInput),
            (25, TapAndPressEscapeTogether), (60, DoubleClickRandomControl), (40, TapAndSwipeRepeatedly),
            (20, () => RunWhileServerIsIdle(serverFaults.ChangeServerBehaviour)),
            (2, () => RunWhileServerIsIdle(serverFaults.SendRandomCustomerSupportCommand)),
        ];
    }

    /// <summary>
    /// Read from the device on each use instead of being stored, so that actions use the world the
    /// device has at that moment.
    /// </summary>
    private World World => device.World;
    private Input Input => World.Input;
    private bool CanMovePieces => World.RunAsCurrentWorld(static () => LevelManager.THIS.NullIfDestroyed()?.AllowedPlayerActions.CanMovePieces == true);

    private bool IsWinAnimationRunning => World.RunAsCurrentWorld(static () => LevelManager.THIS.NullIfDestroyed()?.GameStatus == GameState.PreWinAnimations);

    /// <summary>
    /// The order of the checks matters. A requested quit always leads to a restart, while the 5
    /// percent chance applies only to the win animation. Next comes text input, then the board: if
    /// pieces can move, about 66 percent of the actions are swipes (0.7 * 0.95). Whatever is left
    /// falls through to the weighted table.
    /// </summary>
    public string DoRandomAction()
    {
        if (World.Platform.IsQuitRequested || IsWinAnimationRunning && random.NextBool(0.05f)) return Restart();
        if (Input.IsTextInputEnabled && random.NextBool(0.6f)) return random.NextBool(0.7f) ? TypeRandomText() : PressRandomKey();
        if (CanMovePieces && random.NextBool(0.7f))
            return random.NextBool(0.95f) ? SwipePieceOnBoard() : random.NextBool(0.8f) ? RunRandomlyChosenAutoPlayMode() : WaitWithoutInput();
        var remainingWeight = random.NextInRange(0, weightedActions.Sum(static action => action.Weight));
        // Subtracts the weights in table order until the remainder is negative. A draw of 1200
        // leaves 50 after the first entry and -70 after the second, so the second is performed.
        // The draw must be below the total, or First would throw.
        return weightedActions.First(action => (remainingWeight -= action.Weight) < 0).Perform();
    }

    public string PressEscape() => PressKey("Escape");

    /// <summary>Taps a random control. Prefers controls that were rarely tapped before, so that the test reaches more parts of the game.</summary>
    public string TapRandomControl()
    {
        // Ignore the tap counts half of the time. Otherwise, rarely tapped exit buttons would be preferred, and most levels would end early.
        var tapCountWeight = random.NextInRange(0, 2);
        // The lowest sort value wins. With a weight of 1, a control tapped nine times gets a value
        // between 0 and 10, but an untapped one stays between 0 and 1 and so usually comes first.
        if (FindTouchTarget(sceneObject => (1 + tapCountWeight * tapCountsByControl.GetValueOrDefault(VisibleSceneInspector.GetNameWithoutDigits(sceneObject)))
            * random.NextFraction) is not var (controlName, position)) return Drag();
        tapCountsByControl[controlName] = tapCountsByControl.GetValueOrDefault(controlName) + 1;
        TapOrDrag(position, default);
        // The second tap uses the old position without searching again, so it may hit something
        // that the first tap has opened.
        if (random.NextBool(0.08f)) TapOrDrag(position, default);
        return controlName;
    }

    /// <summary>Taps one of the given controls and returns its name. Returns null if none of them can be reached.</summary>
    public string? TapFirstAvailableControl(string[] controlNames)
    {
        // The equal sort values keep the order of the scene, because OrderBy is stable. So the
        // order of controlNames gives no priority.
        if (FindTouchTarget(static _ => 0,
            sceneObject => VisibleSceneInspector.IsInteractive(sceneObject) && controlNames.Contains(VisibleSceneInspector.GetNameWithoutDigits(sceneObject)))
            is not var (controlName, position)) return null;
        TapOrDrag(position, default);
        return controlName;
    }

    /// <summary>
    /// Returns the first object in sort order that has a touch point, skipping those without one,
    /// or null if none is left. A given filter replaces the IsInteractive check, so callers that
    /// still need that check must repeat it. OrderBy computes each sort value only once, which
    /// makes random values usable here.
    /// </summary>
    private (string ControlName, Vector2 Position)? FindTouchTarget(Func<SceneObject, float> getSortOrder, Func<SceneObject, bool>? filter = null)
    {
        using var _ = World.Enter();
        foreach (var sceneObject in VisibleSceneInspector.FindActiveObjects().Where(filter ?? VisibleSceneInspector.IsInteractive).OrderBy(getSortOrder))
        {
            if (ScreenInspector.FindTouchPoint(sceneObject) is { } position) return (VisibleSceneInspector.GetNameWithoutDigits(sceneObject), position);
        }
        return null;
    }

    private Vector2 GetRandomScreenPoint()
    {
        var size = World.RunAsCurrentWorld(static () => Screen.Current.SizeInPixels);
        return new Vector2(random.NextInRange(0, size.X), random.NextInRange(0, size.Y));
    }

    /// <summary>
    /// Also the fallback for actions that find no control, so it must work without one. It then
    /// starts at a random point, and the drag may end outside the screen.
    /// </summary>
    private string Drag()
    {
        var from = random.NextBool(0.3f) && FindTouchTarget(_ => random.NextFraction) is { } control ? control.Position : GetRandomScreenPoint();
        return TapOrDrag(from, random.NextPointInUnitCircle() * random.PickItem([120, 400, 1500]));
    }

    /// <summary>Makes a possible move, or taps or swipes at a random cell. Doesn't wait until the board has settled.</summary>
    private string SwipePieceOnBoard()
    {
        var (from, to) = World.RunAsCurrentWorld(() =>
        {
            var field = LevelManager.THIS.field!;
            // In the other 40 percent, or if no move exists, the list is empty and a random cell
            // is used below.
            var moves = random.NextBool(0.6f) ? new PossibleMoveSearch().FindAllMoves(field) : [];
            var move = moves.Count > 0 ? random.PickItem(moves) : (PossibleMove?)null;
            var position = (move?.Pieces[0].square ?? random.PickItem(field.squaresArray)).Object.WorldPosition;
            var swipe = move?.Swipe ?? random.PickItem([default, Vector2.UnitX, Vector2.UnitY]);
            // The swipe is in world units, but TapOrDrag needs pixels, so both ends are converted.
            // Without a swipe they are equal, and the zero offset becomes a tap.
            return (Camera.Main!.WorldToScreen(position), Camera.Main.WorldToScreen(position + swipe));
        });
        return TapOrDrag(from, to - from);
    }

    private string TapOrDrag(Vector2 from, Vector2 dragOffset)
    {
        // Ends a press that HoldPointerDown may have left, so that the press below counts as a new
        // one.
        Input.PostButton(PointerButton.Primary, false);
        Input.PostPointerPosition(from);
        Input.PostButton(PointerButton.Primary, true);
        World.RunFrame();
        for (var part = 1; dragOffset != default && part <= 3; part++)
        {
            // Moves in three equal parts with a frame after each, so the game sees a movement and
            // not a jump. An offset of 120 pixels gives 40, 80 and 120.
            Input.PostPointerPosition(from + dragOffset * part / 3);
            World.RunFrame();
        }
        Input.PostButton(PointerButton.Primary, false);
        World.RunFrame();
        return dragOffset == default ? $"tap {from:0}" : $"drag {from:0} {dragOffset:0}";
    }

    /// <summary>
    /// Leaves the button down on purpose of the next actions: it stays pressed until a later one
    /// posts a release, as TapOrDrag does first.
    /// </summary>
    private string HoldPointerDown()
    {
        Input.PostPointerPosition(FindTouchTarget(_ => random.NextFraction)?.Position ?? GetRandomScreenPoint());
        Input.PostButton(PointerButton.Primary, true);
        Input.PostPointerPosition(GetRandomScreenPoint());
        return "hold";
    }

    private string TapAndPressEscapeTogether()
    {
        Input.PostPointerPosition(FindTouchTarget(_ => random.NextFraction)?.Position ?? GetRandomScreenPoint());
        Input.PostButton(PointerButton.Primary, true);
        World.RunFrame();
        // No frame runs between this release and the Escape press, so the game receives both in
        // the same frame.
        Input.PostButton(PointerButton.Primary, false);
        return "tap with " + PressEscape();
    }

    private string RightClick()
    {
        Input.PostPointerPosition(GetRandomScreenPoint());
        Input.PostButton(PointerButton.Secondary, true);
        Input.PostButton(PointerButton.Secondary, false);
        return "right click";
    }

    private string TurnMouseWheel()
    {
        Input.PostPointerPosition(GetRandomScreenPoint());
        Input.PostWheelMovement(random.PickItem([-40, -5, -1, 1, 5, 40]));
        return "wheel";
    }

    private string PressRandomKey()
    {
        if (random.NextBool(0.4f)) Input.PostKey(random.PickItem(["Left Ctrl", "Left Shift"]), true);
        var pressed = PressKey(random.PickItem(keyNames));
        // Releases the modifier too, which would otherwise change the meaning of keys in later
        // actions.
        Input.PostReleaseOfAllKeys();
        return pressed;
    }

    private string PressKey(string key)
    {
        Input.PostKey(key, true);
        World.RunFrame();
        Input.PostKey(key, false);
        return key;
    }

    private string TypeRandomText()
    {
        Input.PostTypedText(random.PickItem(textsToType));
        return "type";
    }

    private string WaitWithoutInput()
    {
        World.RunForSeconds(random.PickItem([10, 30, 100]));
        return "idle";
    }

    private string ResizeAppWindow()
    {
        var size = random.PickItem(appWindowSizes);
        device.ResizeScreen(size);
        return $"size {size.X}x{size.Y}";
    }

    /// <summary>Switches away from the game and back. In between, no frames run, but the device's clock continues.</summary>
    private string LoseAndRegainFocus()
    {
        var minimised = random.NextBool(0.5f);
        Input.PostReleaseOfAllKeys();
        // Only half of the cases also pause the game. The others just lose the focus, like a
        // window behind another one.
        if (minimised) World.NotifyPause(true);
        World.NotifyFocus(false);
        World.Clock.ShiftWallClock(TimeSpan.FromMinutes(random.PickItem([0.1, 3, 90])));
        if (minimised) World.NotifyPause(false);
        World.NotifyFocus(true);
        return "look away";
    }

    /// <summary>
    /// Jumps range from 36 seconds (0.01 hours) to 400 days, and 30 percent of them go backwards.
    /// </summary>
    private TimeSpan GetRandomTimeJump() => TimeSpan.FromHours(random.PickItem(clockJumpHours) * (random.NextBool(0.3f) ? -1 : 1));

    private string ChangeDeviceClock()
    {
        var jump = GetRandomTimeJump();
        World.Clock.ShiftWallClock(jump);
        return $"clock {jump}";
    }

    public string Restart()
    {
        // After a requested quit, the restart is never a crash, because the game has already asked
        // to end.
        var isCrash = !World.Platform.IsQuitRequested && random.NextBool(0.6f);
        device.Restart(isCrash, random.NextBool(0.5f) ? GetRandomTimeJump() : TimeSpan.Zero);
        return isCrash ? "kill" : "restart";
    }

    private string RunWhileServerIsIdle(Func<string> action)
    {
        // Waits before the action, so that no earlier response is outstanding when the server
        // changes.
        device.WaitForServerResponses();
        return "server " + action();
    }

    /// <summary>
    /// Lets the automatic player play for some time, because random input rarely wins, and half of the game can only be reached after a win.
    /// The automatic player may stop in the middle of a move.
    /// </summary>
    private string RunRandomlyChosenAutoPlayMode()
    {
        var isInLevel = CanMovePieces;
        // Compares the type's name as text, so renaming that class would silently end automatic
        // play on the pitch.
        var isOnPitch = World.RunAsCurrentWorld(
            static () => VisibleSceneInspector.FindActiveObjects().Any(static sceneObject => sceneObject.GetType().Name == "ShootoutScreen"));
        if (!isInLevel && !isOnPitch) return TapRandomControl();
        var autoPlayMode = isInLevel ? random.PickItem(["win", "win", "lose"]) : random.PickItem(["champion", "football", "goal"]);
        var coroutine = World.RunAsCurrentWorld(() => World.Coroutines.Start(World.AutoPlayModesByName[autoPlayMode]()));
        World.RunUntil(() => coroutine.IsDone, random.PickItem([3, 20, 90]));
        // The time limit of 3, 20 or 90 seconds may pass before the coroutine is done. Without
        // this call, it would go on playing during the following random actions.
        World.RunAsCurrentWorld(coroutine.Stop);
        return "play " + autoPlayMode;
    }
}
