/*
 * Tests how assets are looked up, replaced, unloaded and preloaded, and how settings text becomes
 * typed properties. The asset tests put small source files in a TestContentFolder, build it and
 * open the result, so BuildContent comes before OpenAssets. The cropping test draws on a sheet
 * made in memory instead. The settings tests need no files, because they pass their text straight
 * to Settings.Read and check the SampleSettings object that it returns.
 */
using SkiaSharp;

namespace Tarnvik.Engine.Tests;

public sealed class AssetAndSettingsFileTests
{
    /// <summary>
    /// Calm is the zero value, so a result of Wild can only come from the settings text.
    /// </summary>
    public enum Mood { Calm, Wild }

    public sealed class SampleSettings
    {
        /// <summary>
        /// The initial value differs from the float default of 0, so a test can tell that it was
        /// left alone.
        /// </summary>
        public float Speed { get; set; } = 1.5f;
        public Mood Mood { get; set; }
        public int[] Steps { get; set; } = [];
        public string Word { get; set; } = "";
        public bool? Loud { get; set; }
    }

    [Fact]
    public void Missing_assets_are_reported_once_and_replaced_by_a_placeholder()
    {
        using var content = new TestContentFolder().AddSquareImage("art/a.svg", "red").AddContentFile("art/sheets.txt", "sheet all 1 100 *")
            .AddContentFile("assets.txt", "");
        content.BuildContent();
        List<string> warnings = [];
        var assets = content.OpenAssets(AssetLoadingMode.Images1x);
        // The sprite is requested three times below, yet its warning is expected once. A missing
        // sound gives null, not a placeholder.
        assets.OnMissingAsset = warnings.Add;

        Assert.Same(assets.GetSprite("b"), assets.GetSprite("b"));
        Assert.NotNull(assets.GetSprite("b").Sheet!.Image);
        Assert.Null(assets.GetSound("b"));
        Assert.Equal(["missing image: b", "missing sound: b"], warnings);

        // In this mode GetSprite throws, but FindSprite still returns null, so code can ask
        // whether a sprite exists.
        var strict = content.OpenAssets(AssetLoadingMode.ThrowIfMissing);
        Assert.Throws<AssetMissingException>(() => strict.GetSprite("b"));
        Assert.Null(strict.FindSprite("b"));
    }

    [Fact]
    public void Unloaded_sprite_sheets_are_loaded_again_when_needed()
    {
        using var content = new TestContentFolder().AddSquareImage("art/a.svg", "red").AddSquareImage("art/b.svg", "blue")
            .AddContentFile("art/sheets.txt", "each 1 100 *").AddContentFile("assets.txt", "");
        content.BuildContent();
        var assets = content.OpenAssets(AssetLoadingMode.Images1x | AssetLoadingMode.ThrowIfMissing);
        var (a, b) = (assets.GetSprite("a").Sheet!, assets.GetSprite("b").Sheet!);
        Assert.NotNull(a.Image);

        assets.ReplaceLoadedSpriteSheets("b");
        // This check must precede the read of a.Image, which loads the sheet again and turns
        // IsInUse back to true.
        Assert.False(a.IsInUse);
        Assert.NotNull(b.Image);
        Assert.NotNull(a.Image);
        Assert.True(a.IsInUse);
    }

    [Fact]
    public void Pressing_a_button_preloads_its_sprite_sheets_before_it_is_released()
    {
        using var content = new TestContentFolder().AddSquareImage("art/a.svg", "red").AddContentFile("art/sheets.txt", "each 1 100 *")
            .AddContentFile("assets.txt", "");
        content.BuildContent();
        using var world = new World(new WorldOptions { Assets = content.OpenAssets(AssetLoadingMode.Images1x) });
        var opened = false;
        world.RunAsCurrentWorld(() => world.Scenes.Add(new Canvas("canvas")
        {
            Children = [new Button("open", "a") { Anchor = Anchor.Stretch, SpriteSheetsToPreload = ["a"], OnClicked = { () => opened = true } }],
        }));
        world.RunFrame();
        Assert.False(world.Assets.GetSprite("a").Sheet!.IsInUse);
        world.Input.PostPointerPosition(new(360, 640));
        world.Input.PostButton(PointerButton.Primary, true);
        world.RunFrame();
        // Loading may end after the frame, so poll for up to ten seconds. IsInUse is polled
        // because reading Image would load the sheet by itself.
        Assert.True(SpinWait.SpinUntil(() => world.Assets.GetSprite("a").Sheet!.IsInUse, 10_000));
        Assert.False(opened);
    }

    [Fact]
    public void Cropped_sprite_uses_the_matching_part_of_the_sprite_sheet()
    {
        using var surface = SKSurface.Create(new SKImageInfo(60, 60));
        using var sheet = SpriteSheet.CreateFromImage("made", surface.Snapshot());
        // The sheet has 60 pixels for 40 units, or 1.5 per unit. The bottom edge of 90 is limited
        // to 40, so the part spans (10, 20) to (30, 40), which is 15, 30, 45, 60 in pixels.
        var part = Sprite.Create("whole", new(40, 40), sheet: sheet).Crop(new(10, 20, 30, 90));

        Assert.Equal((20, 20), (part.Size.X, part.Size.Y));
        Assert.Equal(new SKRectI(15, 30, 45, 60), part.SheetArea);
    }

    [Fact]
    public void Settings_lines_set_the_properties_of_the_same_name()
    {
        // Only the first equals sign separates name from value, so Word becomes "a = b". Speed has
        // no line and keeps 1.5.
        var read = Settings.Read<SampleSettings>("# how it feels\nMood = Wild\n\nSteps = 3 1 2 # down, then up\nWord = a = b\nLoud = true\n", "Sample");
        Assert.Equal((1.5f, Mood.Wild, "a = b", true), (read.Speed, read.Mood, read.Word, read.Loud));
        Assert.Equal([3, 1, 2], read.Steps);
        Assert.Equal(1.5f, Settings.Read<SampleSettings>(null, "Sample").Speed);
    }

    /// <summary>
    /// In these cases a # starts a remark only if a space follows it outside quotes. Quotes also
    /// keep the space at the end of a value.
    /// </summary>
    [Theory]
    [InlineData("ab#cd", "ab#cd")]
    [InlineData("#ab #cd # a remark", "#ab #cd")]
    [InlineData("\"ab # cd \"", "ab # cd ")]
    [InlineData("# nothing", "")]
    public void Setting_values_can_contain_the_comment_marker(string valueInFile, string expectedValue) =>
        Assert.Equal(expectedValue, Settings.Read<SampleSettings>("Word = " + valueInFile, "Sample").Word);

    /// <summary>
    /// The cases are a missing equals sign, an unknown property, a bad number and an unknown enum
    /// name. The line break put before each one shows that empty lines count, too.
    /// </summary>
    [Theory]
    [InlineData("Speed 3")]
    [InlineData("Sped = 3")]
    [InlineData("Speed = fast")]
    [InlineData("Mood = Mad")]
    public void Invalid_setting_is_reported_with_its_line_number(string invalidLine) =>
        Assert.StartsWith("Sample, line 2: ", Assert.Throws<SettingsException>(() => Settings.Read<SampleSettings>("\n" + invalidLine, "Sample")).ToString());
}
