/*
 * Drives buttons, lists, windows, text fields and the Escape key with posted input and checks
 * which of them react. A test enters the world, builds a canvas, posts input, runs frames and
 * compares the recorded names with the expected ones. Buttons and recorder components write into
 * one shared list, which is emptied on each read, so an assertion covers what happened since the
 * previous read. Time passes through the frames that a test runs, and many results depend on the
 * pause between two presses. Positions are pixels in a 720 x 1280 window, with (360, 640) in the
 * middle.
 */
using System.Numerics;

namespace Tarnvik.Engine.Tests;

/// <summary>
/// xUnit creates a new instance for each test and for each row of test data, so the world, the
/// style and the event list start fresh, and Dispose ends the world after that one run.
/// </summary>
public sealed class InterfaceInputTests : IDisposable
{
    private readonly World world = new();
    private readonly List<string> events = [];
    private readonly PanelStyle plainStyle;

    public InterfaceInputTests()
    {
        using var _ = world.Enter();
        // Set before the style is created, so that an asset missing for the style already meets
        // this empty handler.
        world.Assets.OnMissingAsset = _ => { };
        plainStyle = new PanelStyle("plain");
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The handler that records the name is the first entry in OnClicked, and tests add their own
    /// handlers behind it. The offset counts from the middle of the parent, so x = 200 puts the
    /// button's center at pixel 560.
    /// </summary>
    private Button CreateButton(string name, float x = 0, float y = 0) =>
        new(name, plainStyle) { Size = (100, 100), Offset = (x, y), OnClicked = { () => events.Add(name) } };

    /// <summary>
    /// Presses, holds and releases the pointer while moving it up in equal steps. With the default
    /// 0.08 s, (int)(0.08 * 60) gives 4 frames of holding. Together with one frame each for the
    /// press and the release, a tap takes 6 frames, or 0.1 s. A drag of 200 then passes through 50,
    /// 100, 150 and 200.
    /// </summary>
    private void Tap(float x, float y, float dragDistance = 0, float heldSeconds = 0.08f)
    {
        var input = world.Input;
        input.PostPointerPosition(new Vector2(x, y));
        input.PostButton(PointerButton.Primary, true);
        world.RunFrame();
        var frames = (int)(heldSeconds * 60);
        // If the hold is shorter than one frame, the count is 0. The loop is then skipped, which
        // avoids the division by zero but also means that the pointer doesn't move.
        for (var i = 1; i <= frames; i++)
        {
            input.PostPointerPosition(new Vector2(x, y - dragDistance * i / frames));
            world.RunFrame();
        }
        input.PostButton(PointerButton.Primary, false);
        world.RunFrame();
    }

    /// <summary>Presses all the given keys, then releases them. Runs several frames, because the game handles only one key press per frame.</summary>
    private void PressKeys(params string[] keys)
    {
        // Releasing in reverse order keeps a modifier such as Ctrl down until the key after it has
        // been released. Without any keys, one frame still runs, which is enough to handle text
        // that was posted before the call.
        foreach (var key in keys) world.Input.PostKey(key, true);
        foreach (var key in keys.Reverse()) world.Input.PostKey(key, false);
        for (var i = 0; i <= keys.Length; i++) world.RunFrame();
    }

    /// <summary>
    /// Joins the names in the order of the events and clears the list, so a second call without new
    /// events returns an empty string.
    /// </summary>
    private string TakeRecordedEvents()
    {
        var all = string.Join(" ", events);
        events.Clear();
        return all;
    }

    [Fact]
    public void Touch_reaches_the_topmost_element_of_the_front_canvas()
    {
        using var _ = world.Enter();
        // While HasOwnDrawOrder is false, the order of 30 has no effect: the canvas belongs to
        // "back" (10) and lies behind the cover in "front" (20).
        var raised = new Canvas("raised", order: 30) { Size = (720, 1280), HasOwnDrawOrder = false, Children = [CreateButton("low")] };
        var cover = new FullScreenCover("cover", Color.Transparent) { Active = false };
        world.Scenes.Add(new Canvas("front", order: 20) { Children = [cover] });
        world.Scenes.Add(new Canvas(
            "back", order: 10)
        { Children = [raised, CreateButton("side", 200), CreateButton("under", 200), CreateButton("over", 200)] });
        var marker = world.Scenes.Add(
            new SceneObject("marker") { Components = [new TouchArea { Size = new(2, 2) }, new TouchEvents { OnClicked = _ => events.Add("marker") }] });
        // The camera shows 12.8 units on 1280 pixels, or 100 pixels per unit. The marker at (0, 3)
        // therefore appears at (360, 340), and its area of 2 x 2 units covers 200 x 200 pixels.
        world.Scenes.Add(new SceneObject("camera") { Components = [new Camera { HalfHeight = 6.4f }] });
        marker.Position = new(0, 3);

        // Three buttons share this place. The last child lies on top, so it alone gets the touch.
        Tap(560, 640);
        Assert.Equal("over", TakeRecordedEvents());
        Tap(360, 340);
        Assert.Equal("marker", TakeRecordedEvents());
        Assert.False(Screen.Current.IsPointerOverInterface);

        // Even a transparent cover takes the touches, both from the buttons behind it and from the
        // marker in the scene.
        cover.Active = true;
        Tap(560, 640);
        Tap(360, 640);
        Tap(360, 340);
        Assert.Equal("", TakeRecordedEvents());
        Assert.True(Screen.Current.IsPointerOverInterface);

        // Draw this canvas in front of the cover, so that taps reach its button.
        raised.HasOwnDrawOrder = true;
        Tap(360, 640);
        Assert.Equal("low", TakeRecordedEvents());
        raised.IsInteractable = false;
        Tap(360, 640);
        Assert.Equal("", TakeRecordedEvents());
        // A button can't be touched while its scale is 0, for example before its opening animation.
        raised.IsInteractable = true;
        raised.Children[0].Scale = Vector2.Zero;
        Tap(360, 340);
        Assert.Equal("", TakeRecordedEvents());
        // Untouchable elements let touches through to what is behind them. The first tap finds
        // nothing in the middle, and the second reaches "over" through the cover.
        cover.IsTouchable = raised.IsTouchable = false;
        Tap(360, 640);
        Tap(560, 640);
        Assert.Equal("over", TakeRecordedEvents());
    }

    [Fact]
    public void Scroll_view_handles_drags_on_its_buttons_and_clips_touches()
    {
        using var _ = world.Enter();
        var rows = new Column("rows") { ChildSpacing = 10 };
        for (var i = 0; i < 30; i++) rows.Add(CreateButton($"row{i}"));
        // The visible part covers x from 210 to 510 and y from 440 to 840. The button "behind"
        // covers y from 840 to 940, directly below it.
        var list = new ScrollView("list") { Size = (300, 400), Content = rows };
        world.Scenes.Add(new Canvas("canvas") { Children = [CreateButton("behind", 0, 250), list] });
        // Thirty rows of 100 with 29 gaps of 10 are 3290 high. Less the visible 400, that leaves
        // 2890 to scroll.
        Assert.Equal(30 * 110 - 10 - 400, list.MaxScrollOffset, 1);

        // A movement of 8 is too small for a drag, so the row is clicked and the list stays where
        // it is.
        Tap(360, 500, dragDistance: 8);
        Assert.Equal("row0", TakeRecordedEvents());
        Assert.Equal(0, list.ScrollOffset);

        Tap(360, 800, dragDistance: 200);
        Assert.Equal("", TakeRecordedEvents());
        // The game can ignore a quick press as accidental if the button under the pointer has changed. Here, the player has scrolled on purpose, so a press
        // must count.
        Assert.True(Screen.Current.AcceptsPressAt((360, 800)));
        // The list keeps rolling after the release. That is why the offset is read at once and
        // compared again after 3 seconds, when it must have grown by at least 20.
        var offsetAtRelease = list.ScrollOffset;
        Assert.InRange(offsetAtRelease, 150, 260);
        world.RunForSeconds(3);
        Assert.InRange(list.ScrollOffset, offsetAtRelease + 20, list.MaxScrollOffset);

        // Rows that extend below the visible part of the list can't be touched, but the button behind the list can.
        Tap(360, 900);
        Assert.Equal("behind", TakeRecordedEvents());

        // A press on a row stops the list while it is still moving, and doesn't click the row.
        Tap(360, 800, dragDistance: 200);
        offsetAtRelease = list.ScrollOffset;
        // Nothing may move between reading the offset and the end of this tap, so the press itself
        // has to stop the list in its first frame.
        Tap(360, 700);
        Assert.Equal((offsetAtRelease, ""), (list.ScrollOffset, TakeRecordedEvents()));
        // The second press isn't part of a double click, because the first has clicked nothing.
        foreach (var row in rows.Children.OfType<Button>()) row.HasCost = true;
        Tap(360, 700);
        Assert.StartsWith("row", TakeRecordedEvents());

        // A list that is hidden while it is moving stands still when it is shown again.
        Tap(360, 800, dragDistance: 200);
        offsetAtRelease = list.ScrollOffset;
        list.Active = false;
        list.Active = true;
        world.RunForSeconds(1);
        Assert.Equal(offsetAtRelease, list.ScrollOffset);

        // Zero means that nothing is left to scroll: the last row now ends at the lower edge and
        // covers y from 740 to 840, where the tap lands.
        list.RemainingScrollFraction = 0;
        Tap(360, 800);
        Assert.Equal("row29", TakeRecordedEvents());
        // Dragging beyond the end pulls the list past its maximum for a moment. It must then
        // return to the maximum by itself.
        Tap(360, 700, dragDistance: 150);
        Assert.True(list.ScrollOffset > list.MaxScrollOffset);
        world.RunForSeconds(2);
        Assert.Equal(list.MaxScrollOffset, list.ScrollOffset, 1);
    }

    [Fact]
    public void Dragging_a_list_continues_if_the_touched_row_is_replaced()
    {
        using var _ = world.Enter();
        // The fixed height keeps the list scrollable after its only row is gone.
        var rows = new Column("rows") { Size = (300, 4000), ChildAlignment = (0.5f, 0), Children = [CreateButton("old row")] };
        var list = new ScrollView("list") { Size = (300, 400), Content = rows };
        world.Scenes.Add(new Canvas("canvas") { Children = [list] });
        world.Input.PostPointerPosition(new Vector2(360, 500));
        world.Input.PostButton(PointerButton.Primary, true);
        world.RunFrame();
        foreach (var y in (int[])[450, 400])
        {
            world.Input.PostPointerPosition(new Vector2(360, y));
            world.RunFrame();
            // The row is destroyed in the first round, when the drag has already begun on it. In
            // the second round Find returns null, hence the question mark.
            rows.Find("old row")?.Destroy();
        }
        // The pointer went from 500 to 400 and is still held down. The list has followed it by the
        // full 100, including the half that came after the row had disappeared.
        Assert.Equal(100, list.ScrollOffset, 1);
    }

    /// <summary>
    /// The button covers y from 490 to 790 and the card from 340 to 940. So 491 and 789 lie just
    /// inside the button, and 900 lies on the card below it. A movement of 30 still counts as a
    /// press and 80 doesn't, but from 491 a movement of 30 ends at 461, outside the button.
    /// </summary>
    [Theory]
    [InlineData(640, 0, "large")]
    [InlineData(640, 30, "large")]
    [InlineData(640, 80, "")]
    // A press near the edge must work, too, although a pressed button shrinks. In the last case, the finger leaves the button.
    [InlineData(491, 0, "large")]
    [InlineData(789, 0, "large")]
    [InlineData(491, 30, "")]
    [InlineData(900, 30, "card")]
    [InlineData(900, 80, "")]
    public void Press_with_a_small_movement_clicks_a_button_but_a_swipe_does_not(float y, float dragDistance, string expectedEvents)
    {
        using var _ = world.Enter();
        var large = CreateButton("large");
        large.Size = (400, 300);
        // An element that reacts to clicks but not to drags behaves like a button, and doesn't disturb the buttons on it.
        var card = new Element("card")
        {
            Size = (500, 600), BlocksTouches = true, Children = [large], Components = [new TouchEvents { OnClicked = _ => events.Add("card") }],
        };
        world.Scenes.Add(new Canvas("canvas") { Children = [card] });
        Tap(360, y, dragDistance);
        Assert.Equal(expectedEvents, TakeRecordedEvents());
    }

    [Fact]
    public void Several_taps_and_a_drag_in_one_frame_are_handled_in_order()
    {
        using var _ = world.Enter();
        var pulled = CreateButton("pulled", 0, 200);
        // Recording the distance instead of a name shows that the drag has kept its own starting
        // point: 480 - 360 = 120.
        pulled.Add(new TouchEvents { OnDragEnded = touch => events.Add($"{touch.TotalMovement.X}") });
        world.Scenes.Add(new Canvas("canvas") { Children = [CreateButton("tapped"), pulled] });
        var input = world.Input;
        void At(float x, float y, bool? down = null)
        {
            // The position is posted before the button, so that the press or release happens at
            // the new place and not at the previous one.
            input.PostPointerPosition(new Vector2(x, y));
            if (down is { } isDown) input.PostButton(PointerButton.Primary, isDown);
        }

        // Two taps and a drag arrive in a single frame. This happens if the game is slow, or if a touchpad sends several events at once.
        At(360, 640, true);
        At(360, 640, false);
        At(360, 640, true);
        At(360, 640, false);
        At(360, 840, true);
        At(400, 840);
        At(480, 840, false);
        // This movement comes after the release, so it must not be added to the drag.
        At(100, 100);
        world.RunForSeconds(0.2f);
        Assert.Equal("tapped tapped 120", TakeRecordedEvents());
    }

    [Fact]
    public void Losing_the_window_focus_releases_a_held_button_without_a_click()
    {
        using var _ = world.Enter();
        var button = CreateButton("button");
        button.Add(new TouchEvents { OnDragEnded = _ => events.Add("pulled") });
        world.Scenes.Add(new Canvas("canvas") { Children = [button] });
        // With 0 the button is merely held, and with 100 a drag is under way. Neither a click nor
        // the end of a drag may be reported when the focus is lost.
        foreach (var dragDistance in (int[])[0, 100])
        {
            world.Input.PostPointerPosition(new Vector2(360, 640));
            world.Input.PostButton(PointerButton.Primary, true);
            world.RunFrame();
            world.Input.PostPointerPosition(new Vector2(360 + dragDistance, 640));
            world.RunFrame();
            world.Input.PostReleaseOfAllKeys();
            world.RunFrame();
            Assert.Equal("", TakeRecordedEvents());
        }
        // A normal tap must work afterwards, which shows that no press is left over from the
        // rounds above.
        Tap(360, 640);
        Assert.Equal("button", TakeRecordedEvents());
    }

    /// <summary>
    /// The pause counts from the release to the next press. Holding for 0.35 s and pausing for 0.2
    /// s is therefore too quick, although 0.55 s lie between the two presses.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0.05f, false)]
    [InlineData(0.1f, 0.2f, false)]
    [InlineData(0.35f, 0.2f, false)]
    [InlineData(0.05f, 0.3f, true)]
    [InlineData(0.1f, 0.35f, true)]
    public void Quick_presses_do_not_hit_new_buttons_and_buy_buttons_need_a_longer_pause(float heldSeconds, float pauseSeconds, bool isPauseLongEnough)
    {
        using var _ = world.Enter();
        // The buttons in the window lie exactly on those behind it: "close" covers "open" at (110,
        // 740), and "price" covers "offer" at (360, 740). A repeated press at one place thus meets
        // a different button once the window is open.
        var (open, offer, bombs) = (CreateButton("open", -250, 100), CreateButton("offer", 0, 100), CreateButton("bombs", 250, 100));
        var (close, price) = (CreateButton("close", -250, 100), CreateButton("price", 0, 100));
        var (plus, sound, gems) = (CreateButton("plus", -250, -500), CreateButton("sound", 0, -500), CreateButton("gems", 250, -500));
        var rows = new Column("rows")
        {
            Anchor = Anchor.Top, Offset = (0, 300), Children = [CreateButton("first"), CreateButton("second"), CreateButton("third")]
        };
        var window = new Window("window", plainStyle) { Active = false, Size = (600, 600), Children = [close, price] };
        sound.IsToggleButton = gems.HasCost = price.HasCost = true;
        // When a row destroys itself, the column closes the gap, so the next row moves under the
        // pointer at (360, 350). Behind "bombs" there is just the board.
        foreach (var row in rows.Children.OfType<Button>().Append(bombs).ToArray()) row.OnClicked.Add(row.Destroy);
        foreach (var opener in (Button[])[open, offer]) opener.OnClicked.Add(() => window.Active = true);
        close.OnClicked.Add(window.Close);
        world.Scenes.Add(new Canvas("canvas") { Children = [plus, sound, gems, rows, open, offer, bombs, window] });
        world.Scenes.Add(new SceneObject("board") { Components = [new PointerReleaseRecorder(events)] });

        // A plain button that stays in place accepts quick repetition. A toggle button doesn't,
        // because a double click would undo the change.
        Assert.Equal("plus plus plus", PressThrice(110, 140));
        Assert.Equal(isPauseLongEnough ? "sound sound sound" : "sound", PressThrice(360, 140));
        Assert.Equal(isPauseLongEnough ? "first second third" : "first", PressThrice(360, 350));
        Assert.Equal(isPauseLongEnough ? "open close open" : "open", PressThrice(110, 740));
        // Buttons with a cost accept one of the three presses in every case, since even a pause of
        // 0.35 s is too short for them. The same rule protects "price" when "offer" opens the
        // window.
        Assert.Equal("gems", PressThrice(610, 140));
        Assert.Equal("offer", PressThrice(360, 740));
        // The button disappears after the purchase. The next quick press must not use the new bomb on the game board behind the button.
        Assert.Equal("bombs", PressThrice(610, 740));

        string PressThrice(float x, float y)
        {
            // Hides the window that an earlier series may have left open, and waits long enough
            // that the last press of that series no longer counts as recent.
            window.Active = false;
            world.RunForSeconds(1);
            for (var presses = 0; presses < 3; presses++)
            {
                Tap(x, y, heldSeconds: heldSeconds);
                world.RunForSeconds(pauseSeconds);
            }
            return TakeRecordedEvents();
        }
    }

    /// <summary>
    /// The rows with 80 swipe instead of tapping before the offer appears and shortly after it.
    /// Swiping must also count as being busy.
    /// </summary>
    [Theory]
    [InlineData(0.2f, false), InlineData(0.4f, false), InlineData(0.4f, true), InlineData(0.3f, true, 80), InlineData(0.4f, true, 80)]
    public void Buy_button_that_appears_under_quick_taps_ignores_them_for_a_second(float secondsBetweenTaps, bool isOffer, float dragDistance = 0)
    {
        using var _ = world.Enter();
        var answerButton = CreateButton("answer");
        // Either the cost of the button or the unrequested window gives the protection, so each
        // case switches on just one of them.
        answerButton.HasCost = !isOffer;
        var offer = new Window("offer", plainStyle) { Active = false, IsUnrequestedOffer = isOffer, Size = (300, 300), Children = [answerButton] };
        world.Scenes.Add(new Canvas("canvas") { Children = [offer] });
        TapFor(1, dragDistance);
        offer.Active = true;
        TapFor(0.5f, dragDistance);
        TapFor(0.3f);
        Assert.Equal("", TakeRecordedEvents());
        // With 0.4 s between taps, the taps at 0, 0.4 and 0.8 s after the offer appears are
        // ignored, and the one at 1.2 s counts. The taps after that follow too quickly to count
        // again, so the answer is recorded once.
        TapFor(2);
        Assert.Equal("answer", TakeRecordedEvents());

        void TapFor(float seconds, float dragDistance = 0)
        {
            // Uses up its own parameter as a countdown, so at least one tap happens for any
            // positive time: 0.3 s with 0.4 s between taps gives one.
            for (; seconds > 0; seconds -= secondsBetweenTaps)
            {
                Tap(360, 640, dragDistance);
                // The tap itself has already taken 0.1 s, which is subtracted to keep the stated
                // interval.
                world.RunForSeconds(secondsBetweenTaps - 0.1f);
            }
        }
    }

    [Fact]
    public void Buy_button_pulses_if_pressed_too_early_and_accepts_the_next_press()
    {
        using var _ = world.Enter();
        var price = CreateButton("price");
        price.HasCost = true;
        world.Scenes.Add(new Canvas("canvas") { Children = [price] });
        // The first press comes as soon as the button appears and is refused. The second comes a
        // second later and is accepted.
        foreach (var (expected, swells) in ((string, bool)[])[("", true), ("price", false)])
        {
            Tap(360, 640);
            // Width doesn't include the scale, so the width on the screen is measured between two
            // corners. A refused press makes the button larger than its normal size, an accepted
            // one doesn't.
            Assert.Equal((expected, swells), (TakeRecordedEvents(), price.ToScreen(price.Size).X - price.ToScreen(default).X > price.Width));
            world.RunForSeconds(1);
        }
    }

    [Fact]
    public void Button_does_not_stay_pressed_if_its_click_handler_cancels_its_tweens()
    {
        using var _ = world.Enter();
        var ball = CreateButton("ball");
        // A pressed button shrinks and grows back by animation. Cancelling the tweens in the click
        // handler could leave it small, so the test compares the size on the screen with the
        // normal one a second later.
        ball.OnClicked.Add(ball.CancelTweens);
        world.Scenes.Add(new Canvas("canvas") { Children = [ball] });
        Tap(360, 640);
        world.RunForSeconds(1);
        Assert.Equal(ball.Width, ball.ScreenBounds.Width, 2);
    }

    [Fact]
    public void Press_that_was_ignored_as_too_early_works_when_it_is_repeated()
    {
        using var _ = world.Enter();
        var (price, choice) = (CreateButton("price"), CreateButton("choice", 200));
        price.HasCost = choice.IsToggleButton = true;
        var window = new Window("window", plainStyle) { Active = false, Size = (600, 600), Children = [price, choice] };
        world.Scenes.Add(new Canvas("canvas") { Children = [window] });
        // Both buttons are pressed 0.1 s after the window appears. The buy button ignores that
        // press and takes the repeated one. The toggle button takes both, because half a second is
        // pause enough for it.
        foreach (var (x, expected) in ((float, string)[])[(360, "price"), (560, "choice choice")])
        {
            // This tap lands on empty canvas, far above the place of the window, so a press has
            // just happened when the window appears.
            Tap(360, 100);
            window.Active = true;
            world.RunForSeconds(0.1f);
            Tap(x, 640);
            world.RunForSeconds(0.5f);
            Tap(x, 640);
            Assert.Equal(expected, TakeRecordedEvents());
            window.Active = false;
            world.RunForSeconds(1);
        }
    }

    [Theory]
    [InlineData("tool"), InlineData("board"), InlineData("mark")]
    public void Quick_second_press_on_a_close_button_does_not_hit_what_is_behind_the_window(string coveredObject)
    {
        using var _ = world.Enter();
        var (tool, close) = (CreateButton("tool"), CreateButton("close"));
        tool.HasCost = true;
        var window = new Window("window", plainStyle) { Size = (300, 300), Children = [close] };
        close.OnClicked.Add(window.Close);
        world.Scenes.Add(new Canvas("canvas") { Children = coveredObject == "tool" ? [tool, window] : [window] });
        world.Scenes.Add(new SceneObject("camera") { Components = [new Camera { HalfHeight = 6.4f }] });
        // A mark receives touch events, while the board reads the pointer itself. In the "tool"
        // case the board is present as well and must stay silent, because the pointer is over a
        // button.
        world.Scenes.Add(new SceneObject("world")
        {
            Components = coveredObject == "mark"
                ? [new TouchArea(), new TouchEvents { OnClicked = _ => events.Add("mark") }]
                : [new PointerReleaseRecorder(events)],
        });
        world.RunForSeconds(1);
        // At the same place, a press about 0.6 s after the closing one is still ignored, and the
        // next one gets through.
        foreach (var expected in (string[])["close", "", coveredObject])
        {
            Tap(360, 640);
            Assert.Equal(expected, TakeRecordedEvents());
            world.RunForSeconds(0.6f);
        }

        // The first press closes the window, which still blocks the second press while it closes. The third press reaches the object behind the window.
        window.Active = true;
        world.RunForSeconds(1);
        // The place 405 is 45 to the right of the first press but still on the tool, which ends at
        // 410. No time passes after the closing press, so the second one arrives while the window
        // is closing.
        foreach (var (x, expected) in ((float, string)[])[(360, "close"), (405, ""), (405, coveredObject)])
        {
            Tap(x, 640);
            Assert.Equal(expected, TakeRecordedEvents());
            if (x > 360) world.RunForSeconds(0.4f);
        }
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void Quick_presses_on_a_closing_view_do_not_buy_anything_behind_the_view(bool isWindow)
    {
        using var _ = world.Enter();
        var price = CreateButton("price");
        price.HasCost = true;
        // A plain element has no closing animation of its own, so the protection has to work for
        // any view that disappears under the pointer.
        var view = isWindow ? new Window("view", plainStyle) : new Element("view");
        view.Size = (300, 300);
        view.Active = false;
        view.Add(CreateButton("covering"));
        world.Scenes.Add(new Canvas("canvas") { Children = [price, CreateButton("other", 0, 300), view] });
        Tap(360, 940);
        Assert.Equal("other", TakeRecordedEvents());
        view.Active = true;
        world.RunForSeconds(2);
        view.IsInteractable = false;
        // The taps begin about 0.2 s apart. The first still meets the view, which no longer
        // reacts. The next two come soon after the view has gone and are ignored, and the fourth,
        // at about 0.6 s, buys.
        world.Tweens.CallAfter(0.16f, () => view.Active = false);
        foreach (var expected in (string[])["", "", "", "price"])
        {
            Tap(360, 640);
            Assert.Equal(expected, TakeRecordedEvents());
            world.RunForSeconds(0.1f);
        }
    }

    [Fact]
    public void Quick_second_press_is_accepted_if_it_is_elsewhere_or_follows_a_swipe()
    {
        using var _ = world.Enter();
        var (answerButton, curtain) = (CreateButton("answer"), new FullScreenCover("curtain", Color.Black) { Active = false });
        var notice = new Window("notice", plainStyle) { Size = (700, 500), Children = [answerButton] };
        answerButton.OnClicked.Add(() => notice.Active = false);
        world.Scenes.Add(new Canvas("canvas") { Children = [CreateButton("plus", -200), notice, curtain] });
        world.Scenes.Add(new SceneObject("board") { Components = [new PointerReleaseRecorder(events)] });

        // The answer hides the notice, and what lay behind it is exposed. A press at 160 is far
        // enough away to count. At the same place, a movement of 30 is still treated as a second
        // press, while 80 is a swipe, which the board may handle.
        foreach (var (x, moved, expected) in ((float, float, string)[])
            [(160, 0, "answer plus"), (360, 0, "answer"), (360, 30, "answer"), (360, 80, "answer board")])
        {
            notice.Active = true;
            world.RunForSeconds(1);
            Tap(360, 640);
            Tap(x, 640, moved);
            Assert.Equal(expected, TakeRecordedEvents());
        }

        // The first press hits no button, only the window's background or the curtain. So the quick second press isn't an accidental double click and must
        // work.
        foreach (var (x, isBehindCurtain) in ((float, bool)[])[(416, false), (360, true)])
        {
            notice.Active = true;
            curtain.Active = isBehindCurtain;
            world.RunForSeconds(1);
            Tap(x, 640);
            curtain.Active = false;
            Assert.Equal("", TakeRecordedEvents());
            Tap(404, 640);
            Assert.Equal("answer", TakeRecordedEvents());
        }
    }

    [Fact]
    public void Button_that_has_refused_a_press_accepts_the_next_one_without_a_pause()
    {
        using var _ = world.Enter();
        var (bomb, isBusy) = (CreateButton("bomb"), true);
        bomb.HasCost = true;
        // The name is recorded even when the handler is busy, so the first "bomb" stands for the
        // refused press. Resetting the detection lets the second press count after 0.2 s. The
        // third isn't preceded by a reset and is ignored.
        bomb.OnClicked.Add(() =>
        {
            if (isBusy) Screen.Current.ResetDoubleClickDetection();
            isBusy = false;
        });
        world.Scenes.Add(new Canvas("canvas") { Children = [bomb] });
        world.RunForSeconds(1);
        for (var presses = 0; presses < 3; presses++)
        {
            Tap(360, 640);
            world.RunForSeconds(0.2f);
        }
        Assert.Equal("bomb bomb", TakeRecordedEvents());
    }

    /// <summary>
    /// Records when the pointer is released over the board. Like the game board, it reads the pointer directly instead of receiving touch events.
    /// </summary>
    private sealed class PointerReleaseRecorder(List<string> recordedEvents) : Component, IUpdate
    {
        public void Update()
        {
            // The last condition matters when a press has just closed something: the pointer is
            // then over the board, but the press wasn't meant for it.
            if (World.Current.Input.WasPointerReleased() && !Screen.Current.IsPointerOverInterface && Screen.Current.WasLastPressIntended)
                recordedEvents.Add("board");
        }
    }

    [Fact]
    public void Window_hidden_during_its_closing_animation_stays_closed()
    {
        using var _ = world.Enter();
        var window = new Window("window", plainStyle) { Size = (300, 300) };
        var page = world.Scenes.Add(new Canvas("page") { Children = [window] });
        world.RunForSeconds(1);
        window.Close();
        world.RunFrame();
        // Hiding the page interrupts the closing animation after one frame. The window must then
        // count as closed, with its opacity and its reaction to input restored, or it would be
        // faded or dead when it is opened again.
        page.Active = false;
        page.Active = true;
        Assert.Equal((false, 1, true), (window.Active, window.Alpha, window.IsInteractable));
    }

    [Fact]
    public void Escape_is_handled_only_by_the_frontmost_element()
    {
        using var _ = world.Enter();
        var top = new Window("top", plainStyle) { Size = (200, 200), BackKeyAction = () => events.Add("top") };
        // This component reads the key directly. If the interface handled or ignored Escape
        // without hiding it from the game, "game" would turn up in the recorded events.
        var game = new SceneObject("game") { Components = [new EscapeKeyRecorder(events)] };
        world.Scenes.Add(game);
        world.Scenes.Add(new Canvas("canvas") { BackKeyAction = () => events.Add("page"), Children = [top] });
        // The window has just opened, so this key press was probably meant for the page behind the window and is ignored.
        world.RunForSeconds(0.2f);
        Escape();
        Assert.Equal("", TakeRecordedEvents());
        world.RunForSeconds(0.2f);
        foreach (var expected in new[] { "top", "page", "game" })
        {
            Escape();
            Assert.Equal(expected, TakeRecordedEvents());
            // The action of the window only records its name, so the test has to close the window
            // itself. In the last round the canvas is already inactive, and FindObject must still
            // find it.
            if (expected == "top") top.Close();
            else world.Scenes.FindObject("canvas")!.Active = false;
            // This key press comes too soon after the last one, so it is ignored, even if the key is held down.
            world.RunForSeconds(0.2f);
            Escape(held: 60);
            Assert.Equal("", TakeRecordedEvents());
        }
        Assert.False(top.Active);

        // The first Escape only ends the typing in the text field. The second is too quick and is ignored. The third closes the window.
        world.Scenes.FindObject("canvas")!.Active = true;
        var field = new TextField("field", plainStyle) { Size = (100, 50) };
        top.Add(field);
        top.Active = true;
        world.RunForSeconds(0.4f);
        field.Focus();
        foreach (var expected in new[] { "", "", "top" })
        {
            Escape();
            Assert.Equal((expected, false), (TakeRecordedEvents(), field.IsFocused));
            world.RunForSeconds(0.2f);
        }

        void Escape(int held = 1)
        {
            // A repeat is posted after each frame, as the system does for a held key. With 60
            // frames the key is down for a second, longer than the required pause, and the repeats
            // still must not count as a new press.
            world.Input.PostKey("Escape", true);
            for (; held > 0; held--)
            {
                world.RunFrame();
                world.Input.PostKeyRepeat("Escape");
            }
            world.Input.PostKey("Escape", false);
            world.RunFrame();
        }
    }

    private sealed class EscapeKeyRecorder(List<string> recordedEvents) : Component, IUpdate
    {
        public void Update()
        {
            // Stays silent as long as an element of the interface takes the key, and reacts once
            // both the window and the canvas are gone.
            if (World.Current.Input.WasKeyPressed("Escape")) recordedEvents.Add("game");
        }
    }

    [Fact]
    public void Touching_a_text_field_moves_the_cursor_to_the_touched_line()
    {
        using var _ = world.Enter();
        // The long second word doesn't fit beside the first, so it begins a new line. The field
        // covers x from 210 to 510 and y from 580 to 700.
        var field = new TextField("field", plainStyle) { Size = (300, 120), WrapsLines = true, Text = "سلام ببببببببببببببببببببب" };
        world.Scenes.Add(new Canvas("canvas") { Children = [field] });
        // The text runs from right to left, so x = 500 is at the start of a line. The first tap is
        // on the lower line and puts its letter before the long word. The second is on the upper
        // line and puts its letter before the whole text.
        foreach (var (y, typed) in ((int, string)[])[(690, "ج"), (590, "د")])
        {
            Tap(500, y);
            world.Input.PostTypedText(typed);
            world.RunFrame();
        }
        Assert.StartsWith("دسلام جب", field.Text);
    }

    [Fact]
    public void Taps_and_arrow_keys_never_move_the_cursor_into_an_emoji()
    {
        using var _ = world.Enter();
        var field = new TextField("field", plainStyle) { Size = (400, 80), Text = "سلام👍🏽" };
        world.Scenes.Add(new Canvas("canvas") { Children = [field] });
        // The end of the text is on the left, so this tap near the left edge puts the cursor
        // behind the emoji.
        Tap(170, 640);
        world.Input.PostTypedText("a");
        world.RunFrame();
        // Right moves back through the text: first over the "a", then over the thumb together with
        // its skin tone. These are four UTF-16 units, and a step of one unit would put the "b"
        // inside the emoji.
        PressKeys("Right");
        PressKeys("Right");
        world.Input.PostTypedText("b");
        world.RunFrame();
        Assert.Equal("سلامb👍🏽a", field.Text);
    }

    /// <summary>
    /// The family consists of three emoji and two joiners and must disappear as one. Unicode also
    /// counts a letter with its half space as one cluster, but here each key removes one character:
    /// Backspace the half space, Delete the letter.
    /// </summary>
    [Theory]
    [InlineData("❤️", "", ""), InlineData("👨‍👩‍👧", "", ""), InlineData("ی\u200C", "ی", "\u200C")]
    public void Backspace_and_Delete_remove_a_whole_emoji_but_not_a_letter_with_its_half_space(string text, string afterBackspace, string afterDelete)
    {
        using var _ = world.Enter();
        var field = new TextField("field", plainStyle) { Text = text };
        world.Scenes.Add(new Canvas("canvas") { Children = [field] });
        field.Focus();
        PressKeys("Backspace");
        Assert.Equal(afterBackspace, field.Text);
        field.Text = text;
        // Setting the text again doesn't say where the cursor is, so Home puts it before the first
        // character for Delete.
        PressKeys("Home");
        PressKeys("Delete");
        Assert.Equal(afterDelete, field.Text);
    }

    [Fact]
    public void Typed_keys_and_taps_in_one_frame_are_handled_in_order()
    {
        using var _ = world.Enter();
        var field = new TextField("field", plainStyle) { Size = (400, 80) };
        world.Scenes.Add(new Canvas("canvas") { Children = [field] });
        Tap(360, 640);
        // The text goes through a, ab, a, ac, acd, ac and back to a. If all letters were handled
        // before all deletions, a different text could remain.
        foreach (var (key, text) in ((string, string)[])[
            ("A", "a"), ("B", "b"), ("Backspace", ""), ("C", "c"), ("D", "d"), ("Backspace", ""), ("Backspace", "")])
        {
            world.Input.PostKey(key, true);
            if (text != "") world.Input.PostTypedText(text);
            world.Input.PostKey(key, false);
        }
        world.Input.PostKey("E", true);
        world.Input.PostTypedText("e");
        // The tap outside ends the typing, so it must wait for the "e" posted before it. The half
        // second afterwards leaves enough frames for the whole queue, since one frame handles one
        // key press.
        Tap(10, 10);
        world.RunForSeconds(0.5f);
        Assert.Equal(("ae", false), (field.Text, field.IsFocused));
    }

    [Fact]
    public void Text_field_receives_typed_text_only_while_it_has_the_focus()
    {
        using var _ = world.Enter();
        var field = new TextField("field", plainStyle) { Size = (400, 80), MaxLength = 8 };
        world.Scenes.Add(new Canvas("canvas") { Children = [field] });
        // Posts the text before the keys. An "x" with "Left Ctrl" is therefore still ordinary
        // typing, although Ctrl goes down right after it.
        void Type(string text, params string[] keys)
        {
            world.Input.PostTypedText(text);
            PressKeys(keys);
        }

        Type("نه");
        Assert.Equal("", field.Text);
        Tap(360, 640);
        Type("سلامی");
        Type("", "Backspace");
        // Persian is written from right to left, so the right arrow key moves the cursor back by one letter.
        Type("", "Right");
        Type("x", "Left Ctrl");
        Assert.Equal("سلاxم", field.Text);
        Type("", "Left Ctrl", "A");
        Type("", "Left Ctrl", "C");
        Type("", "End");
        // Ctrl and V are pressed and released within one frame, as when the player types fast or the game is slow.
        PressKeys("Left Ctrl", "V");
        // The copied text has 5 characters and the field already holds 5. With a maximum of 8,
        // only the first 3 of the pasted ones fit.
        Assert.Equal("سلاxمسلا", field.Text);
        // An event handler that throws an exception must neither stop the frame nor keep the focus in the text field.
        field.OnSubmitted.Add(_ => throw new InvalidOperationException());
        // Added behind the handler that throws, so the recorded text shows that the remaining
        // handlers still run.
        field.OnSubmitted.Add(events.Add);
        Type("", "Return");
        Assert.Equal((field.Text, false), (TakeRecordedEvents(), field.IsFocused));
        Tap(360, 640);
        // An event handler may focus the text field again, so that the player can type more.
        field.OnSubmitted.Add(_ => field.Focus());
        Type("", "Return");
        Assert.True(field.IsFocused);
        Tap(10, 10);
        Type("نه");
        Assert.Equal("سلاxمسلا", field.Text);
    }
}
