/*
 * Runs small text scripts against a world built in code and checks what the steps do and what they
 * say when they fail. Script.Read turns the text into steps, RunScript starts them as a coroutine
 * and steps the world until the script has ended, and the tests then read its outcome.
 * CreateTestWorld supplies the page and the objects the steps aim at. InputRecorder and
 * FakeAutoPlay write into one list, which shows what has arrived and in what order.
 */
using System.Collections;

namespace Tarnvik.Engine.Tests;

public sealed class ScriptTests
{
    /// <summary>A button, a hidden one, one under a cover, a thing in the world and a list with two rows.</summary>
    private static World CreateTestWorld()
    {
        var world = new World();
        // Left again on return, so whoever looks into the world afterwards has to enter it first.
        using var _ = world.Enter();
        // With anchor and pivot at the top left, place is the corner of the element. The cover
        // comes later in the page and lies over all but the lowest 10 of btn_covered.
        Element Make(string name, Point place, float width = 100) =>
            new(name) { Anchor = Anchor.TopLeft, Pivot = (0, 0), Offset = place, Size = (width, 50), BlocksTouches = true };
        // Both rows have a label called name, so a script needs the path row_2/name to tell them
        // apart.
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
        // Persian digits on purpose: the scripts look for 25 and 12 in Latin ones and must find
        // them all the same.
        world.Scenes.Find("btn_ok")!.Add(new Label("ادامه ۲۵", new TextStyle()));
        world.Scenes.Find("btn_hidden")!.Active = false;
        world.Scenes.Add(new SceneObject("camera") { Components = [new Camera()] });
        world.Scenes.Add(new SceneObject("sweet") { Position = new(1, 2), Components = [new TextRenderer { Text = "۱۲" }] });
        world.Scenes.Add(new SceneObject("far") { Position = new(100, 2) });
        world.Store.Set("coins", 30);
        return world;
    }

    private static Script RunScript(World world, string text)
    {
        var script = Script.Read(text, "test");
        // Entered here as well, since not all tests do it before they call.
        using (world.Enter()) world.Coroutines.Start(script.Run());
        // The limit of 100 must be longer than the 60 s an until step waits, or a script that is
        // about to fail would be cut off without its reason.
        Assert.True(world.RunUntil(() => script.Ended, 100));
        return script;
    }

    [Fact]
    public void Steps_do_what_a_player_would()
    {
        using var world = CreateTestWorld();
        using var _ = world.Enter();
        var seen = new List<string>();
        world.Scenes.Find("camera")!.Add(new InputRecorder(seen));
        // The play step hands its number to this function. Where none is set, as in the test of
        // the failing steps, there is nothing to play.
        world.AutoPlayer = moves => FakeAutoPlay(seen, moves);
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
        Assert.Null(script.Failure);
        // The last line of the script would fail, as nowhere doesn't exist. That Failure is null
        // shows that quit has ended the script before it.
        Assert.True(script.WantsQuit);
        var sweet = Camera.Main!.ToScreen(new(1, 2));
        // The place of the sweet is worked out with the camera, so the check holds whatever the
        // size of the view. The drag is given in screen points and has to arrive unchanged.
        Assert.Equal([$"down {sweet}", $"up {sweet}", "down <10, 20>", "up <110, 20>", "Escape", "سلام", "played 3"], seen);
    }

    private static IEnumerator FakeAutoPlay(List<string> seen, int? moves)
    {
        // Makes the entry a second late, so it is missing if the coroutine is started but not run
        // on.
        yield return Wait.Seconds(1);
        seen.Add($"played {moves}");
    }

    /// <summary>
    /// Polls once a frame, in the order of the checks below: a press and its release in one frame
    /// give two entries, the press first.
    /// </summary>
    private sealed class InputRecorder(List<string> seen) : Component, IUpdate
    {
        public void Update()
        {
            var input = World.Current.Input;
            if (input.PointerPressed()) seen.Add($"down {input.Pointer}");
            if (input.PointerReleased()) seen.Add($"up {input.Pointer}");
            if (input.KeyPressed("Escape")) seen.Add("Escape");
            if (input.TypedText != "") seen.Add(input.TypedText);
        }
    }

    /// <summary>
    /// The third word of the message changes with the fault, but its beginning is the same for all
    /// rows: script, line and the step as written. A wrong argument counts as a failed step, too,
    /// and is found while the script runs.
    /// </summary>
    [Theory]
    [InlineData("tap btn_hidden", "btn_hidden is hidden")]
    [InlineData("tap btn_covered", "is covered by")]
    [InlineData("tap far", "far is outside the picture")]
    [InlineData("tap nobody", "there is no nobody")]
    [InlineData("until btn_hidden", "after 60 s")]
    [InlineData("until btn_ok 26", "after 60 s btn_ok says")]
    [InlineData("gone btn_ok", "btn_ok is still shown")]
    [InlineData("expect coins 31", "coins is 30")]
    [InlineData("see btn_ok 26", "btn_ok says \"ادامه ۲۵\"")]
    [InlineData("wait long", "long is no number")]
    [InlineData("drag 1 2 3", "4 numbers expected")]
    [InlineData("play", "nothing can be played here")]
    public void A_step_that_cannot_be_done_ends_the_script_and_says_why(string step, string reason)
    {
        using var world = CreateTestWorld();
        // Puts the step on the second line, between one that succeeds and one that sets a value.
        // If that value is missing in the end, nothing has run after the failure.
        var script = RunScript(world, $"wait 0\n{step}\nset reached 1");
        Assert.StartsWith($"test, line 2, \"{step}\": ", script.Failure);
        Assert.Contains(reason, script.Failure);
        Assert.False(world.Store.Has("reached"));
    }

    [Fact]
    public void A_shot_names_what_sticks_out_but_not_what_is_cut_on_purpose()
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Assets.Warn = _ => { };
        var look = new PanelStyle("plain");
        var words = "نوشته بلندی که در این جای کوچک جا ندارد";
        world.Scenes.Add(new Canvas("page")
        {
            Children =
            [
                new Button("btn_narrow", look, words) { Size = (100, 60) },
                new Button("btn_astray", look) { Anchor = Anchor.Left, Offset = (-30, 0) },
                new Button("btn_parked", look) { Offset = (2000, 0) },
                new Label("txt_low", words, new TextStyle()) { Size = (150, 40), Wraps = true },
                new Label("txt_shrunk", words, new TextStyle()) { Size = (300, 40), MinFontSize = 5 },
                new ScrollView("list") { Anchor = Anchor.Stretch, Content = new Column { Children = [new Button("row", look) { Size = (90, 2000) }] } },
            ],
        });
        var faults = RunScript(world, $"shot {Path.Combine(world.DataFolder, "page")}").Faults;
        // The check is strict in number and order: three faults, as the elements stand on the
        // page. The parked button is wholly out of the window, txt_shrunk may make its font
        // smaller, and the list cuts its tall row, so none of them is named.
        Assert.Collection(faults,
            fault => Assert.Contains("leaves btn_narrow", fault),
            fault => Assert.Contains("btn_astray leaves the window by 30", fault),
            fault => Assert.Contains("txt_low) is", fault));
    }

    [Fact]
    public void An_unknown_step_is_found_before_the_game_begins()
    {
        // Thrown while reading, before there is a world or a coroutine, so a misspelt step can't
        // stay hidden until the script gets there.
        var error = Assert.Throws<ScriptException>(() => Script.Read("wait 1\ndance", "test"));
        Assert.Equal("test, line 2: there is no step \"dance\"", error.Message);
    }
}
