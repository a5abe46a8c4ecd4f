/*
 * Runs small text scripts against a world built in code and checks what the steps do and how they
 * fail. AutomationScript.Parse turns the text into steps, RunScript starts them as a coroutine and
 * steps the world until the script has ended, and the tests then read its results. CreateTestWorld
 * supplies a page and some objects for the steps to aim at. InputRecorder and SimulateAutoPlay
 * both write into one list, so their entries show the order in which things have happened.
 */
using System.Collections;

namespace Tarnvik.Engine.Tests;

public sealed class AutomationScriptTests
{
    /// <summary>Creates a page with buttons and rows of text. One button is hidden, and another one is covered.</summary>
    private static World CreateTestWorld()
    {
        var world = new World();
        // Entered only while the world is being filled and left again on return, so a caller that
        // touches its objects has to enter it on its own.
        using var _ = world.Enter();
        // Anchor and pivot at the top left make position the corner of the element. The cover is
        // added after btn_covered and spans 290 to 490 by 0 to 50, so of the button at 300 to 400
        // by 10 to 60 only the lowest 10 stay free.
        Element Make(string name, Point position, float width = 100) =>
            new(name) { Anchor = Anchor.TopLeft, Pivot = (0, 0), Offset = position, Size = (width, 50), BlocksTouches = true };
        Element Row(string name, string text) => new(name) { Children = [new Label("name", text, new TextStyle())] };

        world.Scenes.Add(new Canvas("page")
        {
            Children =
            [
                Make("btn_ok", (10, 10)),
                Make("btn_hidden", (10, 100)),
                Make("btn_covered", (300, 10)),
                Make("cover", (290, 0), width: 200),
                Row("row_1", "علی"),
                Row("row_2", "سارا"),
            ],
        });
        // The digits are Persian, while the scripts ask for 25 and 12 in Latin ones. The steps
        // have to treat both as equal.
        world.Scenes.FindObject("btn_ok")!.Add(new Label("ادامه ۲۵", new TextStyle()));
        world.Scenes.FindObject("btn_hidden")!.Active = false;
        world.Scenes.Add(new SceneObject("camera") { Components = [new Camera()] });
        world.Scenes.Add(new SceneObject("sweet") { Position = new(1, 2), Components = [new TextRenderer { Text = "۱۲" }] });
        world.Scenes.Add(new SceneObject("far") { Position = new(100, 2) });
        world.Storage.Set("coins", 30);
        return world;
    }

    /// <summary>
    /// The text is parsed before anything is started, so a mistake that Parse finds throws here.
    /// The limit of 100 has to stay above the 60 s after which an until step gives up, or the wait
    /// would fail before the script can give its reason.
    /// </summary>
    private static AutomationScript RunScript(World world, string text)
    {
        var script = AutomationScript.Parse(text, "test");
        using (world.Enter()) world.Coroutines.Start(script.RunSteps());
        Assert.True(world.RunUntil(() => script.HasEnded, 100));
        return script;
    }

    [Fact]
    public void Script_steps_simulate_the_input_of_a_player()
    {
        using var world = CreateTestWorld();
        using var _ = world.Enter();
        var recordedInputs = new List<string>();
        world.Scenes.FindObject("camera")!.Add(new InputRecorder(recordedInputs));
        // Stands in for a scene that can play itself, which the play step needs.
        world.PlayMovesAutomatically = moves => SimulateAutoPlay(recordedInputs, moves);
        var script = RunScript(world, """
            # a remark
            tap sweet
            drag 10 20 110 20
            key Escape
            type سلام
            wait 1.5
            play 3
            set "my key" 2.5
            set coins 31
            expect "my key" 2.5
            expect coins 31
            expect nothing
            see btn_ok ادامه 25
            see row_2/name سارا
            see sweet 12
            until btn_ok
            quit
            tap nowhere
            """);
        Assert.Null(script.FailureReason);
        // Quit ends the script without a failure. The step after it names something that doesn't
        // exist and would fail, so the missing reason shows that it was never reached.
        Assert.True(script.IsQuitRequested);
        var sweet = Camera.Main!.WorldToScreen(new(1, 2));
        // A tap gives a press and a release at the place of the object on the screen, while a drag
        // lets go at its second point. Steps that only wait, set or check leave no entry.
        Assert.Equal([$"down {sweet}", $"up {sweet}", "down <10, 20>", "up <110, 20>", "Escape", "سلام", "played 3"], recordedInputs);
    }

    private static IEnumerator SimulateAutoPlay(List<string> recordedInputs, int? moves)
    {
        // The entry comes a second late, so it is in the list only if the coroutine was run to its
        // end and not just started.
        yield return Wait.Seconds(1);
        recordedInputs.Add($"played {moves}");
    }

    /// <summary>
    /// Reads the input as a game would, once a frame. Press and release are asked separately, so
    /// both are noted even if they fall into one frame.
    /// </summary>
    private sealed class InputRecorder(List<string> recordedInputs) : Component, IUpdate
    {
        public void Update()
        {
            var input = World.Current.Input;
            if (input.WasPointerPressed()) recordedInputs.Add($"down {input.PointerPosition}");
            if (input.WasPointerReleased()) recordedInputs.Add($"up {input.PointerPosition}");
            if (input.WasKeyPressed("Escape")) recordedInputs.Add("Escape");
            if (input.TypedText != "") recordedInputs.Add(input.TypedText);
        }
    }

    /// <summary>
    /// Each row fails for another reason. Wrong arguments, such as a word where a number belongs,
    /// are also found only when the step is reached, unlike a step with an unknown name.
    /// </summary>
    [Theory]
    [InlineData("tap btn_hidden", "btn_hidden is hidden")]
    [InlineData("tap btn_covered", "is covered by")]
    [InlineData("tap far", "far is outside the screen")]
    [InlineData("tap nobody", "can't find nobody")]
    [InlineData("until btn_hidden", "after 60 s")]
    [InlineData("until btn_ok 26", "after 60 s, btn_ok shows")]
    [InlineData("gone btn_ok", "btn_ok is still shown")]
    [InlineData("expect coins 31", "coins is 30")]
    [InlineData("see btn_ok 26", "btn_ok shows \"ادامه ۲۵\"")]
    [InlineData("wait long", "long isn't a number")]
    [InlineData("drag 1 2 3", "4 numbers expected")]
    [InlineData("play", "this scene has no moves to play")]
    public void Failed_step_ends_the_script_and_gives_a_reason(string step, string expectedReason)
    {
        using var world = CreateTestWorld();
        // The step stands on the second line, which the message must name. The line after it would
        // leave a mark in the storage, and its absence shows that a failure ends the script.
        var script = RunScript(world, $"wait 0\n{step}\nset reached 1");
        Assert.StartsWith($"test, line 2, \"{step}\": ", script.FailureReason);
        Assert.Contains(expectedReason, script.FailureReason);
        Assert.False(world.Storage.HasKey("reached"));
    }

    [Fact]
    public void Screenshot_step_reports_overflowing_elements_but_not_clipped_ones()
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Assets.OnMissingAsset = _ => { };
        var panelStyle = new PanelStyle("plain");
        var longText = "نوشته بلندی که در این جای کوچک جا ندارد";
        world.Scenes.Add(new Canvas("page")
        {
            Children =
            [
                new Button("btn_narrow", panelStyle, longText) { Size = (100, 60) },
                new Button("btn_astray", panelStyle) { Anchor = Anchor.Left, Offset = (-30, 0) },
                new Button("btn_parked", panelStyle) { Offset = (2000, 0) },
                new Label("txt_low", longText, new TextStyle()) { Size = (150, 40), WrapsLines = true },
                new Label("txt_shrunk", longText, new TextStyle()) { Size = (300, 40), MinFontSize = 5 },
                new ScrollView("list") { Anchor = Anchor.Stretch, Content = new Column { Children = [new Button("row", panelStyle) { Size = (90, 2000) }] } },
            ],
        });
        var errors = RunScript(world, $"shot {Path.Combine(world.DataFolder, "page")}").NonFatalErrors;
        // Exactly these three are expected, in the order of the page. A button wholly outside, a
        // label that may shrink its font and a row cut by its list are not reported.
        Assert.Collection(errors,
            error => Assert.Contains("sticks out of btn_narrow", error),
            error => Assert.Contains("btn_astray sticks out of the app window by 30", error),
            error => Assert.Contains("txt_low) is", error));
    }

    [Fact]
    public void Unknown_script_step_is_reported_before_the_game_starts()
    {
        // Parse alone has to throw, with no world there at all, although the line before the wrong
        // one is valid.
        var error = Assert.Throws<ScriptException>(() => AutomationScript.Parse("wait 1\ndance", "test"));
        Assert.Equal("test, line 2: the step \"dance\" doesn't exist", error.Message);
    }
}
