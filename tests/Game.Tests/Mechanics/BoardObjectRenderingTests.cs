/*
 * Hits board objects step by step in a running TestLevel and checks their sprites, and in some
 * tests the pixels, along the way. HitObjectInNewTurn supplies the hits, DrawOneFrame renders to a
 * small surface, and AssertObjectHasVisibleSprites inspects what is left of the object. The last
 * test turns the question round: it plays the same level with and without images or skins and
 * expects the same result. Tests that look at sprites open their own Assets with images, while the
 * shared one has none.
 */
using System.Text.RegularExpressions;
using SkiaSharp;
using Tarnvik.Game.Tests.Cells;
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>Tests how objects on the board, such as vases, are drawn from the first hit until they are destroyed.</summary>
public class BoardObjectRenderingTests
{
    /// <summary>
    /// Must stay above levelTextsByObjectSkin, because static fields are initialised in the order
    /// of the text and that one reads from this one.
    /// </summary>
    private static readonly Assets content = Assets.Open(AssetLoadingMode.NoImages);

    /// <summary>For each object with a special appearance (a skin), the text of a level that contains it. A key looks like "cover_2 skin=quilt".</summary>
    private static readonly Dictionary<string, string> levelTextsByObjectSkin = content.ListTextNames("Levels")
        .Where(static name => name.StartsWith("Level_", StringComparison.Ordinal))
        .Select(static name => content.FindText($"Levels/{name}")!)
        .SelectMany(static text => Regex.Matches(text, @"^mechanic \S+ (\w+).*( skin=\w+)", RegexOptions.Multiline)
            .Select(match => (Name: match.Groups[1].Value + match.Groups[2].Value, Text: text)))
        .DistinctBy(static candidate => candidate.Name)
        .ToDictionary(static candidate => candidate.Name, static candidate => candidate.Text);

    /// <summary>
    /// Names with options work here because each entry is pasted unchanged after "mechanic 1,1 " in
    /// the level text. The skins found in the game's levels join by themselves, so a new skin is
    /// tested as soon as a level uses it.
    /// </summary>
    public static TheoryData<string> ObjectsToRender =>
    [
        // The bird is left out because it can't be hit.
        .. BoardObjectRegistry.BuiltInObjectNames.Where(static name => name != "bird"), .. levelTextsByObjectSkin.Keys,
        "leatherblind opens=1", "strawblind opens=2", "rose contents=7", "cover_3 skin=quilt",
    ];

    [Theory]
    [MemberData(nameof(ObjectsToRender))]
    public void Every_damage_state_of_an_object_has_sprites_and_all_are_removed_at_the_end(string objectName)
    {
        using var game = new TestLevel("", assets: Assets.Open(AssetLoadingMode.Images1x | AssetLoadingMode.ThrowIfMissing));
        // The level for this object replaces the text in memory, which has to happen before Start
        // loads it.
        game.World.Assets.OverwriteTextInMemory(
            $"Levels/Level_{TestLevel.LevelNumber}",
                $"moves 99\ncolours 6\n\nboard\ncells\n......\n......\n......\n......\n......\n......\n\nmechanic 1,1 {objectName}\n");
        game.Start();
        var owner = game.RunInWorld(() => MechanicBoard.Ensure(game.Manager.field!).Instances.Single());
        // Each round is one turn with one hit. The limit of 40 turns an object that no longer
        // accepts hits into a failure with its progress instead of an endless loop.
        for (var hits = 0; !owner.IsComplete; hits++)
        {
            Assert.True(hits < 40, $"the object is never complete: {owner.State.Progress} of {owner.State.TotalSteps}");
            game.RunInWorld(() => HitObjectInNewTurn(game.Manager, owner));
            // The sprites are checked 0.1 seconds after the hit, while its animation may still be
            // running, and the 0.5 seconds at the end of the round let it go on before the next
            // hit.
            game.World.RunForSeconds(0.1f);
            // Only the first and the completing hit are drawn.
            if (hits == 0 || owner.IsComplete) DrawOneFrame(game);
            AssertObjectHasVisibleSprites(game, owner);
            game.World.RunForSeconds(0.5f);
        }
        game.World.RunForSeconds(1);
        // The turtle is exempt from this check; for the other objects nothing named "Visual" may
        // be left one second after the end.
        if (objectName != "turtle") Assert.Null(game.RunInWorld(() => game.World.Scenes.FindObject("Visual")));
        Assert.DoesNotContain(game.World.Log.Lines, line => line.Level is LogLevel.Error or LogLevel.Warning);
    }

    [Fact]
    public void The_gold_border_of_a_partly_destroyed_cushion_follows_its_inner_corner()
    {
        const string text = "moves 99\ncolours 4\n\nboard\ncells\n......\n......\n......\n......\n......\n......\n\nmechanic 2,2 cover_3 skin=cushion width=2 height=2\n";
        using var game = new TestLevel(text, assets: Assets.Open(AssetLoadingMode.Images1x | AssetLoadingMode.ThrowIfMissing)).Start();
        var destroyedCell = game.Manager.field!.GetSquare(2, 2)!;
        // A single hit on one cell of the 2 by 2 cushion leaves the other three cells untouched,
        // so the border has to bend around an inner corner.
        game.RunInWorld(() => destroyedCell.Mechanic!.ReceiveAt(destroyedCell, MechanicHits.New(MechanicHitKind.Match, 0).AsAdjacent()));
        game.World.RunForSeconds(2);

        using var surface = SKSurface.Create(new SKImageInfo(720, 1280, SKColorType.Rgba8888, SKAlphaType.Premul));
        // The surface has the same size as the screen given here, so a point from WorldToScreen
        // can be used directly as a pixel position.
        game.RunInWorld(() => game.World.WorldRenderer.SetSurface(surface, null, new Vector2(720, 1280)));
        game.World.RunFrame();
        var oppositeCell = game.Manager.field.GetSquare(3, 3)!;
        // The gold border is drawn slightly past the midpoint between the two cells, so check the colour at 0.545 instead of 0.5.
        var borderPoint = game.RunInWorld(
            () => Camera.Main!.WorldToScreen(Vector2.Lerp(destroyedCell.Object.WorldPosition, oppositeCell.Object.WorldPosition, 0.545f)));
        using var image = surface.Snapshot();
        using var pixels = SKBitmap.FromImage(image);
        var color = pixels.GetPixel((int)borderPoint.X, (int)borderPoint.Y);
        Assert.True(color is { Red: > 200, Green: > 130 }, $"{color} at {borderPoint}");
    }

    [Theory]
    [InlineData("cupboard cover-hits=1", "Removable cover")]
    [InlineData("nougat", "Piece 0")]
    public void A_part_that_fades_out_does_not_reappear_when_the_object_is_hit_again(string boardObject, string partName)
    {
        var text = $"moves 9\ncolours 5\n\nboard\ncells\n....\n....\n....\n....\n\nmechanic 0,0 {boardObject}\n";
        using var game = new TestLevel(text, assets: Assets.Open(AssetLoadingMode.Images1x)).Start();
        // The first hit starts the fade-out of the part, and the second lands on the next cell 0.1
        // seconds later, in the middle of that fade.
        for (var column = 0; column < 2; column++)
        {
            game.World.RunForSeconds(0.1f);
            game.RunInWorld(() => game.Manager.field!.GetSquare(column, 0)!.DestroyBlock(mechanicHit: MechanicHits.New(MechanicHitKind.PowerUp, -1)));
        }
        // A fade that is under way gives an alpha between the two bounds. If the second hit showed
        // the part again, the alpha would be back near 1.
        Assert.InRange(game.RunInWorld(() => game.World.Scenes.FindObject(partName)!.Get<SpriteRenderer>()!.Color.A), 0.1f, 0.7f);
    }

    /// <summary>Draws a frame with the fragments of the hit object. If the drawing fails, the game logs an error, which the test finds at the end.</summary>
    private static void DrawOneFrame(TestLevel game)
    {
        // The surface is a sixteenth of the screen in each direction, which is enough to run the
        // drawing code cheaply.
        using var surface = SKSurface.Create(new SKImageInfo(45, 80, SKColorType.Rgba8888, SKAlphaType.Premul));
        game.RunInWorld(() => game.World.WorldRenderer.SetSurface(surface, null, new Vector2(720, 1280)));
        game.World.RunFrame();
        // The surface is disposed when this method returns, so the renderer must let go of it
        // before the next frame.
        game.RunInWorld(() => game.World.WorldRenderer.SetSurface(null, null, new Vector2(720, 1280)));
    }

    private static void AssertObjectHasVisibleSprites(TestLevel game, MechanicInstance owner)
    {
        // A completed object may already have lost its sprites, and a destroyed one can't be asked
        // for them.
        if (!owner.Exists() || owner.IsComplete) return;
        var activeRenderers = game.RunInWorld(() => owner.Object.GetAllComponents<SpriteRenderer>().FindAll(static renderer => renderer.IsActive));
        // A sprite without a sheet is accepted only if it is the plain "white" one.
        Assert.All(activeRenderers, renderer => Assert.True(renderer.Sprite is { Sheet: not null } or { Name: "white" },
            $"{renderer.Object.Name} is empty at step {owner.State.Progress}"));
        // Assert.All passes on an empty list, so this check catches an object that shows nothing.
        // Meshes count too, for objects not drawn with sprites.
        Assert.True(activeRenderers.Count + game.RunInWorld(() => owner.Object.GetAllComponents<MeshRenderer>().Count) > 0);
    }

    private static void HitObjectInNewTurn(LevelManager manager, MechanicInstance owner)
    {
        // A new move number makes the hit belong to a later turn than the previous one.
        manager.moveID++;
        // A special piece is preferred; objects that refuse it get a match in their required
        // colour, or in colour 0 if RequiredColor is negative.
        var kind = owner.State.CanAccept(MechanicHitKind.PowerUp, -1, isAdjacent: false) ? MechanicHitKind.PowerUp : MechanicHitKind.Match;
        var hit = MechanicHits.New(kind, Math.Max(0, owner.State.RequiredColor)).AsAdjacent();
        // All cells of the object receive the same hit, hence the same event, so an object that
        // counts as a whole advances by one step while one that counts by cell can advance in
        // several.
        foreach (var cell in manager.field!.squaresArray)
        {
            if (cell.Mechanic == owner && owner.IsTargetCell(cell)) owner.ReceiveAt(cell, hit);
        }
        // Closed objects get the end of their turn reported, since some open again only as turns
        // pass. The object may be gone after the hits, so Exists comes first.
        if (owner.Exists() && !owner.State.IsOpen) owner.EndTurn(manager.moveID);
    }

    [Fact]
    public void Images_and_skins_of_objects_do_not_change_how_the_level_plays()
    {
        var text = content.FindText("Levels/Level_20134")!;
        Assert.Equal(PlayLevelAndDescribeResult(text, content), PlayLevelAndDescribeResult(text, Assets.Open(AssetLoadingMode.Images1x)));
        Assert.NotEmpty(levelTextsByObjectSkin);
        // Removing " skin=..." from the text gives the same level in its plain look, which must
        // play out identically.
        Assert.All(levelTextsByObjectSkin.Values.Distinct(),
            static level => Assert.Equal(
                PlayLevelAndDescribeResult(Regex.Replace(level, @" skin=\w+", ""), content), PlayLevelAndDescribeResult(level, content)));
    }

    /// <summary>
    /// Seed 5 makes both runs try the same moves, up to 15 of them. The frame number is part of the
    /// result, so an animation that merely takes longer with a skin shows up as a difference, even
    /// if score and board agree.
    /// </summary>
    private static string PlayLevelAndDescribeResult(string levelText, Assets assets)
    {
        using var game = new TestLevel(levelText, 5, assets).Start();
        var player = new RandomMovePlayer(game, 5);
        for (var move = 0; move < 15 && player.TryMakeRandomMove(); move++)
        {
            game.World.RunFrame();
            game.WaitUntilBoardSettles();
        }
        return $"{game.World.Clock.FrameNumber} {game.RunInWorld(() => LevelManager.Score)} {game.RunInWorld(() => player.BoardAsText)}";
    }
}
