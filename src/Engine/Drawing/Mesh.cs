using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>
/// Triangles whose vertices have texture coordinates and colours. The arrays are reused, so a mesh can be rebuilt in every frame
/// without creating garbage.
/// </summary>
/// <param name="vertexCapacity">The initial capacity, in vertices.</param>
public sealed class Mesh(int vertexCapacity = 64)
{
    /// <summary>A little less than 65,536, the limit for indices of 16 bits.</summary>
    public const int MaxVertices = 60_000;

    private Vector2[] positions = new Vector2[vertexCapacity];
    private Vector2[] textureCoordinates = new Vector2[vertexCapacity];
    private SKColor[] colors = new SKColor[vertexCapacity];
    private ushort[] indices = new ushort[3 * vertexCapacity];

    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public bool IsEmpty => IndexCount == 0;

    public Span<Vector2> Positions => positions.AsSpan(0, VertexCount);

    /// <summary>Texture coordinates, from (0, 0) at the upper left corner of the sheet to (1, 1). See <see cref="Sprite.GetTextureCoordinates"/>.</summary>
    public Span<Vector2> TextureCoordinates => textureCoordinates.AsSpan(0, VertexCount);

    public Span<SKColor> Colors => colors.AsSpan(0, VertexCount);
    public ReadOnlySpan<ushort> Indices => indices.AsSpan(0, IndexCount);

    public SKRect Bounds
    {
        get
        {
            var (low, high) = (positions[0], positions[0]);
            foreach (var position in Positions) (low, high) = (Vector2.MinNative(low, position), Vector2.MaxNative(high, position));
            return new SKRect(low.X, low.Y, high.X, high.Y);
        }
    }

    public void Clear() => (VertexCount, IndexCount) = (0, 0);

    public bool HasSpaceForVertices(int vertexCount) => VertexCount + vertexCount <= MaxVertices;

    public int AddVertex(Vector2 position, Vector2 uv, SKColor color)
    {
        if (VertexCount == positions.Length)
        {
            if (VertexCount >= MaxVertices) throw new InvalidOperationException($"A mesh can have at most {MaxVertices} vertices.");
            var size = Math.Min(VertexCount * 2, MaxVertices);
            Array.Resize(ref positions, size);
            Array.Resize(ref textureCoordinates, size);
            Array.Resize(ref colors, size);
        }
        positions[VertexCount] = position;
        textureCoordinates[VertexCount] = uv;
        colors[VertexCount] = color;
        return VertexCount++;
    }

    public int AddVertex(Vector2 position, SKColor color) => AddVertex(position, default, color);

    public void AddTriangle(int a, int b, int c)
    {
        if (IndexCount + 3 > indices.Length) Array.Resize(ref indices, indices.Length * 2);
        indices[IndexCount++] = (ushort)a;
        indices[IndexCount++] = (ushort)b;
        indices[IndexCount++] = (ushort)c;
    }

    /// <summary>Adds a quad as two triangles. Its corners must be given in order around the quad.</summary>
    public void AddQuad(int a, int b, int c, int d)
    {
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }
}
