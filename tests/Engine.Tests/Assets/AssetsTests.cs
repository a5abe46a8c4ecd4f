/*
 * Checks the loading of sprites, sounds and sheets, and the reading of settings into an object.
 * Tests that need built content create a folder, call Build and then open assets in the mode under
 * test, which decides whether a missing item throws or only warns. The button test also runs a
 * World, where posted input takes effect in the next Step. The settings tests work on plain
 * strings, with Sample as the type to fill.
 */
using SkiaSharp;

namespace Tarnvik.Engine.Tests;

public sealed class AssetsTests
{
    public enum Mood { Calm, Wild }

    public sealed class Sample
    {
        /// <summary>
        /// A line for Speed is optional: without one, or with null as the whole text, this value
        /// stays.
        /// </summary>
        public float Speed { get; set; } = 1.5f;
        public Mood Mood { get; set; }
        public int[] Steps { get; set; } = [];
        public string Word { get; set; } = "";
        public bool? Loud { get; set; }
    }

    [Fact]
    public void What_is_missing_is_named_once_and_has_a_stand_in()
    {
        using var content = new TestContentFolder().WithSquare("art/a.svg", "red").WithFile("art/sheets.txt", "sheet all 1 100 *").WithFile("assets.txt", "");
        content.Build();
        List<string> warnings = [];
        var assets = content.OpenAssets(AssetMode.Pictures1x);
        // Warn is set before the first lookup, because a name is reported only once and an earlier
        // report would be missed.
        assets.Warn = warnings.Add;

        Assert.Same(assets.Sprite("b"), assets.Sprite("b"));
        Assert.NotNull(assets.Sprite("b").Sheet!.Image);
        Assert.Null(assets.Sound("b"));
        Assert.Equal(["missing picture: b", "missing sound: b"], warnings);

        var strict = content.OpenAssets(AssetMode.Strict);
        Assert.Throws<AssetMissingException>(() => strict.Sprite("b"));
        Assert.Null(strict.FindSprite("b"));
    }

    [Fact]
    public void Only_kept_sheets_stay_in_memory_and_others_come_back_when_asked_for()
    {
        using var content = new TestContentFolder().WithSquare("art/a.svg", "red").WithSquare("art/b.svg", "blue")
            .WithFile("art/sheets.txt", "each 1 100 *").WithFile("assets.txt", "");
        content.Build();
        var assets = content.OpenAssets(AssetMode.Pictures1x | AssetMode.Strict);
        var (a, b) = (assets.Sprite("a").Sheet!, assets.Sprite("b").Sheet!);
        Assert.NotNull(a.Image);

        // Sheet a is released although the test still holds a reference to it. That reference
        // stays usable, since reading a.Image brings the picture back.
        assets.KeepOnlySheets("b");
        Assert.False(a.IsInUse);
        Assert.NotNull(b.Image);
        Assert.NotNull(a.Image);
        Assert.True(a.IsInUse);
    }

    [Fact]
    public void What_a_button_needs_for_its_window_is_read_while_the_finger_is_down()
    {
        using var content = new TestContentFolder().WithSquare("art/a.svg", "red").WithFile("art/sheets.txt", "each 1 100 *").WithFile("assets.txt", "");
        content.Build();
        using var world = new World(new WorldSetup { Assets = content.OpenAssets(AssetMode.Pictures1x) });
        var opened = false;
        // The stretched button covers the canvas, so the press at (360, 640) hits it.
        world.Do(() => world.Scenes.Add(new Canvas("canvas")
        {
            Children = [new Button("open", "a") { Anchor = Anchor.Stretch, SheetsToPreload = ["a"], Clicked = { () => opened = true } }],
        }));
        // This step runs before any input, to show that merely displaying the button doesn't load
        // the sheet.
        world.Step();
        Assert.False(world.Assets.Sprite("a").Sheet!.IsInUse);
        world.Input.PostPointer(new(360, 640));
        world.Input.PostButton(PointerButton.Primary, true);
        world.Step();
        Assert.True(SpinWait.SpinUntil(() => world.Assets.Sprite("a").Sheet!.IsInUse, 10_000));
        // No release is posted, so the press alone started the loading and Clicked hasn't run.
        Assert.False(opened);
    }

    [Fact]
    public void A_part_of_a_sprite_shows_that_part()
    {
        using var surface = SKSurface.Create(new SKImageInfo(60, 60));
        using var sheet = Sheet.Of("made", surface.Snapshot());
        // The four numbers are left, top, right and bottom edges. The width is 30 - 10 = 20, and
        // the height is 40 - 20 = 20 because the sprite ends at 40.
        var part = Sprite.Make("whole", new(40, 40), sheet: sheet).Cut(new(10, 20, 30, 90));

        Assert.Equal((20, 20), (part.Size.X, part.Size.Y));
        Assert.Equal(new SKRectI(15, 30, 45, 60), part.Source);
    }

    [Fact]
    public void Settings_are_read_by_name()
    {
        // The text also holds a remark line, an empty line and a remark after a value. None of
        // them may disturb the properties around it.
        var read = Settings.Read<Sample>("# how it feels\nMood = Wild\n\nSteps = 3 1 2 # down, then up\nWord = a = b\nLoud = true\n", "Sample");
        Assert.Equal((1.5f, Mood.Wild, "a = b", true), (read.Speed, read.Mood, read.Word, read.Loud));
        Assert.Equal([3, 1, 2], read.Steps);
        Assert.Equal(1.5f, Settings.Read<Sample>(null, "Sample").Speed);
    }

    /// <summary>
    /// The second case has all the variants: #ab and #cd stay in the value, and the # before a
    /// space ends it.
    /// </summary>
    [Theory]
    [InlineData("ab#cd", "ab#cd")]
    [InlineData("#ab #cd # a remark", "#ab #cd")]
    [InlineData("\"ab # cd \"", "ab # cd ")]
    [InlineData("# nothing", "")]
    public void A_value_may_hold_the_sign_of_a_remark(string written, string read) =>
        Assert.Equal(read, Settings.Read<Sample>("Word = " + written, "Sample").Word);

    /// <summary>
    /// The exception's own text has to begin with the given name and the line, whereas a default
    /// ToString would begin with the type name.
    /// </summary>
    [Theory]
    [InlineData("Speed 3")]
    [InlineData("Sped = 3")]
    [InlineData("Speed = fast")]
    [InlineData("Mood = Mad")]
    public void A_wrong_setting_is_named_with_its_line(string line) =>
        Assert.StartsWith("Sample, line 2: ", Assert.Throws<SettingsException>(() => Settings.Read<Sample>("\n" + line, "Sample")).ToString());
}
