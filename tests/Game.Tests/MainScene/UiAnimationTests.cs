/*
 * Runs the small animations of the user interface in a world stepped frame by frame, and checks
 * sizes, positions and texts at chosen moments. Simple animations go through AddAnimatedObject
 * into the world of this class, while counting labels and flying coins need a MainPage, which
 * brings its own world. Scene changes and direct calls on components are made with a world
 * entered, and time moves on only when a test runs frames. Expected values are mostly ranges,
 * because a frame rarely ends exactly when an animation does.
 */
namespace Tarnvik.Game.Tests.MainScene;

public sealed class UiAnimationTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case and disposes it afterwards, so
    /// no objects or clock time carry over between cases.
    /// </summary>
    private readonly World world = new();

    /// <summary>
    /// The factory is called after the world is entered, so the component is constructed inside the
    /// same world that receives its object. The world is left again on return, so callers must
    /// enter it themselves before they change the object.
    /// </summary>
    private (SceneObject AnimatedObject, T Animation) AddAnimatedObject<T>(Func<T> createAnimation, Vector2 position = default) where T : Component
    {
        using var _ = world.Enter();
        var animation = createAnimation();
        return (world.Scenes.Add(new SceneObject("moving") { Position = position, Components = [animation] }), animation);
    }

    [Fact]
    public void A_pulse_animation_finishes_its_current_pulse_after_it_is_switched_off()
    {
        var (animatedObject, pulse) = AddAnimatedObject(static () => new motion_zaraban_ui());
        world.RunForSeconds(0.1f);
        Assert.True(animatedObject.Scale.X < 1);
        // Switched off in the middle of a pulse. The scale must still go down to between 0.8 and
        // 0.85 and come back to about 1 during the next 90 frames, so neither freezing nor jumping
        // back at once would pass.
        pulse.ejzeScale = false;
        var smallestScale = 1f;
        for (var i = 0; i < 90; i++)
        {
            world.RunFrame();
            smallestScale = MathF.Min(smallestScale, animatedObject.Scale.X);
        }
        Assert.InRange(smallestScale, 0.8f, 0.85f);
        Assert.InRange(animatedObject.Scale.X, 1, 1.02f);
        Assert.True(pulse.ejaze_etmam);

        // Hide the object during a pulse, and show it again. Then a new pulse must start: ejaze_etmam is false while a pulse is running.
        pulse.ejzeScale = true;
        world.RunForSeconds(0.2f);
        // Tuple assignment stores from left to right, so the object is hidden and then shown with
        // no frame in between.
        using (world.Enter()) (animatedObject.Active, animatedObject.Active) = (false, true);
        world.RunForSeconds(0.1f);
        Assert.False(pulse.ejaze_etmam);
    }

    [Fact]
    public void An_icon_hidden_while_it_is_pressed_reappears_at_its_normal_size()
    {
        var (icon, press) = AddAnimatedObject(static () => new pressIcon());
        world.RunFrame();
        using (world.Enter()) press.change_scale();
        world.RunForSeconds(0.15f);
        Assert.True(icon.Scale.X < 0.9f);
        using (world.Enter()) (icon.Active, icon.Active) = (false, true);
        // No frame runs between showing the icon and this check, so the size must be restored by
        // the hiding or showing itself, not by a later update.
        Assert.Equal(Vector2.One, icon.Scale);
    }

    [Fact]
    public void An_object_that_pops_in_is_not_drawn_at_full_size_first()
    {
        SceneObject prize = null!;
        // The object is created from a tween callback, so it appears while the world is already
        // running a frame. The single frame below must end with scale zero, otherwise the full
        // size would be visible for a moment.
        world.RunAsCurrentWorld(() => world.Tweens.CallAfter(0, () => prize = AddAnimatedObject(static () => new scale0ta100()).AnimatedObject));
        world.RunFrame();
        Assert.Equal(Vector2.Zero, prize.Scale);
        world.RunForSeconds(1);
        Assert.InRange(prize.Scale.X, 0.9f, 1);
    }

    [Theory]
    [InlineData(100, 300, 1.0f)]
    [InlineData(100, -300, 1.0f)]
    [InlineData(100, 0, 1.0f)] // Purely horizontal movement is three times slower.
    [InlineData(0, 300, 0)]
    public void A_move_animation_reaches_its_target_in_the_expected_time(float targetX, float targetY, float expectedSeconds)
    {
        var (target, _) = AddAnimatedObject(static () => new resetPotionOnElable(), new Vector2(targetX, targetY));
        var (movingObject, moveAnimation) = AddAnimatedObject(() => new move_AB { endMotion = target });
        // The animation disables itself on arrival, which ends the loop. The limit of 200 frames
        // stops the test from hanging if it never arrives.
        for (var i = 0; i < 200 && moveAnimation.Enabled; i++) world.RunFrame();
        // The animation stops close to the target, not exactly at the target.
        Assert.InRange(Vector2.Distance(expectedSeconds == 0 ? Vector2.Zero : new Vector2(targetX, targetY), movingObject.Position), 0, 11);
        // The clock belongs to a new world, so its time is the duration of the move. For the
        // target straight above, the expected duration is 0: the animation ends at once and the
        // object stays at the origin.
        Assert.InRange(world.Clock.GameTime, expectedSeconds - 0.01, expectedSeconds + 0.1);
    }

    [Fact]
    public void A_back_and_forth_animation_keeps_moving_between_its_two_ends()
    {
        var (target, _) = AddAnimatedObject(static () => new resetPotionOnElable(), new Vector2(100, 300));
        var (movingObject, _) = AddAnimatedObject(() => new moveABAB { endMotion = target });
        foreach (var end in (Vector2[])[target.Position, Vector2.Zero, target.Position, Vector2.Zero])
        {
            // Each leg gets its own limit of 1.2 seconds, and within 11 units counts as arrived.
            // The list visits both ends twice, so an animation that stops after one round trip
            // fails.
            Assert.True(world.RunUntil(() => Vector2.Distance(movingObject.Position, end) < 11, 1.2f), $"the object never reaches {end}");
        }
        // The last leg ended near the origin, so after being hidden and shown the object must set
        // off for the target again.
        using (world.Enter()) (movingObject.Active, movingObject.Active) = (false, true);
        Assert.True(world.RunUntil(() => Vector2.Distance(movingObject.Position, target.Position) < 11, 1.2f));
    }

    [Fact]
    public void A_grow_animation_scales_each_object_from_zero_to_its_own_size()
    {
        var (large, _) = AddAnimatedObject(static () => new resetPotionOnElable());
        var (small, _) = AddAnimatedObject(static () => new resetPotionOnElable());
        // The second value is the final size and the third acts as growth per second. After 2
        // seconds the large object is at 2 × 0.3 = 0.6. After 4 seconds it would be at 1.2 but is
        // held at 1, and the small one is held at 0.4.
        AddAnimatedObject(() => new change_scale((large, 1, 0.3f), (small, 0.4f, 0.3f)));
        world.RunForSeconds(2);
        Assert.Equal(0.6f, large.Scale.X, 0.02f);
        world.RunForSeconds(2);
        Assert.Equal(1, large.Scale.X, 0.02f);
        Assert.Equal(0.4f, small.Scale.X, 0.02f);
    }

    [Fact]
    public void A_jump_animation_moves_down_then_up_and_returns_to_the_start()
    {
        var (jumpingObject, _) = AddAnimatedObject(static () => new balaPaiinParidan(), new Vector2(0, 50));
        var heights = new List<float>();
        for (var i = 0; i < 60; i++)
        {
            world.RunFrame();
            heights.Add(jumpingObject.Position.Y);
        }
        // From the starting height of 50, the object must dip by 3 to 8 units, rise by 9 to 11,
        // and end at most 1.5 below the start.
        Assert.InRange(heights.Min(), 42, 47);
        Assert.InRange(heights.Max(), 59, 61);
        Assert.InRange(heights[^1], 48.5f, 50);
    }

    [Fact]
    public void A_number_label_counts_up_step_by_step_to_its_new_value()
    {
        using var page = new MainPage();
        var text = page.RunInWorld(static () => new Label("", new TextStyle()));
        var sounds = page.FindComponent<ui_sound>();
        page.RunInWorld(() => sounds.RunCoroutine(sounds.AnimateCounting(text, 100, 7, ui_sound.CoinsSoundIndex, stepSeconds: 0.1f)));
        var shownTexts = new List<string>();
        for (var i = 0; i < 130; i++)
        {
            // Only changes are recorded, so a text that stays for several frames appears once. On
            // the empty list LastOrDefault gives null, so the first text is recorded before any
            // frame runs, and the label must already show 100 by then.
            if (shownTexts.LastOrDefault() != text.Text) shownTexts.Add(text.Text);
            page.World.RunFrame();
        }
        Assert.Equal("100 101 102 103 104 105 106 107", string.Join(" ", shownTexts));
    }

    [Fact]
    public void Coins_fly_to_their_counter_and_then_disappear()
    {
        using var page = new MainPage();
        var coinSource = page.RunInWorld(static () => new tolid_delkhah_coin(static () => new get_one_coin()) { Count = 3 });
        page.RunInWorld(() => ((Element)page.Page.main_form).Add(new Element("spot") { Size = (0, 0), Anchor = Anchor.Centre, Components = [coinSource] }));
        page.RunInWorld(coinSource.tolidCoin);
        page.World.RunForSeconds(0.5f);
        Assert.Equal(3, CountFlyingCoins());
        // A coin that starts at once is gone after 0.7 + 0.75 + 1 = 2.45 seconds. At 2.8 seconds
        // one coin is still left, so the coins do not all start together.
        page.World.RunForSeconds(2.3f); // Each coin waits for 0.7 seconds, flies for 0.75 seconds, and then flashes for one second.
        Assert.Equal(1, CountFlyingCoins());
        page.World.RunForSeconds(0.5f);
        Assert.Equal(0, CountFlyingCoins());

        page.RunInWorld(coinSource.tolidCoin);
        // Hiding the bar that holds the counter must remove the coins early. All three were still
        // there after 0.5 seconds in the first half, but here none may remain after 0.7 seconds.
        page.RunInWorld(() => page.Page.CurrencyBar.Active = false);
        page.World.RunForSeconds(0.7f);
        Assert.Equal(0, CountFlyingCoins());

        int CountFlyingCoins() => page.RunInWorld(() => page.World.Scenes.GetAllComponents<FlyingCurrency>().Count);
    }

    [Fact]
    public void Flying_coins_and_the_amount_of_a_reward_are_not_drawn_at_full_size_first()
    {
        using var page = new MainPage(prepareStorage: static storage =>
        {
            storage.Set("akharinMarhale", 5);
            storage.Set("animateCoins", 100);
        });
        var coinSource = page.RunInWorld(static () => new tolid_delkhah_coin(static () => new get_one_coin()));
        page.RunInWorld(() => ((Element)page.Page.main_form).Add(new Element("spot") { Size = (0, 0), Anchor = Anchor.Centre, Components = [coinSource] }));
        // The delay makes the coins appear while the world is running, not between two frames, so
        // the check covers the first frame in which they exist.
        page.RunInWorld(() => World.Current.Tweens.CallAfter(0.1f, coinSource.tolidCoin));
        foreach (var name in (string[])["animPart", "txt_amount"])
        {
            SceneObject? poppingObject = null;
            // The condition stores the object it finds, so the run stops as soon as an active
            // object with this name is seen. Its scale is then read before another frame can
            // enlarge it.
            Assert.True(page.World.RunUntil(() => (poppingObject = World.Current.Scenes.GetAllObjects()
                .FirstOrDefault(sceneObject => sceneObject.Name == name && sceneObject.IsActiveInHierarchy)) != null, 5));
            Assert.Equal((name, Vector2.Zero), (name, poppingObject!.Scale));
        }
    }

    public void Dispose() => world.Dispose();
}
