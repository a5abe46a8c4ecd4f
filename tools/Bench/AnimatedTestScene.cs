/*
 * Fills a world with a fixed number of sprites, labels and textured fragments, so that the cost of
 * drawing them can be measured. OnCreated builds everything once and collects the pieces and
 * sparks that will turn in a list. Update then sets their rotation from the game time and rebuilds
 * the fragment mesh, unless the animation is switched off. Positions come from formulas without
 * chance, so each run shows the same scene.
 */
using System.Numerics;
using SkiaSharp;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>
/// A busy scene for measuring the time to draw a frame. It contains rotating pieces, sparks, numbers, and fragments whose mesh is rebuilt in every frame.
/// </summary>
internal sealed class AnimatedTestScene : Component, IUpdate
{
    public const int SpriteCount = 600;
    public const int LabelCount = 100;
    public const int PieceFragmentCount = 600;
    private const int CellsPerSide = 9;
    private const float CellSize = 1.2f;

    private static readonly TextStyle labelStyle = new() { FontSize = 44, OutlineWidth = 4, OutlineColor = Color.FromHex("#4A2140") };

    private readonly List<SceneObject> animatedObjects = [];
    private readonly MeshRenderer pieceFragmentRenderer = new() { OrderInLayer = 10 };
    /// <summary>
    /// Loads the sprites while the component is being constructed, so a world must already be
    /// current at that moment.
    /// </summary>
    private readonly Sprite[] pieceSprites = [.. Enumerable.Range(1, 6).Select(color => World.Current.Assets.GetSprite($"item_0{color}"))];

    /// <summary>False to stop all movement, so that the benchmark can measure frames in which nothing changes.</summary>
    public bool IsAnimated { get; set; } = true;

    protected override void OnCreated()
    {
        var assets = World.Current.Assets;
        AddSprite(assets.GetSprite("level_bg_0"), Vector2.Zero, 0).Scale = new(1.7f);
        for (var i = 0; i < CellsPerSide * CellsPerSide; i++)
        {
            // Integer division centres the grid: columns and rows run from -4 to 4, so cell 0 lies
            // at (-4.8, -4.8).
            var position = new Vector2(i % CellsPerSide - CellsPerSide / 2, i / CellsPerSide - CellsPerSide / 2) * CellSize;
            AddSprite(assets.GetSprite(i % 2 == 0 ? "cell_light" : "cell_dark"), position, 1);
            animatedObjects.Add(AddSprite(pieceSprites[i * 7 % 6], position, 2));
        }
        // Background, cells and pieces make 1 + 81 + 81 = 163 sprites; the loop adds the other 437
        // to reach SpriteCount.
        for (var i = 2 * CellsPerSide * CellsPerSide + 1; i < SpriteCount; i++)
        {
            var spark = AddSprite(assets.GetSprite(i % 2 == 0 ? "spark" : "star_glint"), GetScatteredPosition(i), 5);
            spark.Scale = new(0.5f);
            animatedObjects.Add(spark);
        }
        for (var i = 0; i < LabelCount; i++)
        {
            var score = new TextRenderer { OrderInLayer = 20, Text = $"{i * 10}", Style = labelStyle };
            Object.Add(new SceneObject { Position = GetScatteredPosition(i * 3), Components = [score] });
        }
        // The mesh has one sheet for all fragments, so the six piece sprites have to share it.
        pieceFragmentRenderer.Sheet = pieceSprites[0].Sheet;
        Object.Add(pieceFragmentRenderer);
        // Gives the mesh its content even if the animation is stopped before the first update.
        RebuildPieceFragments(0);
    }

    public void Update()
    {
        if (!IsAnimated) return;
        var time = (float)World.Current.Clock.GameTime;
        // Adding the index shifts the phase, so the objects swing between -10 and 10 out of step
        // with each other.
        for (var i = 0; i < animatedObjects.Count; i++) animatedObjects[i].Rotation = MathF.Sin(time * 3 + i) * 10;
        RebuildPieceFragments(time);
    }

    private SceneObject AddSprite(Sprite sprite, Vector2 position, int order) =>
        Object.Add(new SceneObject { Position = position, Components = [new SpriteRenderer { Sprite = sprite, OrderInLayer = order }] });

    /// <summary>
    /// Keeps the fraction of each product, which spreads the points over -5 to 5 and -9 to 9. Index
    /// 1 gives (1.18, 4.59).
    /// </summary>
    private static Vector2 GetScatteredPosition(int i) => new((i * 0.618f % 1 - 0.5f) * 10, (i * 0.755f % 1 - 0.5f) * 18);

    private void RebuildPieceFragments(float time)
    {
        const float size = 0.25f;
        var mesh = pieceFragmentRenderer.Mesh;
        mesh.Clear();
        for (var i = 0; i < PieceFragmentCount; i++)
        {
            var (sin, cos) = MathF.SinCos(time * 3 + i);
            var position = GetScatteredPosition(i * 5) + new Vector2(cos, sin) * 0.3f;
            var piece = pieceSprites[i % 6];
            var firstVertex = mesh.AddVertex(position, piece.GetTextureCoordinates(new(0.3f, 0.3f)), SKColors.White);
            mesh.AddVertex(position + new Vector2(cos, sin) * size, piece.GetTextureCoordinates(new(0.7f, 0.3f)), SKColors.White);
            // The corner opposite the first: the side (cos, sin) plus the side (-sin, cos), which
            // is at right angles to it. The four corners go round the square in the same order as
            // their texture coordinates.
            mesh.AddVertex(position + new Vector2(cos - sin, sin + cos) * size, piece.GetTextureCoordinates(new(0.7f, 0.7f)), SKColors.White);
            mesh.AddVertex(position + new Vector2(-sin, cos) * size, piece.GetTextureCoordinates(new(0.3f, 0.7f)), SKColors.White);
            mesh.AddQuad(firstVertex, firstVertex + 1, firstVertex + 2, firstVertex + 3);
        }
    }
}
