/*
 * Hits single objects until they are complete and checks after each hit that they still show
 * something, then checks that looks have no effect on play. The first test builds a small board
 * for each object name, strikes it through HitObject and inspects its renderers. Another reads one
 * pixel of a rendered cushion. The last plays the same level twice with the same seed, with and
 * without pictures or skins, and compares a summary of the outcome.
 */
using System.Text.RegularExpressions;
using SkiaSharp;
using Tarnvik.Game.Tests.Cells;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>What is seen of the objects, from the first hit to the last.</summary>
public class ObjectPictureTests
{
    private static readonly Assets content = Assets.Open(AssetMode.NoPictures);

    /// <summary>The text of the first level where an object wears something else than its own look: "cover_2 skin=quilt".</summary>
    private static readonly Dictionary<string, string> levelsWithSkins = content.ListTexts("Levels")
        .Where(static name => name.StartsWith("Level_", StringComparison.Ordinal))
        .Select(static name => content.Text($"Levels/{name}")!)
        .SelectMany(static text => Regex.Matches(text, @"^mechanic \S+ (\w+).*( skin=\w+)", RegexOptions.Multiline)
            .Select(match => (Name: match.Groups[1].Value + match.Groups[2].Value, Text: text)))
        .DistinctBy(static one => one.Name)
        .ToDictionary(static one => one.Name, static one => one.Text);

    /// <summary>
    /// Each entry is put as it stands behind "mechanic 1,1 ", so it may carry options after the
    /// name.
    /// </summary>
    public static TheoryData<string> ObjectNames =>
    [
        // A bird takes no hits.
        .. MechanicAssets.DefinitionNames.Where(static name => name != "bird"), .. levelsWithSkins.Keys,
        "leatherblind opens=1", "strawblind opens=2", "rose contents=7", "cover_3 skin=quilt",
    ];

    [Theory]
    [MemberData(nameof(ObjectNames))]
    public void Every_state_has_its_pictures_and_nothing_stays_behind(string name)
    {
        using var game = new TestLevel("", assets: Assets.Open(AssetMode.Pictures1x | AssetMode.Strict));
        // Must come before Start, which loads the level from this text.
        game.World.Assets.ReplaceText(
            $"Levels/Level_{TestLevel.LevelNumber}",
                $"moves 99\ncolours 6\n\nboard\ncells\n......\n......\n......\n......\n......\n......\n\nmechanic 1,1 {name}\n");
        game.Start();
        var one = game.Do(() => MechanicBoard.Ensure(game.Manager.field!).Instances.Single());
        for (var hits = 0; !one.IsComplete; hits++)
        {
            // Stops an object that no longer accepts hits from looping for ever.
            Assert.True(hits < 40, $"never complete, {one.State.Progress} of {one.State.TotalSteps}");
            game.Do(() => HitObject(game.Manager, one));
            game.World.Run(0.1f);
            // Drawing is limited to the first and the last hit; the renderers are checked after
            // each one.
            if (hits == 0 || one.IsComplete) DrawOneFrame(game);
            AssertVisible(game, one);
            game.World.Run(0.5f);
        }
        game.World.Run(1);
        // The turtle is exempt from the check that no "Visual" object remains.
        if (name != "turtle") Assert.Null(game.Do(() => game.World.Scenes.Find("Visual")));
        Assert.DoesNotContain(game.World.Log.Lines, line => line.Level is LogLevel.Error or LogLevel.Warning);
    }

    [Fact]
    public void The_border_of_a_torn_cushion_goes_round_its_inner_corner()
    {
        const string text = "moves 99\ncolours 4\n\nboard\ncells\n......\n......\n......\n......\n......\n......\n\nmechanic 2,2 cover_3 skin=cushion width=2 height=2\n";
        using var game = new TestLevel(text, assets: Assets.Open(AssetMode.Pictures1x | AssetMode.Strict)).Start();
        var torn = game.Manager.field!.GetSquare(2, 2)!;
        // Only one of the four cells is hit, so the other three form an L with its inner corner
        // where the four cells meet.
        game.Do(() => torn.Mechanic!.ReceiveAt(torn, MechanicHits.New(MechanicHitKind.Match, 0).AsAdjacent()));
        game.World.Run(2);

        using var picture = SKSurface.Create(new SKImageInfo(720, 1280, SKColorType.Rgba8888, SKAlphaType.Premul));
        game.Do(() => game.World.Stage.SetTarget(picture, null, new Vector2(720, 1280)));
        game.World.Step();
        // Diagonally opposite the torn cell. Halfway between the two centres lies the shared
        // corner, so a factor of 0.545 ends just inside this cell, which is still covered.
        var across = game.Manager.field.GetSquare(3, 3)!;
        // On the golden cord, which lies a tenth of a cell inside the edge.
        var cord = game.Do(() => Camera.Main!.ToScreen(Vector2.Lerp(torn.Object.WorldPosition, across.Object.WorldPosition, 0.545f)));
        using var image = picture.Snapshot();
        using var pixels = SKBitmap.FromImage(image);
        var color = pixels.GetPixel((int)cord.X, (int)cord.Y);
        Assert.True(color is { Red: > 200, Green: > 130 }, $"{color} at {cord}");
    }

    /// <summary>With the debris in the air. What fails in drawing says so in the log.</summary>
    private static void DrawOneFrame(TestLevel game)
    {
        using var picture = SKSurface.Create(new SKImageInfo(45, 80, SKColorType.Rgba8888, SKAlphaType.Premul));
        // The picture has 45 by 80 pixels, but the size passed on stays 720 by 1280.
        game.Do(() => game.World.Stage.SetTarget(picture, null, new Vector2(720, 1280)));
        game.World.Step();
        // The target is taken away before the surface is disposed at the end of the method, so
        // that later steps don't draw on it.
        game.Do(() => game.World.Stage.SetTarget(null, null, new Vector2(720, 1280)));
    }

    private static void AssertVisible(TestLevel game, MechanicInstance one)
    {
        // A finished object may already have lost its pictures.
        if (!one.Exists() || one.IsComplete) return;
        var seen = game.Do(() => one.Object.GetAllInChildren<SpriteRenderer>().FindAll(static picture => picture.IsActive));
        Assert.All(seen, picture => Assert.True(picture.Sprite is { Sheet: not null } or { Name: "white" },
            $"{picture.Object.Name} is empty at step {one.State.Progress}"));
        // The check above passes on an empty list, so at least one sprite or mesh has to be found
        // too.
        Assert.True(seen.Count + game.Do(() => one.Object.GetAllInChildren<MeshRenderer>().Count) > 0);
    }

    /// <summary>In a turn of its own, with the first hit that the object takes.</summary>
    private static void HitObject(LevelManager manager, MechanicInstance one)
    {
        // A new move number lets objects that take one hit per turn accept this one.
        manager.moveID++;
        // A power-up is preferred; objects that refuse it get a match.
        var kind = one.State.CanAccept(MechanicHitKind.PowerUp, -1, adjacent: false) ? MechanicHitKind.PowerUp : MechanicHitKind.Match;
        // A match needs a real colour, so a required colour of -1 becomes 0. AsAdjacent is needed
        // because matches count only from beside.
        var hit = MechanicHits.New(kind, Math.Max(0, one.State.RequiredColor)).AsAdjacent();
        // All cells get the same hit. An object hit as a whole counts it once, while a cover
        // counts it once for each cell.
        foreach (var cell in manager.field!.squaresArray)
        {
            if (cell.Mechanic == one && one.IsTargetCell(cell)) one.ReceiveAt(cell, hit);
        }
        if (one.Exists() && !one.State.IsOpen) one.EndTurn(manager.moveID);
    }

    [Fact]
    public void What_is_seen_never_changes_the_game()
    {
        var text = content.Text("Levels/Level_20134")!;
        Assert.Equal(PlayLevel(text, content), PlayLevel(text, Assets.Open(AssetMode.Pictures1x)));
        // Without this, the next check would pass on an empty dictionary.
        Assert.NotEmpty(levelsWithSkins);
        // Both runs go without pictures, so the skin option is the only difference between them.
        Assert.All(levelsWithSkins.Values.Distinct(), static level => Assert.Equal(PlayLevel(Regex.Replace(level, @" skin=\w+", ""), content), PlayLevel(level, content)));
    }

    private static string PlayLevel(string text, Assets assets)
    {
        using var game = new TestLevel(text, 5, assets).Start();
        var player = new RandomMovePlayer(game, 5);
        for (var move = 0; move < 15 && player.TryMakeMove(); move++)
        {
            game.World.Step();
            game.WaitUntilSettled();
        }
        // The frame number is included so that a look that only delays the game is noticed too.
        return $"{game.World.Clock.FrameNumber} {game.Do(() => LevelManager.Score)} {game.Do(() => player.BoardText)}";
    }
}
