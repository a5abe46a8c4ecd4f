/*
 * Tests how the board feels to the player: the camera's recoil, the pose of a combined pair, and
 * the sounds that rise or hold back. SpecialPieceBoard supplies a fresh world for each case; Do
 * runs code inside it, Swap acts as the player's drag, and World.Run lets game time pass. What is
 * drawn is read in BeforeRender callbacks or from pixels, what is heard comes from a
 * SoundRecorder. The recorder has to be set before the action whose sounds are compared.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Specials;
using static Tarnvik.Pieces.ItemsTypes;

namespace Tarnvik.Game.Tests.Feedback;

public class BoardFeelTests
{
    [Fact]
    public void The_board_gives_way_only_in_the_picture()
    {
        using var game = SpecialPieceBoard.Open();
        game.Do(() =>
        {
            var camera = game.Manager.BoardCamera!;
            var (rest, seen) = (camera.Object.Position, new List<Vector2>());
            DestructionJuice.Impact(game.Field.GetSquare(0, 4), true, JuiceImpactKind.Bomb, 2);
            // Added after the impact but before the run, so the first entry is the first frame
            // that shows the recoil.
            camera.BeforeRender.Add(() => seen.Add(camera.Object.Position - rest));
            World.Current.Run(0.5f);
            // Game code that reads the camera between frames must not notice the recoil, or
            // touches and positions worked out from it would shift.
            Assert.Equal(rest, camera.Object.Position);
            // An impact on the left pushes the board down and to the left: the camera looks from above and from the right.
            Assert.True(seen[0] is { X: > 0.03f, Y: > 0.1f });
            Assert.Contains(seen, static offset => offset is { X: < 0, Y: < 0 });
            // The recoil has to end within the half second and leave no remainder.
            Assert.Equal(default, seen[^1]);
        });
    }

    [Fact]
    public void Impacts_escalate_and_don_t_shout_each_other_down()
    {
        using var game = SpecialPieceBoard.Open();
        // All strikes hit the same cell with the same strength, so differences in the result come
        // only from the combo flag and the time between them.
        JuiceImpact Strike(bool combo) => game.Do(() => DestructionJuice.Impact(game.Field.GetSquare(4, 4), combo, JuiceImpactKind.Flyer, 1));
        Assert.Equal((1, 1, true), Heard(Strike(false)));
        game.World.Run(0.03f);
        Assert.True(Strike(true).SoundAllowed);
        // Follows the previous strike without any time between, and only its sound is held back:
        // the call still returns an impact.
        Assert.False(Strike(true).SoundAllowed);
        game.World.Run(0.2f);
        // Even without the combo flag the gain has risen from 1 to 1.12, because the earlier
        // strikes still count after 0.2 seconds.
        Assert.Equal((1.12f, 1.028f, true), Heard(Strike(false)));

        static (float, float, bool) Heard(JuiceImpact impact) => (impact.Gain, impact.Pitch, impact.SoundAllowed);
    }

    [Fact]
    public void A_pair_poses_for_the_player_and_stays_where_it_is_for_the_game()
    {
        using var game = SpecialPieceBoard.Open();
        var (a, b) = (game.SetPiece(4, 4, PACKAGE, 1), game.SetPiece(5, 4, HORIZONTAL_STRIPED, 2));
        game.WithPossibleMove();
        game.Do(() =>
        {
            // A second camera in the same world shows whether the pose leaks into views other than
            // the player's.
            var other = World.Current.Scenes.Add(new SceneObject("other eye")).Add(new Camera { Order = -1 });
            var (player, stranger) = (0, 0);
            // Adds the number of hidden sprites for each frame, so the value grows with the length
            // of the run.
            game.Manager.BoardCamera!.BeforeRender.Add(() => player += Hidden());
            other.BeforeRender.Add(() => stranger += Hidden());
            var places = (a.Object.WorldPosition, b.Object.WorldPosition);
            Assert.NotNull(JuiceCombo24.BeginPair(a, b));
            World.Current.Run(0.2f);
            // The real sprites are hidden only while the board camera renders. The other camera
            // sees them as usual, and so does code that runs after the frame.
            Assert.Equal((24, 0, 0), (player, stranger, Hidden()));
            Assert.Equal(places, (a.Object.WorldPosition, b.Object.WorldPosition));
        });

        int Hidden() => a.GetSpriteRenderers().Concat(b.GetSpriteRenderers()).Count(static picture => !picture.Enabled);
    }

    [Fact]
    public void Of_two_colour_bombs_that_pose_in_the_dark_both_are_seen()
    {
        using var picture = SKSurface.Create(new SKImageInfo(720, 1280, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var game = SpecialPieceBoard.Open(assets: Assets.Open(AssetMode.Pictures1x)).WithPossibleMove();
        // The target must be there before time passes, because the assertions read the pixels of
        // the last frame drawn.
        game.Do(() => World.Current.Stage.SetTarget(picture, null, new Vector2(720, 1280)));
        foreach (var col in (int[])[4, 5]) game.SetPiece(col, 4, MULTICOLOR, 0);
        game.Swap(4, 4, Vector2.UnitX);
        // The picture is taken 0.35 seconds after the swap, while the two bombs are still posing.
        game.World.Run(0.35f);
        game.Do(() =>
        {
            Vector2 Seen(int col) => game.Manager.BoardCamera!.ToScreen(game.Field.GetSquare(col, 4)!.Object.WorldPosition);
            // The width of a cell in pixels is taken from two neighbouring columns, so the test
            // doesn't depend on the camera's zoom.
            var cell = Seen(5).X - Seen(4).X;
            using var pixels = picture.PeekPixels();
            // Looks along the row of the bombs over six cell widths, starting at column 2. If
            // nothing were bright, the array would be empty and the next line would throw.
            var lit = Enumerable.Range((int)Seen(2).X, (int)(6 * cell)).Where(x => pixels.GetPixelColor(x, (int)Seen(5).Y).Red > 150).ToArray();
            // Two bombs side by side cover almost two cells. One alone gives about 1 at most, and
            // three bright pieces in a row more than 2.
            Assert.InRange((lit[^1] - lit[0]) / cell, 1.5f, 2);
        });
    }

    /// <summary>
    /// Stands in for the sound device and keeps a list of names and pitches. Sounds whose names
    /// begin with one of the given prefixes are dropped, so that ordinary destroying and falling
    /// don't blur a comparison.
    /// </summary>
    private sealed class SoundRecorder(params string[] deafTo) : ISoundDevice
    {
        public List<string> PlayedSounds { get; } = [];

        public ISoundVoice? Start(SoundClip clip, bool loop, float volume, float pitch, float from)
        {
            if (!loop && !deafTo.Any(clip.Name.StartsWith)) PlayedSounds.Add($"{clip.Name} {pitch:0.00}");
            // Nothing is played, so there is no voice to hand back.
            return null;
        }
    }

    [Fact]
    public void Every_special_piece_and_every_pair_is_known_by_its_sound()
    {
        ItemsTypes[] kinds = [NONE, HORIZONTAL_STRIPED, PACKAGE, MULTICOLOR, MARMALADE];
        var sounds = new List<string>();
        for (var dragged = 1; dragged < kinds.Length; dragged++)
        {
            // The partner never comes later in the list than the dragged piece, so a pair is tried
            // in one order only; partner 0 means the piece acts alone.
            for (var partner = 0; partner <= dragged; partner++)
            {
                using var game = SpecialPieceBoard.Open();
                var piece = game.SetPiece(4, 4, kinds[dragged], 1);
                if (partner > 0) game.SetPiece(5, 4, kinds[partner], 2);
                var ear = new SoundRecorder("destroy_", "drop_");
                game.World.Sound.Device = ear;
                // Of the single pieces only the colour bomb needs a swap, here with the ordinary
                // sweet to its right. The others are set off by DestroyItem.
                if (partner > 0 || piece.currentType == MULTICOLOR) game.Swap(4, 4, Vector2.UnitX);
                else game.Do(() => piece.DestroyItem(true));
                game.World.Run(0.6f);
                sounds.Add(string.Join(", ", ear.PlayedSounds));
            }
        }
        Assert.DoesNotContain("", sounds);
        // Distinct drops repeated texts, so the two lists are equal only if no two cases sound the
        // same.
        Assert.Equal(sounds.Distinct(), sounds);
    }

    [Fact]
    public void A_cascade_climbs_wave_by_wave_and_each_move_begins_below()
    {
        using var game = SpecialPieceBoard.Open().WithPossibleMove();
        var ear = new SoundRecorder("drop_");
        game.World.Sound.Device = ear;
        foreach (var move in (int[])[0, 0, 0, 1])
        {
            game.Do(() =>
            {
                game.Manager.moveID += move;
                // The three calls come at one moment and must be heard as one sound, otherwise the
                // list below would have more than four entries.
                for (var sweet = 0; sweet < 3; sweet++) SoundBase.Instance.PlayDestroy();
            });
            game.World.Run(0.4f);
        }
        // Within one move the pitch climbs from wave to wave. The next move starts lower than the
        // last wave, at 1.12.
        Assert.Equal(["1.00", "1.12", "1.26", "1.12"], ear.PlayedSounds.Select(static sound => sound[^4..]));
    }

    [Fact]
    public void A_row_of_what_comes_home_climbs_and_the_next_begins_below()
    {
        using var game = SpecialPieceBoard.Open();
        var ear = new SoundRecorder("noMatch", "swish_");
        game.World.Sound.Device = ear;
        // The pause comes after the sound, so it is the third value that separates the last
        // arrival from the row before it.
        foreach (var pause in (float[])[0.3f, 0.3f, 2, 0.3f])
        {
            game.Do(MechanicCollectSound.Arrival);
            game.World.Run(pause);
        }
        Assert.Equal(["getStarIngr 1.00", "getStarIngr 1.12", "getStarIngr 1.26", "getStarIngr 1.00"], ear.PlayedSounds);
    }

    [Fact]
    public void A_sweet_that_is_touched_and_not_swapped_answers()
    {
        using var game = SpecialPieceBoard.Open();
        var ear = new SoundRecorder("destroy_", "drop_", "swish_");
        game.World.Sound.Device = ear;
        // A zero direction touches the piece without moving it; the second call is a real swap and
        // must stay without the touch sound.
        game.Swap(4, 4, Vector2.Zero);
        game.World.Run(0.5f);
        game.Swap(4, 4, Vector2.UnitX);
        game.World.Run(0.2f);
        Assert.Equal(["touch 1.00"], ear.PlayedSounds);
    }

    [Fact]
    public void A_cell_that_stays_wrong_is_written_down_once_in_a_while()
    {
        using var game = SpecialPieceBoard.Open().WithPossibleMove();
        var piece = game.Field.GetSquare(4, 4)!.Item!;
        // Shifts the sprite's object and not the piece, so picture and cell disagree for the rest
        // of the test.
        game.Do(() => piece.GetSpriteRenderer()!.Object.Position += new Vector2(2, 0));
        game.World.Run(6);
        var file = Path.Combine(game.World.DataFolder, "Brenmar_Juice39_Board_1.txt");
        // The fault has to last: nothing is written after six seconds, but the first file is there
        // after nine.
        Assert.False(File.Exists(file));
        game.World.Run(3);
        // Single also demands that the report marks exactly one cell as wrong.
        Assert.Contains("cell=4,4", File.ReadLines(file).Single(static line => line.Contains("anomaly=True")));
        game.World.Run(80);
        // After 89 seconds in all there are four files, so a lasting fault can't fill the data
        // folder.
        Assert.Equal(4, Directory.GetFiles(game.World.DataFolder, "Brenmar_Juice39_Board_*").Length);
    }
}
