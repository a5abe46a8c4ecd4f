namespace Tarnvik.Mechanics;

/// <summary>A blind of cloth on a rail, with a hem at its free edge. It can have any size and open in any direction.</summary>
internal sealed class BlindView : RollingView
{
    /// <summary>So many pleats lie on one cell.</summary>
    private const int PleatsOnCell = 4;

    private const float Visible = 0.001f;

    private readonly SpriteRenderer[] cloth;
    private readonly SpriteRenderer rail, hem;

    public BlindView(MechanicInstance owner) : base(owner)
    {
        var simple = Skin!.simpleBlindCloth;
        var count = !simple ? Blind.Steps * PleatsOnCell : Blind.Horizontal ? Blind.Height : Blind.Width;
        cloth = [.. Enumerable.Range(0, count).Select(i => Draw(Object, Skin.blindPanel, 1, $"Blind pleat {i}"))];
        rail = Draw(Object, Skin.blindRail, 2, "Fixed blind rail");
        hem = Draw(Object, Skin.blindHem, 3, "Moving blind hem");
        // What opens sideways is drawn as if it opened upwards, and turned.
        Object.Rotation = Blind.Horizontal ? 90 : 0;
    }

    public override void Refresh()
    {
        var across = Blind.Horizontal;
        var size = new Vector2(Blind.Width, Blind.Height);
        var left = across ? size with { X = Covered } : size with { Y = Covered };
        // The covered part stays at the side the blind hangs from.
        var side = Blind.Direction is MechanicBlindDirection.Up or MechanicBlindDirection.Right ? 1 : -1;
        var shift = (size - left) / 2 * CellSize * side;
        Object.WorldPosition = Middle + shift;

        var extent = left * CellSize;
        var (length, width) = across ? (extent.X, extent.Y) : (extent.Y, extent.X);
        if (Skin!.simpleBlindCloth) HangBreadths(length, width);
        else HangPleats(length, width);

        // Turned by 90 degrees, up becomes left.
        var top = across ? -side : side;
        Fit(rail, new Vector2(0, top * length / 2), width, 0.17f);
        Fit(hem, new Vector2(0, -top * length / 2), width, 0.18f);
    }

    private void HangBreadths(float length, float width)
    {
        var breadth = width / cloth.Length;
        for (var i = 0; i < cloth.Length; i++) Hang(cloth[i], new Vector2((i + 0.5f) * breadth - width / 2, 0), new Vector2(breadth, length));
    }

    private void HangPleats(float length, float width)
    {
        var pleat = (Blind.Horizontal ? CellSize.X : CellSize.Y) / PleatsOnCell;
        for (var i = 0; i < cloth.Length; i++)
        {
            var start = i * pleat;
            var thickness = MathF.Min(pleat, length - start);
            Hang(cloth[i], new Vector2(0, length / 2 - start - thickness / 2), new Vector2(width, thickness));
        }
    }

    private static void Hang(SpriteRenderer piece, Vector2 place, Vector2 size)
    {
        piece.Enabled = size.Y > Visible;
        piece.Sliced = size;
        piece.Object.Position = place;
    }

    /// <summary>A beam keeps the shape of its ends.</summary>
    private void Fit(SpriteRenderer beam, Vector2 place, float length, float thickness)
    {
        beam.Enabled = Covered > Visible;
        var scale = thickness * CellSize.Y / MathF.Max(beam.Sprite?.WorldSize.Y ?? 1, 0.001f);
        beam.Sliced = new Vector2(length, thickness * CellSize.Y) / scale;
        beam.Object.Scale = new Vector2(scale);
        beam.Object.Position = place;
    }
}
