/*
 * Puts a fixed load on the renderer. OnCreated builds the whole scene once and remembers the
 * sprites that turn; Update then changes only their rotation and refills the fragment mesh.
 * Positions follow from an index and movement from the world's clock, so the same clock time gives
 * the same picture.
 */
using System.Numerics;
using SkiaSharp;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>A board in full swing: cells, turning pieces and sparks, numbers, and fragments in a mesh that is rebuilt in every frame.</summary>
internal sealed class Show : Component, IUpdate
{
    public const int Sprites = 600;
    public const int Labels = 100;
    public const int Fragments = 600;
    private const int Side = 9;
    private const float Cell = 1.2f;

    private static readonly TextStyle number = new() { Size = 44, Outline = 4, OutlineColor = Color.Hex("#4A2140") };

    private readonly List<SceneObject> moving = [];
    private readonly MeshRenderer shards = new() { Order = 10 };
    /// <summary>
    /// Reads World.Current during construction, so a world must already be current when this
    /// component is created.
    /// </summary>
    private readonly Sprite[] pieces = [.. Enumerable.Range(1, 6).Select(color => World.Current.Assets.Sprite($"item_0{color}"))];

    /// <summary>Off: a frame in which nothing happens.</summary>
    public bool Moves { get; set; } = true;

    protected override void OnCreated()
    {
        var assets = World.Current.Assets;
        Stand(assets.Sprite("level_bg_0"), Vector2.Zero, 0).Scale = new(1.7f);
        for (var i = 0; i < Side * Side; i++)
        {
            // Centres the board on the origin: columns and rows run from -4 to 4, so cell 0 lies
            // at (-4.8, -4.8).
            var place = new Vector2(i % Side - Side / 2, i / Side - Side / 2) * Cell;
            // Alternating by index gives a checkerboard only because Side is odd; with an even
            // Side, each column would have one colour.
            Stand(assets.Sprite(i % 2 == 0 ? "cell_light" : "cell_dark"), place, 1);
            moving.Add(Stand(pieces[i * 7 % 6], place, 2));
        }
        // Starts at 163 because the background and the 81 cells with their 81 pieces already count
        // towards Sprites.
        for (var i = 2 * Side * Side + 1; i < Sprites; i++)
        {
            var spark = Stand(assets.Sprite(i % 2 == 0 ? "spark" : "star_glint"), Scattered(i), 5);
            spark.Scale = new(0.5f);
            moving.Add(spark);
        }
        for (var i = 0; i < Labels; i++)
        {
            var score = new TextRenderer { Order = 20, Text = $"{i * 10}", Style = number };
            Object.Add(new SceneObject { Position = Scattered(i * 3), Components = [score] });
        }
        // The mesh draws from a single sheet, so the coordinates of all six pieces fit only if
        // their sprites share it.
        shards.Sheet = pieces[0].Sheet;
        Object.Add(shards);
        // Fills the mesh once here, so that the fragments exist even if Moves is off from the
        // first frame.
        Rebuild(0);
    }

    public void Update()
    {
        if (!Moves) return;
        var time = (float)World.Current.Clock.Time;
        for (var i = 0; i < moving.Count; i++) moving[i].Rotation = MathF.Sin(time * 3 + i) * 10;
        Rebuild(time);
    }

    private SceneObject Stand(Sprite sprite, Vector2 place, int order) =>
        Object.Add(new SceneObject { Position = place, Components = [new SpriteRenderer { Sprite = sprite, Order = order }] });

    /// <summary>
    /// Spreads indices over x from -5 to 5 and y from -9 to 9 without a random generator, so the
    /// layout repeats in every run.
    /// </summary>
    private static Vector2 Scattered(int i) => new((i * 0.618f % 1 - 0.5f) * 10, (i * 0.755f % 1 - 0.5f) * 18);

    private void Rebuild(float time)
    {
        const float size = 0.25f;
        var mesh = shards.Mesh;
        // Without this, each frame would add another 2400 vertices to those of the frame before.
        mesh.Clear();
        for (var i = 0; i < Fragments; i++)
        {
            var (sin, cos) = MathF.SinCos(time * 3 + i);
            var place = Scattered(i * 5) + new Vector2(cos, sin) * 0.3f;
            var piece = pieces[i % 6];
            var first = mesh.Add(place, piece.Uv(new(0.3f, 0.3f)), SKColors.White);
            // The corners form a square with side 0.25 that turns about its first corner. At angle
            // 0 they are offset by (0, 0), (0.25, 0), (0.25, 0.25) and (0, 0.25).
            mesh.Add(place + new Vector2(cos, sin) * size, piece.Uv(new(0.7f, 0.3f)), SKColors.White);
            mesh.Add(place + new Vector2(cos - sin, sin + cos) * size, piece.Uv(new(0.7f, 0.7f)), SKColors.White);
            mesh.Add(place + new Vector2(-sin, cos) * size, piece.Uv(new(0.3f, 0.7f)), SKColors.White);
            mesh.Quad(first, first + 1, first + 2, first + 3);
        }
    }
}
