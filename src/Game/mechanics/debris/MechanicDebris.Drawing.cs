/*
 * Draws the live pieces from their age alone, so nothing is moved between frames. Draw goes
 * through the kinds from back to front: most pieces are drawn one by one with their own transform,
 * while shards are first collected by AddShardToMesh and then drawn sheet by sheet. Both ways
 * share GetPiecePosition, GetPieceRotation and GetOpacityAndScale. They divide by Duration, which
 * is why expired and unused slots must be filtered out first.
 */
using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>
/// Draws the debris of broken objects, such as dust and shards. Shards from the same sprite sheet are combined into one mesh, so that one call draws them all.
/// </summary>
public sealed partial class MechanicDebris
{
    /// <summary>
    /// The meshes are kept between frames and only emptied, so a sheet without live shards still
    /// has an entry here.
    /// </summary>
    private readonly Dictionary<SpriteSheet, Mesh> shardMeshesBySheet = [];

    public override void Draw(Painter painter)
    {
        var now = (float)World.Current.Clock.GameTime;
        var viewTransform = painter.Transform;
        foreach (var mesh in shardMeshesBySheet.Values) mesh.Clear();
        for (var kind = DebrisKind.Fragment; kind <= DebrisKind.Impact; kind++)
        {
            foreach (ref readonly var piece in pieces.AsSpan())
            {
                var age = now - piece.StartTime;
                // A negative age means that the piece's start delay is still running. An unused
                // slot has a duration of 0 and counts as expired, so its missing sprite is not
                // touched.
                if (piece.Kind != kind || age < 0 || IsPieceExpired(piece, now)) continue;
                if (kind != DebrisKind.Shard) DrawDebrisPiece(painter, viewTransform, piece, age);
                else AddShardToMesh(piece, age);
            }
            // Single pieces leave their own transform behind. Shard vertices are already in world
            // coordinates and need the plain view transform.
            painter.Transform = viewTransform;
            if (kind != DebrisKind.Shard) continue;
            foreach (var (sheet, mesh) in shardMeshesBySheet)
            {
                if (!mesh.IsEmpty) painter.DrawMesh(mesh, sheet, Color.White);
            }
        }
    }

    private static Vector2 GetPiecePosition(in DebrisPiece piece, float age)
    {
        // The piece slows to half its speed and covers 75% of velocity times duration: at velocity
        // 2 and duration 0.4, it ends 0.6 away.
        var position = piece.Origin + piece.Velocity * (age * (1 - 0.25f * age / piece.Duration));
        if (piece.Kind is DebrisKind.Fragment or DebrisKind.Shard) position.Y -= piece.Gravity * age * age / 2;
        // Subtracting the sine of the phase makes the sway start at zero, so the fragment does not
        // jump sideways when it appears.
        if (piece.Kind == DebrisKind.Fragment) position.X += piece.Flutter * (MathF.Sin(piece.Phase + 16 * age) - MathF.Sin(piece.Phase));
        return position;
    }

    private static (float Alpha, float Scale) GetOpacityAndScale(DebrisKind kind, float lifeProgress)
    {
        // Full opacity up to 48% of the life, then a straight fade: at 74% it is 0.26 / 0.52 =
        // 0.5.
        var fadeOutAlpha = lifeProgress < 0.48f ? 1 : (1 - lifeProgress) / 0.52f;
        return kind switch
        {
            DebrisKind.Dust => (0.38f * (1 - lifeProgress), 0.6f + 0.9f * lifeProgress),
            DebrisKind.Impact => (1 - lifeProgress, 1 - 0.6f * lifeProgress),
            DebrisKind.Shockwave => (0.32f * (1 - lifeProgress), 0.3f + 0.85f * (1 - (1 - lifeProgress) * (1 - lifeProgress))),
            DebrisKind.Sparkle => (fadeOutAlpha, 0.6f + 0.6f * MathF.Sin(MathF.PI * lifeProgress)),
            DebrisKind.Shard => (fadeOutAlpha, 1 - 0.45f * lifeProgress * lifeProgress),
            _ => (fadeOutAlpha, 1 - 0.32f * lifeProgress),
        };
    }

    private static void DrawDebrisPiece(Painter painter, in Matrix3x2 viewTransform, in DebrisPiece piece, float age)
    {
        var lifeProgress = age / piece.Duration;
        var (alpha, scale) = GetOpacityAndScale(piece.Kind, lifeProgress);
        var halfSize = piece.Sprite.WorldSize * (BoardObjectView.GetScaleToFitSquare(piece.Sprite, piece.Size * scale) / 2);
        if (piece is { Kind: DebrisKind.Fragment, Material: MechanicBreakMaterial.Honey })
        {
            // One side is divided by the factor that multiplies the other, so the area stays the
            // same. Halfway through its life, the drop is 1.18 times as tall and 0.85 times as
            // wide.
            var wobble = 1 + 0.18f * MathF.Sin(MathF.PI * lifeProgress);
            halfSize *= new Vector2(1 / wobble, wobble);
        }
        // The order matters: the piece turns around its own centre, then moves to its place, and
        // only then is the view applied.
        painter.Transform = GetPieceRotation(piece, age) * Matrix3x2.CreateTranslation(GetPiecePosition(piece, age)) * viewTransform;
        painter.DrawSprite(piece.Sprite, new SKRect(-halfSize.X, halfSize.Y, halfSize.X, -halfSize.Y), Color.White.WithAlpha(alpha));
    }

    private static Matrix3x2 GetPieceRotation(in DebrisPiece piece, float age) =>
        Matrix3x2.CreateRotation((piece.Rotation + piece.Spin * age) * (MathF.PI / 180));

    // ---- shards

    private static readonly Vector2[] softShardOutline =
    [
        new(0.15f, 0), new(0.5f, 0.14f), new(0.85f, 0.3f), new(0.98f, 0.55f), new(1, 0.74f), new(0.82f, 0.9f),
        new(0.59f, 1), new(0.4f, 0.89f), new(0.2f, 0.71f), new(0.05f, 0.45f), new(0, 0.2f),
    ];

    /// <summary>
    /// Fractions of the shard's quarter, listed in order around its centre, because the mesh is a
    /// fan of triangles from there. Points outside 0 to 1 would show parts of the neighbouring
    /// quarter.
    /// </summary>
    private static readonly Vector2[] sharpShardOutline =
    [
        new(0, 0.35f), new(0.22f, 0), new(0.68f, 0.12f), new(1, 0.42f), new(0.78f, 0.6f), new(0.86f, 1), new(0.3f, 0.86f),
    ];

    private void AddShardToMesh(in DebrisPiece piece, float age)
    {
        // The factory creates shards only from sprites with a sheet, so this cannot be null here.
        var sheet = piece.Sprite.Sheet!;
        if (!shardMeshesBySheet.TryGetValue(sheet, out var mesh)) shardMeshesBySheet[sheet] = mesh = new Mesh();
        var isSoft = piece.Material is MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal
            or MechanicBreakMaterial.Honey or MechanicBreakMaterial.Foam;
        var outline = isSoft ? softShardOutline : sharpShardOutline;
        var (alpha, scale) = GetOpacityAndScale(DebrisKind.Shard, age / piece.Duration);
        // A mirrored region has a negative size. The shape needs positive lengths; the mirroring
        // is kept in the texture coordinates.
        var size = piece.Sprite.WorldSize * Vector2.Abs(piece.SpriteRegion.Size);
        // Fits the longer side to the wanted size and keeps the proportions.
        size *= piece.Size * scale / MathF.Max(size.X, size.Y);
        var transform = GetPieceRotation(piece, age) * Matrix3x2.CreateTranslation(GetPiecePosition(piece, age));
        SKColor color = Color.White.WithAlpha(alpha);

        // Vertices are stored as the centre, the outline and then the ring. With 7 outline points,
        // the ring vertex of a point lies 7 places after it, and the remainder below joins the
        // last point to the first.
        var firstVertex = mesh.VertexCount;
        Add(piece, new Vector2(0.5f), color);
        foreach (var point in outline) Add(piece, point, color);
        // A thin ring around the shard fades to transparent, so that the edge looks smooth.
        foreach (var point in outline) Add(piece, point, color.WithAlpha(0), 1.07f);
        for (var i = 0; i < outline.Length; i++)
        {
            var currentVertex = firstVertex + 1 + i;
            var nextVertex = firstVertex + 1 + (i + 1) % outline.Length;
            mesh.AddTriangle(firstVertex, currentVertex, nextVertex);
            mesh.AddQuad(currentVertex, nextVertex, nextVertex + outline.Length, currentVertex + outline.Length);
        }

        void Add(in DebrisPiece piece, Vector2 point, SKColor color, float outlineScale = 1) =>
            mesh.AddVertex(Vector2.Transform((point - new Vector2(0.5f)) * size * outlineScale, transform),
                piece.Sprite.GetTextureCoordinates(piece.SpriteRegion.GetPointInSprite(point)), color);
    }
}
