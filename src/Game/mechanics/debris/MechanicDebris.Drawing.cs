using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>What is seen of the pieces: shards in a mesh for each sheet, which different things have of their own, all others one by one.</summary>
public sealed partial class MechanicDebris
{
    private readonly Dictionary<Sheet, Mesh> shards = [];

    public override void Draw(Painter painter)
    {
        var now = (float)World.Current.Clock.Time;
        var view = painter.Transform;
        foreach (var mesh in shards.Values) mesh.Clear();
        for (var kind = PieceKind.Fragment; kind <= PieceKind.Impact; kind++)
        {
            foreach (ref readonly var piece in pieces.AsSpan())
            {
                var age = now - piece.Started;
                if (piece.Kind != kind || age < 0 || IsFree(piece, now)) continue;
                if (kind != PieceKind.Shard) DrawPiece(painter, view, piece, age);
                else AddShard(piece, age);
            }
            painter.Transform = view;
            if (kind != PieceKind.Shard) continue;
            foreach (var (sheet, mesh) in shards)
            {
                if (!mesh.IsEmpty) painter.Mesh(mesh, sheet, Color.White);
            }
        }
    }

    private static Vector2 PositionOf(in Piece piece, float age)
    {
        var place = piece.Origin + piece.Velocity * (age * (1 - 0.25f * age / piece.Duration));
        if (piece.Kind is PieceKind.Fragment or PieceKind.Shard) place.Y -= piece.Gravity * age * age / 2;
        if (piece.Kind == PieceKind.Fragment) place.X += piece.Flutter * (MathF.Sin(piece.Phase + 16 * age) - MathF.Sin(piece.Phase));
        return place;
    }

    /// <summary>What is left of its opacity, and its size as a share of the full one.</summary>
    private static (float Alpha, float Scale) OpacityAndScaleOf(PieceKind kind, float a)
    {
        var late = a < 0.48f ? 1 : (1 - a) / 0.52f;
        return kind switch
        {
            PieceKind.Dust => (0.38f * (1 - a), 0.6f + 0.9f * a),
            PieceKind.Impact => (1 - a, 1 - 0.6f * a),
            PieceKind.Shockwave => (0.32f * (1 - a), 0.3f + 0.85f * (1 - (1 - a) * (1 - a))),
            PieceKind.Sparkle => (late, 0.6f + 0.6f * MathF.Sin(MathF.PI * a)),
            PieceKind.Shard => (late, 1 - 0.45f * a * a),
            _ => (late, 1 - 0.32f * a),
        };
    }

    private static void DrawPiece(Painter painter, in Matrix3x2 view, in Piece piece, float age)
    {
        var a = age / piece.Duration;
        var (alpha, scale) = OpacityAndScaleOf(piece.Kind, a);
        var half = piece.Sprite.WorldSize * (MechanicView.ScaleForLength(piece.Sprite, piece.Size * scale) / 2);
        if (piece is { Kind: PieceKind.Fragment, Material: MechanicBreakMaterial.Honey })
        {
            var wobble = 1 + 0.18f * MathF.Sin(MathF.PI * a);
            half *= new Vector2(1 / wobble, wobble);
        }
        painter.Transform = RotationOf(piece, age) * Matrix3x2.CreateTranslation(PositionOf(piece, age)) * view;
        painter.Sprite(piece.Sprite, new SKRect(-half.X, half.Y, half.X, -half.Y), Color.White.WithAlpha(alpha));
    }

    private static Matrix3x2 RotationOf(in Piece piece, float age) => Matrix3x2.CreateRotation((piece.Rotation + piece.Spin * age) * (MathF.PI / 180));

    // ---- shards

    private static readonly Vector2[] softOutline =
    [
        new(0.15f, 0), new(0.5f, 0.14f), new(0.85f, 0.3f), new(0.98f, 0.55f), new(1, 0.74f), new(0.82f, 0.9f),
        new(0.59f, 1), new(0.4f, 0.89f), new(0.2f, 0.71f), new(0.05f, 0.45f), new(0, 0.2f),
    ];

    private static readonly Vector2[] sharpOutline =
    [
        new(0, 0.35f), new(0.22f, 0), new(0.68f, 0.12f), new(1, 0.42f), new(0.78f, 0.6f), new(0.86f, 1), new(0.3f, 0.86f),
    ];

    /// <summary>A piece of the broken picture, torn or splintered.</summary>
    private void AddShard(in Piece piece, float age)
    {
        var sheet = piece.Sprite.Sheet!;
        if (!shards.TryGetValue(sheet, out var mesh)) shards[sheet] = mesh = new Mesh();
        var isSoft = piece.Material is MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal
            or MechanicBreakMaterial.Honey or MechanicBreakMaterial.Foam;
        var outline = isSoft ? softOutline : sharpOutline;
        var (alpha, scale) = OpacityAndScaleOf(PieceKind.Shard, age / piece.Duration);
        var size = piece.Sprite.WorldSize * Vector2.Abs(piece.Window.Size);
        size *= piece.Size * scale / MathF.Max(size.X, size.Y);
        var place = RotationOf(piece, age) * Matrix3x2.CreateTranslation(PositionOf(piece, age));
        SKColor color = Color.White.WithAlpha(alpha);

        var first = mesh.VertexCount;
        Add(piece, new Vector2(0.5f), color);
        foreach (var point in outline) Add(piece, point, color);
        // A thin ring that ends in nothing keeps the edge smooth.
        foreach (var point in outline) Add(piece, point, color.WithAlpha(0), 1.07f);
        for (var i = 0; i < outline.Length; i++)
        {
            var here = first + 1 + i;
            var next = first + 1 + (i + 1) % outline.Length;
            mesh.Triangle(first, here, next);
            mesh.Quad(here, next, next + outline.Length, here + outline.Length);
        }

        void Add(in Piece piece, Vector2 point, SKColor color, float grown = 1) =>
            mesh.Add(Vector2.Transform((point - new Vector2(0.5f)) * size * grown, place), piece.Sprite.Uv(piece.Window.PointAt(point)), color);
    }
}
