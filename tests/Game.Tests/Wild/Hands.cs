/*
 * Picks deeds at random and carries them out on the device's current world. DoAnything looks at
 * the state of the game first and otherwise draws from a weighted table. Pointer deeds aim at a
 * shown control, a cell or any point, and post input that the game handles when the world next
 * steps; some leave that step to a later deed. The choices made here come from one random stream,
 * so adding, removing or moving a draw changes everything that follows for a given seed.
 */
namespace Tarnvik.Game.Tests.Wild;

/// <summary>Does anything that a player or their machine can do, faster than anything opens or closes. Each deed says what it was.</summary>
internal sealed partial class Hands
{
    private static readonly string[] keys =
        ["Return", "Backspace", "Delete", "Left", "Right", "Home", "End", "Space", "Tab", "A", "C", "V", "X"];

    private static readonly string[] texts =
    [
        "سارا", "گروه ما", "a", "Sara 7", "09123456789", "۱۲۳", " ", "town01", "a;b~c|d-e", "'\"\\&=%",
        "😀👍🏽", "{0}", "\u200c\u202e", new('ش', 200),
    ];

    /// <summary>
    /// The first size is listed twice, so it comes up in 2 of 8 picks.
    /// </summary>
    private static readonly Point[] sizes =
        [(720, 1280), (720, 1280), (240, 426), (1366, 768), (1080, 2400), (2000, 426), (240, 1400), (801, 799)];
    private static readonly double[] hours = [0.01, 0.4, 1, 5, 13, 24, 24, 72, 170, 24 * 40, 24 * 400];

    /// <summary>
    /// Counts by Eyes.Kind, which drops digits, so that the rows of a list share one count. It
    /// lasts through restarts.
    /// </summary>
    private readonly Dictionary<string, int> tapped = [];
    private readonly (int Weight, Func<string> Do)[] deeds;
    private readonly Device device;
    private readonly RandomStream dice;

    public Hands(Device device, RandomStream dice, Moods moods)
    {
        this.device = device;
        this.dice = dice;
        // The weights add up to 1904, so a draw from this table is TapControl about 60 times in
        // 100 and Restart 3 times in 1904. A new deed makes all the others a little rarer.
        deeds =
        [
            (1150, TapControl), (120, () => Stroke(Anywhere(), default)), (170, Drag), (40, Wheel), (90, Escape), (30, Key), (30, Type),
            (15, Hold), (10, RightClick), (12, Resize), (12, LookAway), (12, TurnClock), (3, Restart), (60, Play), (3, Idle),
            (25, TapWithEscape), (60, DoubleClick), (40, SwipeOn),
            (20, () => OnServer(moods.Change)), (2, () => OnServer(moods.Command)),
        ];
    }

    /// <summary>
    /// Asked of the device each time, because a restart disposes the old world and makes another.
    /// </summary>
    private World World => device.World;
    private Input Input => World.Input;
    private bool IsInLevel => World.Do(static () => LevelManager.THIS.Live()?.Now.MayMove == true);

    private bool IsCelebrating => World.Do(static () => LevelManager.THIS.Live()?.GameStatus == GameState.PreWinAnimations);

    public string DoAnything()
    {
        // "And" binds tighter than "or": a game that wants to quit is restarted at once, while a
        // celebration is cut short only 1 time in 20.
        if (World.Platform.WantsQuit || IsCelebrating && dice.Chance(0.05f)) return Restart();
        if (Input.TextWanted && dice.Chance(0.6f)) return dice.Chance(0.7f) ? Type() : Key();
        // In a level, 66.5% of the turns go to the board (0.7 * 0.95), 2.8% to Play and 0.7% to
        // Idle. The other 30% fall through to the table.
        if (IsInLevel && dice.Chance(0.7f)) return dice.Chance(0.95f) ? OnBoard() : dice.Chance(0.8f) ? Play() : Idle();
        // Weights are taken off the lot until it drops below zero. A lot of 1149 is still
        // TapControl; 1150 leaves 0 there, which isn't below zero, and so goes to the next deed.
        // As the lot is less than the sum, First finds one.
        var lot = dice.Range(0, deeds.Sum(static deed => deed.Weight));
        return deeds.First(deed => (lot -= deed.Weight) < 0).Do();
    }

    public string Escape() => Press("Escape");

    /// <summary>What was seldom tapped comes first, and so the hands get deep.</summary>
    public string TapControl()
    {
        // But not always, or a board would be left as often as one of its cells is tapped.
        var curiosity = dice.Range(0, 2);
        // The lowest value wins. With curiosity 0 the order is pure chance; with 1, a kind tapped
        // 9 times has its roll multiplied by 10 and so mostly loses to one never tapped.
        if (Aim(thing => (1 + curiosity * tapped.GetValueOrDefault(Eyes.Kind(thing))) * dice.Value) is not var (kind, place)) return Drag();
        tapped[kind] = tapped.GetValueOrDefault(kind) + 1;
        Stroke(place, default);
        // The second tap goes to the same place without a new look, so it hits whatever the first
        // one has brought up.
        if (dice.Chance(0.08f)) Stroke(place, default);
        return kind;
    }

    /// <summary>Null when none of them can be reached.</summary>
    public string? Tap(string[] kinds)
    {
        // All have the same order value and the sort is stable, so the first in the order of
        // Eyes.Shown is taken, which lists things nearer the root earlier.
        if (Aim(static _ => 0, thing => Eyes.IsControl(thing) && kinds.Contains(Eyes.Kind(thing))) is not var (kind, place)) return null;
        Stroke(place, default);
        return kind;
    }

    private (string Kind, Vector2 Place)? Aim(Func<SceneObject, float> order, Func<SceneObject, bool>? wanted = null)
    {
        // Eyes reads World.Current, so the world must stay entered until the search is over.
        using var _ = World.Enter();
        // OrderBy asks for each key once, before it sorts. So a random key is sound here, and
        // costs one draw for each thing wanted.
        foreach (var thing in Eyes.Shown().Where(wanted ?? Eyes.IsControl).OrderBy(order))
        {
            if (ScriptEyes.MiddleOf(thing) is { } place) return (Eyes.Kind(thing), place);
        }
        return null;
    }

    private Vector2 Anywhere()
    {
        var size = World.Do(static () => Screen.Current.Pixels);
        return new Vector2(dice.Range(0, size.X), dice.Range(0, size.Y));
    }

    private string Drag()
    {
        var from = dice.Chance(0.3f) && Aim(_ => dice.Value) is { } control ? control.Place : Anywhere();
        return Stroke(from, dice.InsideCircle() * dice.Pick([120, 400, 1500]));
    }

    /// <summary>A move that counts, or a touch of any cell: nobody waits until the board is at rest.</summary>
    private string OnBoard()
    {
        var (from, to) = World.Do(() =>
        {
            var field = LevelManager.THIS.field!;
            // With no search, or no move found, the list is empty, and a random cell with a random
            // swipe or none is used below.
            var moves = dice.Chance(0.6f) ? new MoveSearch().FindAll(field) : [];
            var move = moves.Count > 0 ? dice.Pick(moves) : (PossibleMove?)null;
            var place = (move?.Items[0].square ?? dice.Pick(field.squaresArray)).Object.WorldPosition;
            var swipe = move?.Swipe ?? dice.Pick([default, Vector2.UnitX, Vector2.UnitY]);
            // The swipe is added in the board's units and both ends are then turned into pixels,
            // so it fits any window size. Without a swipe the ends are equal, which Stroke takes
            // as a tap.
            return (Camera.Main!.ToScreen(place), Camera.Main.ToScreen(place + swipe));
        });
        return Stroke(from, to - from);
    }

    private string Stroke(Vector2 from, Vector2 way)
    {
        // Hold may have left the button down, and without this release the press below would be no
        // new press.
        Input.PostButton(PointerButton.Primary, false);
        Input.PostPointer(from);
        Input.PostButton(PointerButton.Primary, true);
        World.Step();
        // A drag moves in thirds, one frame each: from x = 100 by 300 it passes 200 and 300 and
        // ends at 400. A tap skips the loop and takes two frames in all.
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
    private string Hold()
    {
        Input.PostPointer(Aim(_ => dice.Value)?.Place ?? Anywhere());
        Input.PostButton(PointerButton.Primary, true);
        Input.PostPointer(Anywhere());
        return "hold";
    }

    /// <summary>Both within one frame.</summary>
    private string TapWithEscape()
    {
        Input.PostPointer(Aim(_ => dice.Value)?.Place ?? Anywhere());
        Input.PostButton(PointerButton.Primary, true);
        World.Step();
        // No step follows here. The release waits until Escape is posted, and the step in Press
        // then delivers both.
        Input.PostButton(PointerButton.Primary, false);
        return "tap with " + Escape();
    }

    private string RightClick()
    {
        Input.PostPointer(Anywhere());
        Input.PostButton(PointerButton.Secondary, true);
        Input.PostButton(PointerButton.Secondary, false);
        return "right click";
    }

    private string Wheel()
    {
        Input.PostPointer(Anywhere());
        Input.PostWheel(dice.Pick([-40, -5, -1, 1, 5, 40]));
        return "wheel";
    }

    private string Key()
    {
        if (dice.Chance(0.4f)) Input.PostKey(dice.Pick(["Left Ctrl", "Left Shift"]), true);
        var pressed = Press(dice.Pick(keys));
        // Lets go of Ctrl or Shift, which would otherwise change the meaning of later keys.
        Input.PostRelease();
        return pressed;
    }

    private string Press(string key)
    {
        Input.PostKey(key, true);
        World.Step();
        Input.PostKey(key, false);
        return key;
    }

    private string Type()
    {
        Input.PostText(dice.Pick(texts));
        return "type";
    }

    private string Idle()
    {
        World.Run(dice.Pick([10, 30, 100]));
        return "idle";
    }

    private string Resize()
    {
        var size = dice.Pick(sizes);
        device.Resize(size);
        return $"size {size.X}x{size.Y}";
    }

    /// <summary>No frame runs while the window is in the background.</summary>
    private string LookAway()
    {
        var minimised = dice.Chance(0.5f);
        // Before the window loses focus, so that no key or button stays down while the player is
        // away.
        Input.PostRelease();
        if (minimised) World.Pause(true);
        World.Focus(false);
        // The clock moves on by 6 seconds, 3 minutes or 90 minutes without a frame, so the game
        // meets the whole gap when it comes back.
        World.Clock.Turn(TimeSpan.FromMinutes(dice.Pick([0.1, 3, 90])));
        if (minimised) World.Pause(false);
        World.Focus(true);
        return "look away";
    }

    /// <summary>
    /// From 36 seconds to 400 days, and backwards 3 times in 10.
    /// </summary>
    private TimeSpan AnyJump() => TimeSpan.FromHours(dice.Pick(hours) * (dice.Chance(0.3f) ? -1 : 1));

    private string TurnClock()
    {
        var jump = AnyJump();
        World.Clock.Turn(jump);
        return $"clock {jump}";
    }

    public string Restart()
    {
        // A game that has asked to quit is never killed, so it gets its proper end.
        var killed = !World.Platform.WantsQuit && dice.Chance(0.6f);
        device.Restart(killed, dice.Chance(0.5f) ? AnyJump() : TimeSpan.Zero);
        return killed ? "kill" : "restart";
    }

    private string OnServer(Func<string> change)
    {
        // The moods' dice are also thrown on the server's thread, so an unfinished request could
        // change which throw the next line gets.
        device.Settle();
        return "server " + change();
    }

    /// <summary>Wild taps win nothing, and half of the game lies behind a win. It may be cut short at any moment.</summary>
    private string Play()
    {
        var inLevel = IsInLevel;
        var onPitch = World.Do(static () => Eyes.Shown().Any(static thing => thing.GetType().Name == "Arena"));
        if (!inLevel && !onPitch) return TapControl();
        var way = inLevel ? dice.Pick(["win", "win", "lose"]) : dice.Pick(["champion", "football", "goal"]);
        var playing = World.Do(() => World.Routines.Start(World.WaysToPlay[way]()));
        World.RunUntil(() => playing.Done, dice.Pick([3, 20, 90]));
        // The time limit may have run out first, and the routine would then play on underneath the
        // next deeds.
        World.Do(playing.Stop);
        return "play " + way;
    }
}
