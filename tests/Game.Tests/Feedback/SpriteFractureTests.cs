using SkiaSharp;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.Feedback;

public class SpriteFractureTests
{
    [Theory]
    [InlineData("heart", 128, 128, 0.5f, 0.5f)]
    [InlineData("plank", 300, 40, 0, 1)]
    public void The_fragments_of_a_sprite_together_cover_the_whole_sprite(string spriteName, float width, float height, float pivotX, float pivotY)
    {
        var sprite = Sprite.Create(spriteName, new Vector2(width, height), pivot: new Vector2(pivotX, pivotY));
        var fragments = JuiceFractureGeometry.Build(sprite);

        Assert.Equal(sprite.WorldSize.X * sprite.WorldSize.Y, fragments.Sum(static fragment => CalculateFragmentArea(fragment!)), 4);
        Assert.All(fragments, fragment => Assert.InRange(CalculateFragmentArea(fragment!) / (sprite.WorldSize.X * sprite.WorldSize.Y), 0.05f, 0.5f));
        // The order of the fragments is: lower left, lower right, upper left, upper right.
        Assert.True(fragments[0]!.Center.X < fragments[1]!.Center.X && fragments[2]!.Center.X < fragments[3]!.Center.X);
        Assert.True(fragments[0]!.Center.Y < fragments[2]!.Center.Y && fragments[1]!.Center.Y < fragments[3]!.Center.Y);
    }

    [Fact]
    public void The_name_of_a_sprite_determines_the_direction_of_the_cracks()
    {
        float GetFirstFragmentX(string spriteName) => JuiceFractureGeometry.Build(Sprite.Create(spriteName, new Vector2(100)))[0]!.Center.X;
        var fragmentPositions = Enumerable.Range(1, 6).Select(static color => $"item_0{color}").Select(GetFirstFragmentX).ToArray();
        Assert.Equal(2, fragmentPositions.Distinct().Count());
        Assert.Equal(GetFirstFragmentX("item_01"), fragmentPositions[0]);
    }

    [Fact]
    public void An_explosion_breaks_nearby_sweets_into_fragments_only_for_a_short_time()
    {
        using var surface = SKSurface.Create(new SKImageInfo(90, 160, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var game = SpecialPieceTestBoard.Open(assets: Assets.Open(AssetLoadingMode.Images1x)).AddPossibleMove();
        var visuals = game.RunInWorld(() => DestructionJuiceVisuals.Ensure(game.Field)!);
        Vector2 GetCellCenter(int col) => game.Field.GetSquare(col, 4)!.Object.WorldPosition;
        bool TryBreakSweet(int col) => game.RunInWorld(() => visuals.CandyFracture(World.Current.Assets.GetSprite("item_01"), GetCellCenter(col)));
        game.RunInWorld(() =>
        {
            World.Current.WorldRenderer.SetSurface(surface, null, new Vector2(720, 1280));
            DestructionJuice.Settings = new DestructionJuiceSettings { layeredBombBlast = false };
            foreach (var col in (int[])[2, 1, 7])
                Assert.True(visuals.Bomb(GetCellCenter(col), 1.5f * Vector2.Distance(GetCellCenter(0), GetCellCenter(1)), isCombo: false));
        });
        // Column 5 is too far from the explosions. The explosion near column 8 never started, because only two can start per frame.
        Assert.Equal((true, false, false), (TryBreakSweet(3), TryBreakSweet(5), TryBreakSweet(8)));
        // After a short time, the explosions no longer break sweets.
        game.World.RunForSeconds(0.2f);
        Assert.False(TryBreakSweet(3));
        game.AssertBoardSettles();
    }

    private static float CalculateFragmentArea(JuiceFractureGeometry.Part fragment)
    {
        var doubleArea = 0f;
        for (var i = 0; i < fragment.Corners.Length; i++)
        {
            var (a, b) = (fragment.Corners[i].P, fragment.Corners[(i + 1) % fragment.Corners.Length].P);
            doubleArea += a.X * b.Y - a.Y * b.X;
        }
        return MathF.Abs(doubleArea) / 2;
    }
}
