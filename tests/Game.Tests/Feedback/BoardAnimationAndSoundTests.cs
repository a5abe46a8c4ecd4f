/*
 * Tests what a player sees and hears when pieces are hit, combined, collected or touched. Each
 * test opens its own board, acts on it through RunInWorld or Swap, and lets game time pass before
 * it looks at the result. Pictures are checked through BeforeRender callbacks or the pixels of a
 * Skia surface, sounds through a SoundRecorder set as the sound device. The last test reads the
 * report files that the game writes about misplaced sprites.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Specials;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Feedback;

public class BoardAnimationAndSoundTests
{
    [Fact]
    public void An_explosion_shakes_the_drawn_image_but_leaves_the_camera_position_unchanged()
    {
        using var game = SpecialPieceTestBoard.Open();
        game.RunInWorld(() =>
        {
            var camera = game.Manager.BoardCamera!;
            var (restPosition, renderedOffsets) = (camera.Object.Position, new List<Vector2>());
            DestructionJuice.Impact(game.Field.GetSquare(0, 4), true, JuiceImpactKind.Bomb, 2);
            // The callback reads the position while a frame is being rendered, the only time the
            // shake shows. Read between frames, as in the assertion after the run, the camera is
            // at rest.
            camera.BeforeRender.Add(() => renderedOffsets.Add(camera.Object.Position - restPosition));
            World.Current.RunForSeconds(0.5f);
            Assert.Equal(restPosition, camera.Object.Position);
            // The camera first jumps up and to the right. Then it swings down and to the left, past its rest position, and finally returns to this position.
            Assert.True(renderedOffsets[0] is { X: > 0.03f, Y: > 0.1f });
            Assert.Contains(renderedOffsets, static offset => offset is { X: < 0, Y: < 0 });
            // The last frame must be exactly at rest, so the whole shake has to fit into the half
            // second.
            Assert.Equal(default, renderedOffsets[^1]);
        });
    }

    [Fact]
    public void Repeated_impacts_get_louder_but_simultaneous_impact_sounds_are_limited()
    {
        using var game = SpecialPieceTestBoard.Open();
        JuiceImpact PlayImpact(bool isCombo) => game.RunInWorld(() => DestructionJuice.Impact(game.Field.GetSquare(4, 4), isCombo, JuiceImpactKind.Flyer, 1));
        // A first impact has neutral gain and pitch. The later ones build on it, so the order and
        // the pauses in this test matter.
        Assert.Equal((1, 1, true), GetSoundValues(PlayImpact(false)));
        game.World.RunForSeconds(0.03f);
        Assert.True(PlayImpact(true).SoundAllowed);
        // No time passes between this impact and the one before, so its sound is refused.
        Assert.False(PlayImpact(true).SoundAllowed);
        game.World.RunForSeconds(0.2f);
        // This fourth impact is no combo, like the first, yet it is louder and higher because of
        // the impacts shortly before it.
        Assert.Equal((1.12f, 1.028f, true), GetSoundValues(PlayImpact(false)));

        static (float, float, bool) GetSoundValues(JuiceImpact impact) => (impact.Gain, impact.Pitch, impact.SoundAllowed);
    }

    [Fact]
    public void Only_the_board_camera_shows_the_animation_of_two_combined_special_pieces()
    {
        using var game = SpecialPieceTestBoard.Open();
        var (firstPiece, secondPiece) = (game.SetPiece(4, 4, PACKAGE, 1), game.SetPiece(5, 4, HORIZONTAL_STRIPED, 2));
        game.AddPossibleMove();
        game.RunInWorld(() =>
        {
            var otherCamera = World.Current.Scenes.Add(new SceneObject("other eye")).Add(new Camera { DrawOrder = -1 });
            var (hiddenForBoardCamera, hiddenForOtherCamera) = (0, 0);
            // The counters add up over all rendered frames. The 24 expected below is therefore a
            // sum over 0.2 seconds, not a number of sprites.
            game.Manager.BoardCamera!.BeforeRender.Add(() => hiddenForBoardCamera += CountHiddenSprites());
            otherCamera.BeforeRender.Add(() => hiddenForOtherCamera += CountHiddenSprites());
            var positions = (firstPiece.Object.WorldPosition, secondPiece.Object.WorldPosition);
            Assert.NotNull(JuiceCombo24.BeginPair(firstPiece, secondPiece));
            World.Current.RunForSeconds(0.2f);
            // The third value is counted after the run: outside rendering the pieces' own sprites
            // must be enabled again.
            Assert.Equal((24, 0, 0), (hiddenForBoardCamera, hiddenForOtherCamera, CountHiddenSprites()));
            Assert.Equal(positions, (firstPiece.Object.WorldPosition, secondPiece.Object.WorldPosition));
        });

        int CountHiddenSprites() => firstPiece.GetSpriteRenderers().Concat(secondPiece.GetSpriteRenderers()).Count(static renderer => !renderer.Enabled);
    }

    [Fact]
    public void Two_combined_colour_bombs_stay_bright_while_the_rest_of_the_board_is_darkened()
    {
        using var surface = SKSurface.Create(new SKImageInfo(720, 1280, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var game = SpecialPieceTestBoard.Open(assets: Assets.Open(AssetLoadingMode.Images1x)).AddPossibleMove();
        // The surface has to be set before the swap, since the test later reads the pixels that
        // the world has drawn onto it.
        game.RunInWorld(() => World.Current.WorldRenderer.SetSurface(surface, null, new Vector2(720, 1280)));
        foreach (var col in (int[])[4, 5]) game.SetPiece(col, 4, MULTICOLOR, 0);
        game.Swap(4, 4, Vector2.UnitX);
        game.World.RunForSeconds(0.35f);
        game.RunInWorld(() =>
        {
            Vector2 GetScreenPosition(int col) => game.Manager.BoardCamera!.WorldToScreen(game.Field.GetSquare(col, 4)!.Object.WorldPosition);
            // Columns 4 and 5 are neighbours, so the distance between them on the screen is the
            // width of one cell.
            var cellWidth = GetScreenPosition(5).X - GetScreenPosition(4).X;
            using var pixels = surface.PeekPixels();
            // Scans one row of pixels from column 2 to column 8, which leaves darkened pieces on
            // both sides of the bombs. A red value above 150 counts as bright.
            var brightPixels = Enumerable.Range((int)GetScreenPosition(2).X, (int)(6 * cellWidth))
                .Where(x => pixels.GetPixelColor(x, (int)GetScreenPosition(5).Y).Red > 150).ToArray();
            // Measures from the first bright pixel to the last. With cells 80 pixels wide the span
            // must be 120 to 160 pixels: a single bright bomb would stay below that, and a bright
            // neighbour would exceed it.
            Assert.InRange((brightPixels[^1] - brightPixels[0]) / cellWidth, 1.5f, 2);
        });
    }

    /// <summary>
    /// Writes down the sounds that the game starts instead of playing them. A test passes the name
    /// prefixes of the sounds that it doesn't care about.
    /// </summary>
    private sealed class SoundRecorder(params string[] ignoredPrefixes) : ISoundDevice
    {
        public List<string> PlayedSounds { get; } = [];

        public IPlayingSound? Start(SoundClip clip, bool loop, float volume, float pitch, float from)
        {
            // Loops are left out, and the pitch is rounded to two decimals so that tests can
            // compare plain text.
            if (!loop && !ignoredPrefixes.Any(clip.Name.StartsWith)) PlayedSounds.Add($"{clip.Name} {pitch:0.00}");
            return null;
        }
    }

    [Fact]
    public void Every_special_piece_and_every_pair_of_special_pieces_has_its_own_sound()
    {
        // Index 0 stands for no partner, so the loops below cover each special piece alone and
        // each pair once: 2 + 3 + 4 + 5 = 14 boards.
        ItemsTypes[] pieceTypes = [NONE, HORIZONTAL_STRIPED, PACKAGE, MULTICOLOR, MARMALADE];
        var sounds = new List<string>();
        for (var dragged = 1; dragged < pieceTypes.Length; dragged++)
        {
            for (var partner = 0; partner <= dragged; partner++)
            {
                using var game = SpecialPieceTestBoard.Open();
                var piece = game.SetPiece(4, 4, pieceTypes[dragged], 1);
                if (partner > 0) game.SetPiece(5, 4, pieceTypes[partner], 2);
                var recorder = new SoundRecorder("destroy_", "drop_");
                game.World.SoundPlayer.Device = recorder;
                // A colour bomb without a partner is swapped with the ordinary piece beside it;
                // the other single pieces are destroyed directly.
                if (partner > 0 || piece.currentType == MULTICOLOR) game.Swap(4, 4, Vector2.UnitX);
                else game.RunInWorld(() => piece.DestroyItem(true));
                game.World.RunForSeconds(0.6f);
                // All sounds of one case become one text, so two cases may share a clip as long as
                // the order, the pitch or another clip differs.
                sounds.Add(string.Join(", ", recorder.PlayedSounds));
            }
        }
        // An empty text would mean that a case made no sound of its own.
        Assert.DoesNotContain("", sounds);
        Assert.Equal(sounds.Distinct(), sounds);
    }

    [Fact]
    public void The_match_sound_gets_higher_with_each_cascade_step_and_resets_on_a_new_move()
    {
        using var game = SpecialPieceTestBoard.Open().AddPossibleMove();
        var recorder = new SoundRecorder("drop_");
        game.World.SoundPlayer.Device = recorder;
        foreach (var move in (int[])[0, 0, 0, 1])
        {
            game.RunInWorld(() =>
            {
                // Only the last round starts a new move; the first three are cascade steps of the
                // same one.
                game.Manager.moveID += move;
                // Three pieces destroyed at once must give one sound: twelve calls lead to four
                // recorded entries.
                for (var sweet = 0; sweet < 3; sweet++) SoundBase.Instance.PlayPieceDestroyedSound();
            });
            game.World.RunForSeconds(0.4f);
        }
        // The last four characters are the pitch. The new move falls back to 1.12, not to the 1.00
        // of the very first sound.
        Assert.Equal(["1.00", "1.12", "1.26", "1.12"], recorder.PlayedSounds.Select(static sound => sound[^4..]));
    }

    [Fact]
    public void The_collection_sound_gets_higher_in_quick_succession_and_resets_after_a_pause()
    {
        using var game = SpecialPieceTestBoard.Open();
        var recorder = new SoundRecorder("noMatch", "swish_");
        game.World.SoundPlayer.Device = recorder;
        // Each pause follows its arrival, so the two seconds after the third one make the fourth
        // start again at 1.00.
        foreach (var pause in (float[])[0.3f, 0.3f, 2, 0.3f])
        {
            game.RunInWorld(MechanicCollectSound.Arrival);
            game.World.RunForSeconds(pause);
        }
        Assert.Equal(["getStarIngr 1.00", "getStarIngr 1.12", "getStarIngr 1.26", "getStarIngr 1.00"], recorder.PlayedSounds);
    }

    [Fact]
    public void Touching_a_piece_without_swapping_it_plays_the_touch_sound()
    {
        using var game = SpecialPieceTestBoard.Open();
        var recorder = new SoundRecorder("destroy_", "drop_", "swish_");
        game.World.SoundPlayer.Device = recorder;
        // A swap without a direction is a touch. The real swap further down must not add a second
        // touch sound.
        game.Swap(4, 4, Vector2.Zero);
        game.World.RunForSeconds(0.5f);
        game.Swap(4, 4, Vector2.UnitX);
        game.World.RunForSeconds(0.2f);
        Assert.Equal(["touch 1.00"], recorder.PlayedSounds);
    }

    [Fact]
    public void At_most_four_reports_about_misplaced_sprites_are_written()
    {
        using var game = SpecialPieceTestBoard.Open().AddPossibleMove();
        var piece = game.Field.GetSquare(4, 4)!.Item!;
        // Moves only the picture by two units; the piece itself still belongs to its cell.
        game.RunInWorld(() => piece.GetSpriteRenderer()!.Object.Position += new Vector2(2, 0));
        game.World.RunForSeconds(6);
        var file = Path.Combine(game.World.DataFolder, "Brenmar_Juice39_Board_1.txt");
        // Six seconds are too short for a report, nine are enough, so a passing displacement isn't
        // reported.
        Assert.False(File.Exists(file));
        game.World.RunForSeconds(3);
        Assert.Contains("cell=4,4", File.ReadLines(file).Single(static line => line.Contains("anomaly=True")));
        // The sprite stays misplaced for 80 more seconds, but the number of files stops at four.
        game.World.RunForSeconds(80);
        Assert.Equal(4, Directory.GetFiles(game.World.DataFolder, "Brenmar_Juice39_Board_*").Length);
    }
}
