/*
 * Posts pointer, key and text input to a world, steps it frame by frame and checks which elements
 * react. Buttons from CreateButton write their names into the shared list events when clicked, and
 * PointerListener and BackListener write there what the scene behind the interface gets to hear.
 * Tap and PressKeys post input and step the world, and TakeEvents returns the list as one string
 * and empties it. The test runner creates the class anew for each test case, so world and list
 * start fresh. The point (360, 640) is the middle of the screen, and y grows downwards.
 */
using System.Numerics;

namespace Tarnvik.Engine.Tests;

public sealed class TouchTests : IDisposable
{
    private readonly World world = new();
    private readonly List<string> events = [];
    private readonly PanelStyle plainStyle;

    public TouchTests()
    {
        using var _ = world.Enter();
        // Set before the style is made, so that a warning raised while it is made goes nowhere.
        world.Assets.Warn = _ => { };
        plainStyle = new PanelStyle("plain");
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Offset counts from the middle of the parent: a button on a canvas with x = 200 covers 510 to
    /// 610 and is hit at 560. The name is told by the first listener, so what a test adds to
    /// Clicked later runs after the name is in the list.
    /// </summary>
    private Button CreateButton(string name, float x = 0, float y = 0) =>
        new(name, plainStyle) { Size = (100, 100), Offset = (x, y), Clicked = { () => events.Add(name) } };

    /// <summary>
    /// Presses at (x, y), moves up by moved while the button is down, and lets go. The default of
    /// 0.08 s gives 4 frames in between (4.8 cut off), so with the steps for press and release a
    /// tap takes 6 steps, or 0.1 s at 60 a second.
    /// </summary>
    private void Tap(float x, float y, float moved = 0, float held = 0.08f)
    {
        var input = world.Input;
        input.PostPointer(new Vector2(x, y));
        input.PostButton(PointerButton.Primary, true);
        world.Step();
        var frames = (int)(held * 60);
        // The last pass reaches the full distance, so the release comes where the finger has
        // stopped. With no frames in between the loop is skipped, and moved has no effect.
        for (var i = 1; i <= frames; i++)
        {
            input.PostPointer(new Vector2(x, y - moved * i / frames));
            world.Step();
        }
        input.PostButton(PointerButton.Primary, false);
        world.Step();
    }

    /// <summary>All at once, the last let go first.</summary>
    private void PressKeys(params string[] keys)
    {
        foreach (var key in keys) world.Input.PostKey(key, true);
        foreach (var key in keys.Reverse()) world.Input.PostKey(key, false);
        // One step more than there are keys. Without any keys there is still one step, which is
        // what takes in text that was posted before the call.
        for (var i = 0; i <= keys.Length; i++) world.Step();
    }

    /// <summary>
    /// Emptying the list is part of the check: an empty string then means that nothing was told
    /// since the last call, and an old click can't pass for a new one.
    /// </summary>
    private string TakeEvents()
    {
        var all = string.Join(" ", events);
        events.Clear();
        return all;
    }

    /// <summary>
    /// Walks one scene through its states, so the order of the steps matters: each tap relies on
    /// what was switched on or off before it.
    /// </summary>
    [Fact]
    public void The_topmost_element_of_the_highest_canvas_is_touched()
    {
        using var _ = world.Enter();
        // Order 30 has no effect yet, as OverridesSorting is off. Only when it is switched on
        // below does this canvas rise above the cover at order 20.
        var raised = new Canvas("raised", order: 30) { Size = (720, 1280), OverridesSorting = false, Children = [CreateButton("low")] };
        var cover = new Cover("cover", Color.Clear) { Active = false };
        world.Scenes.Add(new Canvas("front", order: 20) { Children = [cover] });
        world.Scenes.Add(new Canvas("back", order: 10) { Children = [raised, CreateButton("side", 200), CreateButton("under", 200), CreateButton("over", 200)] });
        var marker = world.Scenes.Add(new SceneObject("marker") { Components = [new TouchArea { Size = new(2, 2) }, new TouchEvents { Clicked = _ => events.Add("marker") }] });
        world.Scenes.Add(new SceneObject("camera") { Components = [new Camera { Size = 6.4f }] });
        // At 3 units above the middle, with a camera that shows 12.8 units on 1280 pixels, the
        // marker lies around y = 640 - 300 = 340.
        marker.Position = new(0, 3);

        Tap(560, 640);
        Assert.Equal("over", TakeEvents());
        Tap(360, 340);
        Assert.Equal("marker", TakeEvents());
        Assert.False(Screen.Current.IsPointerOverInterface);

        // The cover has a clear colour and still takes the touches: neither the buttons behind it
        // nor the marker in the world may hear these three taps.
        cover.Active = true;
        Tap(560, 640);
        Tap(360, 640);
        Tap(360, 340);
        Assert.Equal("", TakeEvents());
        Assert.True(Screen.Current.IsPointerOverInterface);

        // Raised above the cover, as lessons do with the one thing that may be touched.
        raised.OverridesSorting = true;
        Tap(360, 640);
        Assert.Equal("low", TakeEvents());
        raised.Interactable = false;
        Tap(360, 640);
        Assert.Equal("", TakeEvents());
        // Not yet popped up.
        raised.Interactable = true;
        raised.Children[0].Scale = Vector2.Zero;
        Tap(360, 340);
        Assert.Equal("", TakeEvents());
        // With both canvases letting touches through, (360, 640) has nothing left to hit, as the
        // button there is scaled to zero, and (560, 640) reaches the canvas at the back again.
        cover.Touchable = raised.Touchable = false;
        Tap(360, 640);
        Tap(560, 640);
        Assert.Equal("over", TakeEvents());
    }

    [Fact]
    public void A_list_takes_drags_from_its_buttons_slides_on_and_hides_what_it_cuts()
    {
        using var _ = world.Enter();
        var rows = new Column("rows") { Gap = 10 };
        for (var i = 0; i < 30; i++) rows.Add(CreateButton($"row{i}"));
        var list = new ScrollView("list") { Size = (300, 400), Content = rows };
        world.Scenes.Add(new Canvas("canvas") { Children = [CreateButton("behind", 0, 250), list] });
        // 30 rows of 100 with 29 gaps of 10 are 3290 high. The list shows 400 of them, so 2890 are
        // left to scroll.
        Assert.Equal(30 * 110 - 10 - 400, list.Range, 1);

        // The list covers y from 440 to 840, so row0 lies at 440 to 540. A move of 8 is still a
        // click, and the list must not budge by even a part of it.
        Tap(360, 500, moved: 8);
        Assert.Equal("row0", TakeEvents());
        Assert.Equal(0, list.ScrollOffset);

        Tap(360, 800, moved: 200);
        Assert.Equal("", TakeEvents());
        // What a finger has brought there by itself isn't new to the eye.
        Assert.True(Screen.Current.AcceptsPressAt((360, 800)));
        var let = list.ScrollOffset;
        Assert.InRange(let, 150, 260);
        // After the finger is gone the list has to slide on by 20 or more, but never past its end.
        world.Run(3);
        Assert.InRange(list.ScrollOffset, let + 20, list.Range);

        // What sticks out below the list can't be touched, what lies there can.
        Tap(360, 900);
        Assert.Equal("behind", TakeEvents());

        // Zero is the lower end: the offset is then 2890, and row29 starts at 3190 in the column,
        // which puts it at 740 to 840 on the screen.
        list.Value = 0;
        Tap(360, 800);
        Assert.Equal("row29", TakeEvents());
        Tap(360, 700, moved: 150);
        // A drag beyond the end pulls the list past its range for a while, and two seconds later
        // it has to be back at the end.
        Assert.True(list.ScrollOffset > list.Range);
        world.Run(2);
        Assert.Equal(list.Range, list.ScrollOffset, 1);
    }

    /// <summary>
    /// The button is 300 high around 640, so it covers 490 to 790. From the middle a move of 30
    /// clicks and one of 80 doesn't. From 491 the same 30 end at 461, off the button, and don't
    /// click either.
    /// </summary>
    [Theory]
    [InlineData(640, 0, "large")]
    [InlineData(640, 30, "large")]
    [InlineData(640, 80, "")]
    // At its rim, from where a button gives way, and off it.
    [InlineData(491, 0, "large")]
    [InlineData(789, 0, "large")]
    [InlineData(491, 30, "")]
    public void A_shaky_hand_clicks_and_a_swipe_does_not(float y, float moved, string told)
    {
        using var _ = world.Enter();
        var large = CreateButton("large");
        large.Size = (400, 300);
        world.Scenes.Add(new Canvas("canvas") { Children = [large] });
        Tap(360, y, moved);
        Assert.Equal(told, TakeEvents());
    }

    /// <summary>
    /// Everything is posted before the first step, so the world has to keep a queue. If it read
    /// only the latest state of the pointer, both taps and the drag would be lost.
    /// </summary>
    [Fact]
    public void What_comes_within_one_frame_is_taken_in_its_order()
    {
        using var _ = world.Enter();
        var pulled = CreateButton("pulled", 0, 200);
        pulled.Add(new TouchEvents { DragEnded = touch => events.Add($"{touch.TotalDelta.X}") });
        world.Scenes.Add(new Canvas("canvas") { Children = [CreateButton("tapped"), pulled] });
        var input = world.Input;
        // Without down only the pointer moves, and the button stays as it was.
        void At(float x, float y, bool? down = null)
        {
            input.PostPointer(new Vector2(x, y));
            if (down is { } isDown) input.PostButton(PointerButton.Primary, isDown);
        }

        // The game was held up, or a touchpad sends both taps at once.
        At(360, 640, true);
        At(360, 640, false);
        At(360, 640, true);
        At(360, 640, false);
        At(360, 840, true);
        At(400, 840);
        At(480, 840, false);
        // Moves on after the release. The drag ran from 360 to 480, so it has to report 120 and
        // nothing of this last move.
        At(100, 100);
        world.Run(0.2f);
        Assert.Equal("tapped tapped 120", TakeEvents());
    }

    [Fact]
    public void What_is_held_while_the_window_loses_the_focus_is_let_go_and_not_pressed()
    {
        using var _ = world.Enter();
        var button = CreateButton("button");
        button.Add(new TouchEvents { DragEnded = _ => events.Add("pulled") });
        world.Scenes.Add(new Canvas("canvas") { Children = [button] });
        // Held still, letting go would be a click. Moved by 100, it would be the end of a drag.
        // Neither may be told when the release comes from PostReleaseAll.
        foreach (var way in (int[])[0, 100])
        {
            world.Input.PostPointer(new Vector2(360, 640));
            world.Input.PostButton(PointerButton.Primary, true);
            world.Step();
            world.Input.PostPointer(new Vector2(360 + way, 640));
            world.Step();
            world.Input.PostReleaseAll();
            world.Step();
            Assert.Equal("", TakeEvents());
        }
        // An ordinary tap has to work afterwards, which shows that no press was left hanging.
        Tap(360, 640);
        Assert.Equal("button", TakeEvents());
    }

    /// <summary>
    /// What counts is the time between release and next press, not the time held: 0.35 s held with
    /// 0.2 s between is no pause, while 0.05 s held with 0.3 s between is one.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0.05f, false)]
    [InlineData(0.1f, 0.2f, false)]
    [InlineData(0.35f, 0.2f, false)]
    [InlineData(0.05f, 0.3f, true)]
    [InlineData(0.1f, 0.35f, true)]
    public void Without_a_pause_nothing_counts_that_has_come_up_and_what_costs_wants_a_longer_one(float held, float pause, bool isPause)
    {
        using var _ = world.Enter();
        var (open, offer, bombs) = (CreateButton("open", -250, 100), CreateButton("offer", 0, 100), CreateButton("bombs", 250, 100));
        // These lie exactly where open and offer lie, so the second quick press at the same point
        // meets a button that has just come up with the window.
        var (close, price) = (CreateButton("close", -250, 100), CreateButton("price", 0, 100));
        var (plus, sound, gems) = (CreateButton("plus", -250, -500), CreateButton("sound", 0, -500), CreateButton("gems", 250, -500));
        var rows = new Column("rows") { Anchor = Anchor.Top, Offset = (0, 300), Children = [CreateButton("first"), CreateButton("second"), CreateButton("third")] };
        var window = new Window("window", plainStyle) { Active = false, Size = (600, 600), Children = [close, price] };
        sound.IsSwitch = gems.TakesMoney = price.TakesMoney = true;
        // A pressed row is gone, and the next one moves up to its place under the finger. Pressing
        // thrice at one point therefore goes through first, second and third, if there are pauses.
        foreach (var row in rows.Children.OfType<Button>().Append(bombs).ToArray()) row.Clicked.Add(row.Destroy);
        foreach (var opener in (Button[])[open, offer]) opener.Clicked.Add(() => window.Active = true);
        close.Clicked.Add(window.Close);
        world.Scenes.Add(new Canvas("canvas") { Children = [plus, sound, gems, rows, open, offer, bombs, window] });
        world.Scenes.Add(new SceneObject("board") { Components = [new PointerListener(events)] });

        // A plain button that stays where it is hears each press, however quick. The switch and
        // the rows need a pause between presses, and so do open and close, which take turns at one
        // place.
        Assert.Equal("plus plus plus", PressThrice(110, 140));
        Assert.Equal(isPause ? "sound sound sound" : "sound", PressThrice(360, 140));
        Assert.Equal(isPause ? "first second third" : "first", PressThrice(360, 350));
        Assert.Equal(isPause ? "open close open" : "open", PressThrice(110, 740));
        // What takes money is heard once in all rows of the table, as even the longest pause here,
        // 0.35 s, is too short for it. The price that comes up under offer is held back in the
        // same way.
        Assert.Equal("gems", PressThrice(610, 140));
        Assert.Equal("offer", PressThrice(360, 740));
        // Where they were sold lies the board, and one would be thrown.
        Assert.Equal("bombs", PressThrice(610, 740));

        // Closes the window and waits a second first, so that the presses of the last call don't
        // count as quick ones before these.
        string PressThrice(float x, float y)
        {
            window.Active = false;
            world.Run(1);
            for (var presses = 0; presses < 3; presses++)
            {
                Tap(x, y, held: held);
                world.Run(pause);
            }
            return TakeEvents();
        }
    }

    /// <summary>
    /// The first second of taps sets the pace, then the window comes up under it. The taps after
    /// that begin at most 0.8 s later in each row of the table, so none may be heard. In the next
    /// two seconds exactly one is, although the tapping goes on.
    /// </summary>
    [Theory]
    [InlineData(0.2f, false), InlineData(0.4f, false), InlineData(0.4f, true), InlineData(0.3f, true, 80), InlineData(0.4f, true, 80)]
    public void A_price_or_offer_that_comes_up_under_quick_taps_or_swipes_is_heard_after_a_second_and_once(float pace, bool isOffer, float moved = 0)
    {
        using var _ = world.Enter();
        var answer = CreateButton("answer");
        answer.TakesMoney = !isOffer;
        var offer = new Window("offer", plainStyle) { Active = false, IsOffer = isOffer, Size = (300, 300), Children = [answer] };
        world.Scenes.Add(new Canvas("canvas") { Children = [offer] });
        TapFor(1, moved);
        offer.Active = true;
        TapFor(0.5f, moved);
        // Here the finger no longer moves, even in the rows with swipes, as the local function has
        // its own moved that is 0 by default.
        TapFor(0.3f);
        Assert.Equal("", TakeEvents());
        TapFor(2);
        Assert.Equal("answer", TakeEvents());

        // Each round takes about pace seconds, 0.1 of them for the tap itself, so pace must not be
        // below 0.1. The number of rounds is rounded up: half a second at a pace of 0.4 makes two
        // taps.
        void TapFor(float seconds, float moved = 0)
        {
            for (; seconds > 0; seconds -= pace)
            {
                Tap(360, 640, moved);
                world.Run(pace - 0.1f);
            }
        }
    }

    [Fact]
    public void A_price_that_is_pressed_before_it_was_seen_swells_and_hears_the_next_press()
    {
        using var _ = world.Enter();
        var price = CreateButton("price");
        price.TakesMoney = true;
        world.Scenes.Add(new Canvas("canvas") { Children = [price] });
        // The first tap comes at once after the button was added and is swallowed. The second
        // comes a second later and has to be heard.
        foreach (var (expected, swells) in ((string, bool)[])[("", true), ("price", false)])
        {
            Tap(360, 640);
            // The distance between the two corners on the screen is the width as shown. It exceeds
            // Width only while the button is swollen, so it is measured before the second of
            // waiting.
            Assert.Equal((expected, swells), (TakeEvents(), price.ToScreen(price.Size).X - price.ToScreen(default).X > price.Width));
            world.Run(1);
        }
    }

    [Fact]
    public void Who_has_pressed_something_too_soon_or_by_mistake_is_heard_at_the_next_press()
    {
        using var _ = world.Enter();
        var (price, choice) = (CreateButton("price"), CreateButton("choice", 200));
        price.TakesMoney = choice.IsSwitch = true;
        var window = new Window("window", plainStyle) { Active = false, Size = (600, 600), Children = [price, choice] };
        world.Scenes.Add(new Canvas("canvas") { Children = [window] });
        // Both buttons are pressed 0.1 s after the window came up. The price ignores that and
        // hears the press half a second later. The switch hears both, since the tap before lay
        // elsewhere and the pause between the two is long enough.
        foreach (var (x, expected) in ((float, string)[])[(360, "price"), (560, "choice choice")])
        {
            Tap(360, 100);
            window.Active = true;
            world.Run(0.1f);
            Tap(x, 640);
            world.Run(0.5f);
            Tap(x, 640);
            Assert.Equal(expected, TakeEvents());
            window.Active = false;
            world.Run(1);
        }
    }

    /// <summary>
    /// The three cases put different things under the window: a button that takes money, a listener
    /// that reads the pointer by itself, and a touch area in the world. The same rule has to hold
    /// for all of them.
    /// </summary>
    [Theory]
    [InlineData("tool"), InlineData("board"), InlineData("mark")]
    public void Where_a_press_has_closed_a_window_the_next_one_is_not_meant_for_what_it_has_covered(string covered)
    {
        using var _ = world.Enter();
        var (tool, close) = (CreateButton("tool"), CreateButton("close"));
        tool.TakesMoney = true;
        var window = new Window("window", plainStyle) { Size = (300, 300), Children = [close] };
        close.Clicked.Add(window.Close);
        world.Scenes.Add(new Canvas("canvas") { Children = covered == "tool" ? [tool, window] : [window] });
        world.Scenes.Add(new SceneObject("camera") { Components = [new Camera { Size = 6.4f }] });
        world.Scenes.Add(new SceneObject("world")
        {
            Components = covered == "mark" ? [new TouchArea(), new TouchEvents { Clicked = _ => events.Add("mark") }] : [new PointerListener(events)],
        });
        world.Run(1);
        // The second press comes 0.6 s after the first and is still swallowed. Only the third,
        // after another such wait, goes to what was covered.
        foreach (var expected in (string[])["close", "", covered])
        {
            Tap(360, 640);
            Assert.Equal(expected, TakeEvents());
            world.Run(0.6f);
        }

        // Who has pressed elsewhere before it was gone need only press again.
        window.Active = true;
        world.Run(1);
        // The button reaches from 310 to 410, so 405 is still on it but 45 away from the first
        // press. This press follows without a wait, while the window is closing, and is told to
        // nobody. The one 0.4 s after it already counts.
        foreach (var (x, expected) in ((float, string)[])[(360, "close"), (405, ""), (405, covered)])
        {
            Tap(x, 640);
            Assert.Equal(expected, TakeEvents());
            if (x > 360) world.Run(0.4f);
        }
    }

    [Fact]
    public void Who_presses_elsewhere_or_swipes_or_has_hit_nothing_need_not_pause()
    {
        using var _ = world.Enter();
        var (answer, curtain) = (CreateButton("answer"), new Cover("curtain", Color.Black) { Active = false });
        var notice = new Window("notice", plainStyle) { Size = (700, 500), Children = [answer] };
        // Switched off directly instead of by Close, so the notice is gone at once and the next
        // tap meets what lies behind it.
        answer.Clicked.Add(() => notice.Active = false);
        world.Scenes.Add(new Canvas("canvas") { Children = [CreateButton("plus", -200), notice, curtain] });
        world.Scenes.Add(new SceneObject("board") { Components = [new PointerListener(events)] });

        // At 160 the second tap hits another button and counts. At 360 it is taken for a double
        // tap, even with a move of 30. A move of 80 is a swipe and therefore reaches the board.
        foreach (var (x, moved, expected) in ((float, float, string)[])
            [(160, 0, "answer plus"), (360, 0, "answer"), (360, 30, "answer"), (360, 80, "answer board")])
        {
            notice.Active = true;
            world.Run(1);
            Tap(360, 640);
            Tap(x, 640, moved);
            Assert.Equal(expected, TakeEvents());
        }

        // Beside the button, and on a curtain that was on its way out.
        foreach (var (x, isBehindCurtain) in ((float, bool)[])[(416, false), (360, true)])
        {
            notice.Active = true;
            curtain.Active = isBehindCurtain;
            world.Run(1);
            // The button ends at 410, so 416 misses it by 6, and the curtain swallows the other
            // tap. Neither has set anything off, so the next tap at 404 must be heard without a
            // pause.
            Tap(x, 640);
            curtain.Active = false;
            Assert.Equal("", TakeEvents());
            Tap(404, 640);
            Assert.Equal("answer", TakeEvents());
        }
    }

    [Fact]
    public void Who_was_refused_need_not_pause()
    {
        using var _ = world.Enter();
        var (bomb, isBusy) = (CreateButton("bomb"), true);
        bomb.TakesMoney = true;
        bomb.Clicked.Add(() =>
        {
            // Tells the screen that this press had no effect. The next one, 0.2 s later, is then
            // heard although the button takes money. That one isn't refused, so the third is too
            // quick: three presses, two of them told.
            if (isBusy) Screen.Current.ResetDoubleClick();
            isBusy = false;
        });
        world.Scenes.Add(new Canvas("canvas") { Children = [bomb] });
        world.Run(1);
        for (var presses = 0; presses < 3; presses++)
        {
            Tap(360, 640);
            world.Run(0.2f);
        }
        Assert.Equal("bomb bomb", TakeEvents());
    }

    /// <summary>Reads the pointer by itself.</summary>
    private sealed class PointerListener(List<string> told) : Component, IUpdate
    {
        public void Update()
        {
            // Asks on release, and only for presses that neither lie on the interface nor are the
            // second half of a double tap.
            if (World.Current.Input.PointerReleased() && !Screen.Current.IsPointerOverInterface && Screen.Current.IsPressIntended) told.Add("board");
        }
    }

    /// <summary>
    /// One step into closing, the window is partly faded. Switching the page off and on must end
    /// that at closed, with full Alpha and touches allowed, or the window would be broken when it
    /// is opened next.
    /// </summary>
    [Fact]
    public void A_window_that_was_closing_when_its_page_vanished_stays_closed()
    {
        using var _ = world.Enter();
        var window = new Window("window", plainStyle) { Size = (300, 300) };
        var page = world.Scenes.Add(new Canvas("page") { Children = [window] });
        world.Run(1);
        window.Close();
        world.Step();
        page.Active = false;
        page.Active = true;
        Assert.Equal((false, 1, true), (window.Active, window.Alpha, window.Interactable));
    }

    [Fact]
    public void Back_goes_to_the_window_in_front_and_is_used_up()
    {
        using var _ = world.Enter();
        var top = new Window("top", plainStyle) { Size = (200, 200), Back = () => events.Add("top") };
        // Hears Escape only if nobody before it has used it up. It is there all the time, so each
        // empty result below also says that the key didn't get through to the game.
        var game = new SceneObject("game") { Components = [new BackListener(events)] };
        world.Scenes.Add(game);
        world.Scenes.Add(new Canvas("canvas") { Back = () => events.Add("page"), Children = [top] });
        // A window may open by itself, just when the key was meant for the page behind it.
        world.Run(0.2f);
        Escape();
        Assert.Equal("", TakeEvents());
        world.Run(0.2f);
        // Each round takes away what has just answered, so the key reaches the next one behind:
        // the window, then the page, then the game.
        foreach (var expected in new[] { "top", "page", "game" })
        {
            Escape();
            Assert.Equal(expected, TakeEvents());
            if (expected == "top") top.Close();
            else world.Scenes.Find("canvas")!.Active = false;
            // The second of two quick ones was meant for the same, and so is a key that stays down.
            world.Run(0.2f);
            Escape(held: 60);
            Assert.Equal("", TakeEvents());
        }
        Assert.False(top.Active);

        // To leave a text is a step, too.
        world.Scenes.Find("canvas")!.Active = true;
        var field = new TextField("field", plainStyle) { Size = (100, 50) };
        top.Add(field);
        top.Active = true;
        world.Run(0.4f);
        field.Focus();
        // The first press only leaves the field, the second comes too quickly after it, and the
        // third reaches the window.
        foreach (var expected in new[] { "", "", "top" })
        {
            Escape();
            Assert.Equal((expected, false), (TakeEvents(), field.IsFocused));
            world.Run(0.2f);
        }

        // Held counts steps. Each of them is followed by a repeat of the key, as a keyboard sends
        // it, and a repeat must not count as a new press.
        void Escape(int held = 1)
        {
            world.Input.PostKey("Escape", true);
            for (; held > 0; held--)
            {
                world.Step();
                world.Input.PostKeyRepeat("Escape");
            }
            world.Input.PostKey("Escape", false);
            world.Step();
        }
    }

    private sealed class BackListener(List<string> told) : Component, IUpdate
    {
        public void Update()
        {
            if (World.Current.Input.KeyPressed("Escape")) told.Add("game");
        }
    }

    /// <summary>
    /// The field covers y from 580 to 700, so 690 is on its second line and 590 on its first. The
    /// text runs from the right, so a touch at 500, near the right edge, puts the cursor before the
    /// first letter of that line.
    /// </summary>
    [Fact]
    public void In_a_field_of_two_lines_the_cursor_goes_to_the_line_that_is_touched()
    {
        using var _ = world.Enter();
        var field = new TextField("field", plainStyle) { Size = (300, 120), Wraps = true, Text = "سلام ببببببببببببببببببببب" };
        world.Scenes.Add(new Canvas("canvas") { Children = [field] });
        foreach (var (y, typed) in ((int, string)[])[(690, "ج"), (590, "د")])
        {
            Tap(500, y);
            world.Input.PostText(typed);
            world.Step();
        }
        Assert.StartsWith("دسلام جب", field.Text);
    }

    [Fact]
    public void What_is_typed_and_tapped_within_one_slow_frame_keeps_its_order()
    {
        using var _ = world.Enter();
        var field = new TextField("field", plainStyle) { Size = (400, 80) };
        world.Scenes.Add(new Canvas("canvas") { Children = [field] });
        Tap(360, 640);
        // Read in order, a and b lose b, then c and d are both taken back, which leaves a. The e
        // that follows makes it ae. Taking all text first and the keys later would delete other
        // letters.
        foreach (var (key, text) in ((string, string)[])[("A", "a"), ("B", "b"), ("Backspace", ""), ("C", "c"), ("D", "d"), ("Backspace", ""), ("Backspace", "")])
        {
            world.Input.PostKey(key, true);
            if (text != "") world.Input.PostText(text);
            world.Input.PostKey(key, false);
        }
        world.Input.PostKey("E", true);
        world.Input.PostText("e");
        // Tap posts a press beside the field before it makes a step, so typing and press lie in
        // one frame. The field must take all letters before it loses the focus.
        Tap(10, 10);
        world.Run(0.5f);
        Assert.Equal(("ae", false), (field.Text, field.IsFocused));
    }

    [Fact]
    public void A_text_field_takes_what_is_typed_while_it_has_the_focus()
    {
        using var _ = world.Enter();
        var field = new TextField("field", plainStyle) { Size = (400, 80), MaxLength = 8 };
        world.Scenes.Add(new Canvas("canvas") { Children = [field] });
        // Text goes first and the keys after it. PressKeys also makes the steps, even when no keys
        // are given.
        void Type(string text, params string[] keys)
        {
            world.Input.PostText(text);
            PressKeys(keys);
        }

        Type("نه");
        Assert.Equal("", field.Text);
        Tap(360, 640);
        Type("سلامی");
        Type("", "Backspace");
        // In a Persian text the cursor moves back to the right.
        Type("", "Right");
        // Ctrl pressed alone after the letter must change nothing.
        Type("x", "Left Ctrl");
        Assert.Equal("سلاxم", field.Text);
        Type("", "Left Ctrl", "A");
        Type("", "Left Ctrl", "C");
        Type("", "End");
        // A quick hand, or a slow frame: all of it lies there at once.
        PressKeys("Left Ctrl", "V");
        // The pasted five letters would make ten. MaxLength is 8, so only the first three of them
        // fit.
        Assert.Equal("سلاxمسلا", field.Text);
        // A listener that fails must neither break the frame nor keep the focus.
        field.Submitted.Add(_ => throw new InvalidOperationException());
        // Added after the one that throws: it still has to hear the text, so the failure of one
        // listener must not stop the next.
        field.Submitted.Add(events.Add);
        Type("", "Return");
        Assert.Equal((field.Text, false), (TakeEvents(), field.IsFocused));
        Tap(360, 640);
        // One that asks for more gives it back.
        field.Submitted.Add(_ => field.Focus());
        Type("", "Return");
        Assert.True(field.IsFocused);
        // A tap beside the field takes the focus away, and what is typed then must leave the text
        // as it is.
        Tap(10, 10);
        Type("نه");
        Assert.Equal("سلاxمسلا", field.Text);
    }
}
