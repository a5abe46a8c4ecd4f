/*
 * Acts as a restless player who posts random pointer, key, text, window, clock and server events
 * to a TestDevice. DoRandomAction picks each step: special situations come first, then a weighted
 * draw. Pointer actions mostly get a reachable control from FindTouchTarget and play the stroke
 * with TapOrDrag, which steps the world itself. Others, such as RightClick, only post events, so
 * the caller has to run the world afterwards. All choices draw from one RandomStream, so an added
 * or reordered draw changes the later steps of a seed.
 */
namespace Tarnvik.Game.Tests.Wild;

/// <summary>Does anything that a player or their machine can do, faster than anything opens or closes. Each deed says what it was.</summary>
internal sealed partial class RandomInput
{
    private static readonly string[] keys =
        ["Return", "Backspace", "Delete", "Left", "Right", "Home", "End", "Space", "Tab", "A", "C", "V", "X"];

    private static readonly string[] inputTexts =
    [
        "سارا", "گروه ما", "a", "Sara 7", "09123456789", "۱۲۳", " ", "town01", "a;b~c|d-e", "'\"\\&=%",
        "😀👍🏽", "{0}", "\u200c\u202e", new('ش', 200),
    ];

    private static readonly Point[] windowSizes =
        [(720, 1280), (720, 1280), (240, 426), (1366, 768), (1080, 2400), (2000, 426), (240, 1400), (801, 799)];
    private static readonly double[] clockJumpHours = [0.01, 0.4, 1, 5, 13, 24, 24, 72, 170, 24 * 40, 24 * 400];

    private readonly Dictionary<string, int> tapCounts = [];
    private readonly (int Weight, Func<string> Do)[] weightedActions;
    private readonly TestDevice device;
    private readonly RandomStream random;

    public RandomInput(TestDevice device, RandomStream dice, ServerFaultInjector moods)
    {
        this.device = device;
        this.random = dice;
        // The weights are relative and add up to 1904, so TapRandomControl gets about 60 percent
        // of the draws. A new entry makes all others a little rarer.
        weightedActions =
        [
            (1150, TapRandomControl), (120, () => TapOrDrag(RandomScreenPoint(), default)), (170, Drag), (40, TurnWheel), (90, PressEscape), (30, PressRandomKey), (30, TypeRandomText),
            (15, HoldPointer), (10, RightClick), (12, Resize), (12, LoseFocus), (12, ChangeClock), (3, Restart), (60, AutoPlay), (3, StayIdle),
            (25, TapWithEscape), (60, DoubleClick), (40, KeepSwiping),
            (20, () => ChangeServer(moods.ChangeBehaviour)), (2, () => ChangeServer(moods.SendSupportCommand)),
        ];
    }

    private World World => device.World;
    private Input Input => World.Input;
    private bool IsInLevel => World.Do(static () => LevelManager.THIS.Live()?.PlayState.CanMovePieces == true);

    private bool IsCelebrating => World.Do(static () => LevelManager.THIS.Live()?.GameStatus == GameState.PreWinAnimations);

    /// <summary>
    /// A game that wants to quit is restarted before anything else is tried. In a level, 70 percent
    /// of the steps go to the board: of those, 95 percent swipe, 4 percent play automatically and 1
    /// percent idle. What no case takes falls through to the draw.
    /// </summary>
    public string DoRandomAction()
    {
        if (World.Platform.WantsQuit || IsCelebrating && random.Chance(0.05f)) return Restart();
        if (Input.IsTextInputEnabled && random.Chance(0.6f)) return random.Chance(0.7f) ? TypeRandomText() : PressRandomKey();
        if (IsInLevel && random.Chance(0.7f)) return random.Chance(0.95f) ? SwipeOnBoard() : random.Chance(0.8f) ? AutoPlay() : StayIdle();
        var lot = random.Range(0, weightedActions.Sum(static deed => deed.Weight));
        // Subtracts weights until the lot falls below zero: 1200 becomes 50 after the first entry
        // and -70 after the second, so a random point is tapped. The lot must be below the sum, or
        // First finds nothing and throws.
        return weightedActions.First(deed => (lot -= deed.Weight) < 0).Do();
    }

    public string PressEscape() => PressKey("Escape");

    /// <summary>What was seldom tapped comes first, and so the hands get deep.</summary>
    public string TapRandomControl()
    {
        // But not always, or a board would be left as often as one of its cells is tapped.
        var curiosity = random.Range(0, 2);
        // The smallest product wins. With a curiosity of 1, a kind tapped nine times draws from
        // ten times the range of a new one, so it seldom comes first; with 0 the counts drop out.
        if (FindTouchTarget(thing => (1 + curiosity * tapCounts.GetValueOrDefault(VisibleScene.KindOf(thing))) * random.Value) is not var (kind, place)) return Drag();
        tapCounts[kind] = tapCounts.GetValueOrDefault(kind) + 1;
        TapOrDrag(place, default);
        // The second tap goes to the same place without a new search, so it hits whatever lies
        // there by now.
        if (random.Chance(0.08f)) TapOrDrag(place, default);
        return kind;
    }

    /// <summary>Null when none of them can be reached.</summary>
    public string? TapOneOf(string[] kinds)
    {
        if (FindTouchTarget(static _ => 0, thing => VisibleScene.IsControl(thing) && kinds.Contains(VisibleScene.KindOf(thing))) is not var (kind, place)) return null;
        TapOrDrag(place, default);
        return kind;
    }

    /// <summary>
    /// Sorts the wanted objects by order, lowest first, and returns the first that has a touch
    /// point. Without a filter every control is a candidate; null means that nothing could be
    /// touched.
    /// </summary>
    private (string Kind, Vector2 Place)? FindTouchTarget(Func<SceneObject, float> order, Func<SceneObject, bool>? wanted = null)
    {
        using var _ = World.Enter();
        foreach (var thing in VisibleScene.FindActiveObjects().Where(wanted ?? VisibleScene.IsControl).OrderBy(order))
        {
            if (ScreenInspector.TouchPointOf(thing) is { } place) return (VisibleScene.KindOf(thing), place);
        }
        return null;
    }

    private Vector2 RandomScreenPoint()
    {
        var size = World.Do(static () => Screen.Current.PixelSize);
        return new Vector2(random.Range(0, size.X), random.Range(0, size.Y));
    }

    private string Drag()
    {
        var from = random.Chance(0.3f) && FindTouchTarget(_ => random.Value) is { } control ? control.Place : RandomScreenPoint();
        return TapOrDrag(from, random.InsideCircle() * random.Pick([120, 400, 1500]));
    }

    /// <summary>A move that counts, or a touch of any cell: nobody waits until the board is at rest.</summary>
    private string SwipeOnBoard()
    {
        // Reads board and camera inside the world and hands out plain screen points, since
        // TapOrDrag steps the world itself. Needs a live level, which DoRandomAction checks
        // through IsInLevel.
        var (from, to) = World.Do(() =>
        {
            var field = LevelManager.THIS.field!;
            var moves = random.Chance(0.6f) ? new MoveSearch().FindAll(field) : [];
            var move = moves.Count > 0 ? random.Pick(moves) : (PossibleMove?)null;
            var place = (move?.Items[0].square ?? random.Pick(field.squaresArray)).Object.WorldPosition;
            // Without a move, one draw in three keeps the default, which makes TapOrDrag tap the
            // cell; the others swipe one unit along an axis.
            var swipe = move?.Swipe ?? random.Pick([default, Vector2.UnitX, Vector2.UnitY]);
            return (Camera.Main!.ToScreen(place), Camera.Main.ToScreen(place + swipe));
        });
        return TapOrDrag(from, to - from);
    }

    private string TapOrDrag(Vector2 from, Vector2 way)
    {
        // Ends a press that HoldPointer may have left, so that the next one counts as new.
        Input.PostButton(PointerButton.Primary, false);
        Input.PostPointer(from);
        Input.PostButton(PointerButton.Primary, true);
        World.Step();
        // A way of 300 pixels is covered in steps of 100 over three frames, so the game sees a
        // movement; a tap skips the loop.
        for (var part = 1; way != default && part <= 3; part++)
        {
            Input.PostPointer(from + way * part / 3);
            World.Step();
        }
        Input.PostButton(PointerButton.Primary, false);
        World.Step();
        return way == default ? $"tap {from:0}" : $"drag {from:0} {way:0}";
    }

    /// <summary>The finger stays down through whatever comes next.</summary>
    private string HoldPointer()
    {
        Input.PostPointer(FindTouchTarget(_ => random.Value)?.Place ?? RandomScreenPoint());
        Input.PostButton(PointerButton.Primary, true);
        Input.PostPointer(RandomScreenPoint());
        return "hold";
    }

    /// <summary>Both within one frame.</summary>
    private string TapWithEscape()
    {
        Input.PostPointer(FindTouchTarget(_ => random.Value)?.Place ?? RandomScreenPoint());
        Input.PostButton(PointerButton.Primary, true);
        World.Step();
        // The release waits for the step in PressEscape, so it reaches the game together with the
        // key.
        Input.PostButton(PointerButton.Primary, false);
        return "tap with " + PressEscape();
    }

    private string RightClick()
    {
        Input.PostPointer(RandomScreenPoint());
        Input.PostButton(PointerButton.Secondary, true);
        Input.PostButton(PointerButton.Secondary, false);
        return "right click";
    }

    private string TurnWheel()
    {
        Input.PostPointer(RandomScreenPoint());
        Input.PostWheel(random.Pick([-40, -5, -1, 1, 5, 40]));
        return "wheel";
    }

    private string PressRandomKey()
    {
        if (random.Chance(0.4f)) Input.PostKey(random.Pick(["Left Ctrl", "Left Shift"]), true);
        var pressed = PressKey(random.Pick(keys));
        Input.PostReleaseAll();
        return pressed;
    }

    private string PressKey(string key)
    {
        Input.PostKey(key, true);
        World.Step();
        Input.PostKey(key, false);
        return key;
    }

    private string TypeRandomText()
    {
        Input.PostText(random.Pick(inputTexts));
        return "type";
    }

    private string StayIdle()
    {
        World.Run(random.Pick([10, 30, 100]));
        return "idle";
    }

    private string Resize()
    {
        var size = random.Pick(windowSizes);
        device.Resize(size);
        return $"size {size.X}x{size.Y}";
    }

    /// <summary>No frame runs while the window is in the background.</summary>
    private string LoseFocus()
    {
        var minimised = random.Chance(0.5f);
        Input.PostReleaseAll();
        // A minimised game pauses before it loses the focus and resumes before it gets it back.
        // Only the wall clock is moved in between, by 6 seconds, 3 minutes or 90 minutes.
        if (minimised) World.Pause(true);
        World.Focus(false);
        World.Clock.ShiftWallClock(TimeSpan.FromMinutes(random.Pick([0.1, 3, 90])));
        if (minimised) World.Pause(false);
        World.Focus(true);
        return "look away";
    }

    private TimeSpan RandomTimeJump() => TimeSpan.FromHours(random.Pick(clockJumpHours) * (random.Chance(0.3f) ? -1 : 1));

    private string ChangeClock()
    {
        var jump = RandomTimeJump();
        World.Clock.ShiftWallClock(jump);
        return $"clock {jump}";
    }

    public string Restart()
    {
        // A game that wants to quit is not counted as killed; of the others 60 percent are. Half
        // of all restarts also jump in time.
        var killed = !World.Platform.WantsQuit && random.Chance(0.6f);
        device.Restart(killed, random.Chance(0.5f) ? RandomTimeJump() : TimeSpan.Zero);
        return killed ? "kill" : "restart";
    }

    private string ChangeServer(Func<string> change)
    {
        device.WaitForServer();
        return "server " + change();
    }

    /// <summary>Wild taps win nothing, and half of the game lies behind a win. It may be cut short at any moment.</summary>
    private string AutoPlay()
    {
        var inLevel = IsInLevel;
        var onPitch = World.Do(static () => VisibleScene.FindActiveObjects().Any(static thing => thing.GetType().Name == "ArenaScreen"));
        if (!inLevel && !onPitch) return TapRandomControl();
        var way = inLevel ? random.Pick(["win", "win", "lose"]) : random.Pick(["champion", "football", "goal"]);
        var playing = World.Do(() => World.Coroutines.Start(World.AutoPlayModes[way]()));
        World.RunUntil(() => playing.Done, random.Pick([3, 20, 90]));
        // Stops the mode even when the time ran out first, or it would go on playing beneath the
        // next actions.
        World.Do(playing.Stop);
        return "play " + way;
    }
}
