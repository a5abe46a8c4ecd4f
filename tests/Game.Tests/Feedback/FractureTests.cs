/*
 * Checks how a sprite is broken into four parts and when a bomb blast scatters the sweets around
 * it. The geometry tests build parts from made-up sprites and measure them with a polygon area
 * helper. The blast test needs a real board with pictures and a drawing target, and sends its
 * requests within one frame, because the limit on blasts counts per frame.
 */
using SkiaSharp;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.Feedback;

public class FractureTests
{
    [Theory]
    [InlineData("heart", 128, 128, 0.5f, 0.5f)]
    [InlineData("plank", 300, 40, 0, 1)]
    public void The_parts_are_the_whole_picture(string name, float width, float height, float pivotX, float pivotY)
    {
        var sprite = Sprite.Make(name, new Vector2(width, height), pivot: new Vector2(pivotX, pivotY));
        var parts = JuiceFractureGeometry.Build(sprite);

        // Equal areas mean that the parts neither overlap in sum nor leave a gap, whatever the
        // pivot. The range below also rules out slivers under 5% and parts larger than half the
        // picture.
        Assert.Equal(sprite.WorldSize.X * sprite.WorldSize.Y, parts.Sum(static part => AreaOf(part!)), 4);
        Assert.All(parts, part => Assert.InRange(AreaOf(part!) / (sprite.WorldSize.X * sprite.WorldSize.Y), 0.05f, 0.5f));
        // Bit 0 is the right side, bit 1 the upper one.
        Assert.True(parts[0]!.Center.X < parts[1]!.Center.X && parts[2]!.Center.X < parts[3]!.Center.X);
        Assert.True(parts[0]!.Center.Y < parts[2]!.Center.Y && parts[1]!.Center.Y < parts[3]!.Center.Y);
    }

    [Fact]
    public void The_name_decides_which_way_the_cracks_lean()
    {
        // The centre of part 0 moves with the slant of the cracks, so its X stands for the
        // direction.
        float Lean(string name) => JuiceFractureGeometry.Build(Sprite.Make(name, new Vector2(100)))[0]!.Center.X;
        var ways = Enumerable.Range(1, 6).Select(static color => $"item_0{color}").Select(Lean).ToArray();
        // Six names yield just two values, one for each direction. The repeated call for item_01
        // shows that the same name gives the same result again.
        Assert.Equal(2, ways.Distinct().Count());
        Assert.Equal(Lean("item_01"), ways[0]);
    }

    [Fact]
    public void Without_pressure_waves_a_bomb_has_a_blast_that_scatters_the_sweets_within_it()
    {
        using var picture = SKSurface.Create(new SKImageInfo(90, 160, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var game = SpecialPieceBoard.Open(assets: Assets.Open(AssetMode.Pictures1x)).WithPossibleMove();
        var visuals = game.Do(() => DestructionJuiceVisuals.Ensure(game.Field)!);
        Vector2 At(int col) => game.Field.GetSquare(col, 4)!.Object.WorldPosition;
        bool Scatters(int col) => game.Do(() => visuals.CandyFracture(World.Current.Assets.Sprite("item_01"), At(col)));
        game.Do(() =>
        {
            World.Current.Stage.SetTarget(picture, null, new Vector2(720, 1280));
            DestructionJuice.Settings = new DestructionJuiceSettings { layeredBombBlast = false };
            // The radius is one and a half cells. Column 3 is one cell from the blast at 2 and
            // scatters; column 5 is three cells away and does not. Column 8 lies beside the blast
            // at 7, which was requested third. That request is still answered with true.
            foreach (var col in (int[])[2, 1, 7]) Assert.True(visuals.Bomb(At(col), 1.5f * Vector2.Distance(At(0), At(1)), combo: false));
        });
        // A third blast in one frame is not seen, and none scatters for long.
        Assert.Equal((true, false, false), (Scatters(3), Scatters(5), Scatters(8)));
        game.World.Run(0.2f);
        Assert.False(Scatters(3));
        game.AssertBoardSettles();
    }

    /// <summary>
    /// Uses the shoelace formula, with the modulo joining the last corner to the first. For the
    /// unit square (0,0), (1,0), (1,1), (0,1) the terms are 0, 1, 1, 0, so twice is 2 and the area
    /// 1. Abs makes the winding direction irrelevant, but the corners must follow the outline in
    /// order.
    /// </summary>
    private static float AreaOf(JuiceFractureGeometry.Part part)
    {
        var twice = 0f;
        for (var i = 0; i < part.Corners.Length; i++)
        {
            var (a, b) = (part.Corners[i].P, part.Corners[(i + 1) % part.Corners.Length].P);
            twice += a.X * b.Y - a.Y * b.X;
        }
        return MathF.Abs(twice) / 2;
    }
}
