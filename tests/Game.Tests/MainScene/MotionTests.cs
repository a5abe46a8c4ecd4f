/*
 * Attaches single animation components to scene objects in a simulated world and checks the scale
 * or position they produce over time. AddMotion builds the object, Step or Run moves the world's
 * clock on, and the results are compared with ranges or tolerances. Adding objects, switching
 * Active and calling change_scale happen inside world.Enter(), stepping outside it. The tests for
 * counting and for coins build a whole MainPage with its own world and reach into it through
 * page.Do. xUnit makes a new instance for each test, so the world field is not shared between
 * them.
 */
namespace Tarnvik.Game.Tests.MainScene;

public sealed class MotionTests : IDisposable
{
    private readonly World world = new();

    private (SceneObject Thing, T Motion) AddMotion<T>(Func<T> make, Vector2 place = default) where T : Component
    {
        // The scope lasts until the method returns, so both the factory and the adding of the
        // object run with the world entered. That is why the component comes as a factory and not
        // ready made.
        using var _ = world.Enter();
        var motion = make();
        return (world.Scenes.Add(new SceneObject("moving") { Position = place, Components = [motion] }), motion);
    }

    [Fact]
    public void A_pulse_that_is_switched_off_finishes_its_beats()
    {
        var (thing, pulse) = AddMotion(static () => new motion_zaraban_ui());
        world.Run(0.1f);
        Assert.True(thing.Scale.X < 1);
        pulse.ejzeScale = false;
        var least = 1f;
        // The end value alone could not show that the beat went on, so the lowest scale is kept:
        // after switching off it must still dip to between 0.8 and 0.85.
        for (var i = 0; i < 90; i++)
        {
            world.Step();
            least = MathF.Min(least, thing.Scale.X);
        }
        Assert.InRange(least, 0.8f, 0.85f);
        Assert.InRange(thing.Scale.X, 1, 1.02f);
        Assert.True(pulse.ejaze_etmam);

        // Hidden in the middle of a beat, it beats again when it is back.
        pulse.ejzeScale = true;
        world.Run(0.2f);
        // A tuple assignment stores from left to right, so the object is hidden and shown again
        // with no step in between.
        using (world.Enter()) (thing.Active, thing.Active) = (false, true);
        world.Run(0.1f);
        Assert.False(pulse.ejaze_etmam);
    }

    [Fact]
    public void An_icon_that_is_hidden_while_it_is_pressed_comes_back_in_its_size()
    {
        var (thing, press) = AddMotion(static () => new pressIcon());
        world.Step();
        using (world.Enter()) press.change_scale();
        world.Run(0.15f);
        Assert.True(thing.Scale.X < 0.9f);
        using (world.Enter()) (thing.Active, thing.Active) = (false, true);
        // No step runs after the object is back, so switching Active must itself restore the size.
        Assert.Equal(Vector2.One, thing.Scale);
    }

    /// <summary>
    /// The slanted ways are about 316 units long and the level one is 100, yet each is expected to
    /// take one second. With the goal straight above, the thing must stop almost at once near where
    /// it began.
    /// </summary>
    [Theory]
    [InlineData(100, 300, 1.0f)]
    [InlineData(100, -300, 1.0f)]
    [InlineData(100, 0, 1.0f)] // a level way takes three times as long
    [InlineData(0, 300, 0)]
    public void A_glide_takes_its_time(float x, float y, float seconds)
    {
        var (goal, _) = AddMotion(static () => new resetPotionOnElable(), new Vector2(x, y));
        var (thing, glide) = AddMotion(() => new move_AB { endMotion = goal });
        for (var i = 0; i < 200 && glide.Enabled; i++) world.Step();
        // It is not pulled onto its goal.
        Assert.InRange(Vector2.Distance(seconds == 0 ? Vector2.Zero : new Vector2(x, y), thing.Position), 0, 11);
        // The clock is read as the time of the glide, so nothing may step the world before the
        // loop.
        Assert.InRange(world.Clock.Time, seconds - 0.01, seconds + 0.1);
    }

    [Fact]
    public void A_shuttle_comes_back_and_sets_out_again()
    {
        var (goal, _) = AddMotion(static () => new resetPotionOnElable(), new Vector2(100, 300));
        var (thing, _) = AddMotion(() => new moveABAB { endMotion = goal });
        // Each leg starts where the one before it ended, so the order matters. Coming within 11
        // units counts as arrival.
        foreach (var end in (Vector2[])[goal.Position, Vector2.Zero, goal.Position, Vector2.Zero])
        {
            Assert.True(world.RunUntil(() => Vector2.Distance(thing.Position, end) < 11, 1.2f), $"never at {end}");
        }
        using (world.Enter()) (thing.Active, thing.Active) = (false, true);
        Assert.True(world.RunUntil(() => Vector2.Distance(thing.Position, goal.Position) < 11, 1.2f));
    }

    [Fact]
    public void Things_grow_out_of_nothing_each_to_its_own_size()
    {
        var (large, _) = AddMotion(static () => new resetPotionOnElable());
        var (small, _) = AddMotion(static () => new resetPotionOnElable());
        AddMotion(() => new change_scale((large, 1, 0.3f), (small, 0.4f, 0.3f)));
        // At 0.3 a second, large stands at 0.6 after 2 seconds. After 4 it would be 1.2 but is
        // held at its own size of 1, while small has stopped at 0.4.
        world.Run(2);
        Assert.Equal(0.6f, large.Scale.X, 0.02f);
        world.Run(2);
        Assert.Equal(1, large.Scale.X, 0.02f);
        Assert.Equal(0.4f, small.Scale.X, 0.02f);
    }

    [Fact]
    public void A_jump_dips_rises_and_rests()
    {
        var (thing, _) = AddMotion(static () => new balaPaiinParidan(), new Vector2(0, 50));
        var heights = new List<float>();
        for (var i = 0; i < 60; i++)
        {
            world.Step();
            heights.Add(thing.Position.Y);
        }
        // From a height of 50 it dips by 3 to 8, rises by 9 to 11, and ends at most 1.5 below its
        // start.
        Assert.InRange(heights.Min(), 42, 47);
        Assert.InRange(heights.Max(), 59, 61);
        Assert.InRange(heights[^1], 48.5f, 50);
    }

    [Fact]
    public void A_result_counts_up_in_twenty_steps()
    {
        using var page = new MainPage();
        var text = page.Do(static () => new Label("", new TextStyle()));
        var sounds = page.FindComponent<ui_sound>();
        page.Do(() => sounds.RunCoroutine(sounds.CountUp(text, 100, 7, ui_sound.CoinsClip, stepSeconds: 0.1f)));
        var seen = new List<string>();
        // Texts are kept only when they change, so steps that show the same number count once, and
        // a gain of 7 gives eight texts. The first sample precedes any step, so 100 must be
        // written as soon as the coroutine starts.
        for (var i = 0; i < 130; i++)
        {
            if (seen.LastOrDefault() != text.Text) seen.Add(text.Text);
            page.World.Step();
        }
        Assert.Equal("100 101 102 103 104 105 106 107", string.Join(" ", seen));
    }

    [Fact]
    public void Coins_fly_to_their_counter_flash_and_are_gone()
    {
        using var page = new MainPage();
        var source = page.Do(static () => new tolid_delkhah_coin(static () => new get_one_coin()) { Count = 3 });
        page.Do(() => ((Element)page.Page.main_form).Add(new Element("spot") { Size = (0, 0), Anchor = Anchor.Centre, Components = [source] }));
        page.Do(source.tolidCoin);
        page.World.Run(0.5f);
        Assert.Equal(3, Flyers());
        page.World.Run(2.3f); // 0.7 s of rest, three quarters of a second for 600 units, a second of light
        // A coin's stages add up to about 2.45 seconds. At 2.8 seconds one of the three is left,
        // so they do not all end together.
        Assert.Equal(1, Flyers());
        page.World.Run(0.5f);
        Assert.Equal(0, Flyers());

        page.Do(source.tolidCoin);
        // With the counter hidden the coins must be gone after 0.7 seconds, well before they would
        // have finished their flight.
        page.Do(() => page.Page.CurrencyBar.Active = false);
        page.World.Run(0.7f);
        Assert.Equal(0, Flyers());

        int Flyers() => page.Do(() => page.World.Scenes.AllComponents<FlyingCurrency>().Count);
    }

    public void Dispose() => world.Dispose();
}
