using System.Numerics;
using SkiaSharp;
using Tarnvik.Engine;

namespace Tarnvik.Bench;

/// <summary>A busy picture: sprites that turn, and fragments of them in meshes that are rebuilt in every frame.</summary>
internal sealed class Show : Component, IUpdate
{
    public const int Sprites = 600;
    public const int Fragments = 600;
    private const int Kinds = 16;
    private const int Side = 96;

    private readonly List<SceneObject> pieces = [];
    private readonly MeshRenderer shards = new() { Order = 10 };
    private readonly Sprite[] kinds;

    /// <summary>Off: a frame in which nothing happens.</summary>
    public bool Moves { get; set; }

    public Show()
    {
        var sheet = Sheet.Of("discs", Discs());
        kinds = [.. Enumerable.Range(0, Kinds).Select(kind =>
            Sprite.Make($"disc {kind}", new(Side), 100, sheet: sheet, source: SKRectI.Create(kind % 4 * (Side + 4), kind / 4 * (Side + 4), Side, Side)))];
        shards.Sheet = sheet;
    }

    protected override void OnCreated()
    {
        for (var i = 0; i < Sprites; i++)
        {
            var piece = new SceneObject
            {
                Position = new(-3.4f + i % 24 * 0.295f, -6.1f + i / 24 * 0.5f),
                Scale = new(0.7f),
                Components = [new SpriteRenderer { Sprite = kinds[i % Kinds] }],
            };
            pieces.Add(Object.Add(piece));
        }
        Object.Add(shards);
        Rebuild(0);
    }

    public void Update()
    {
        if (!Moves) return;
        var time = (float)World.Current.Clock.Time;
        for (var i = 0; i < pieces.Count; i++) pieces[i].Rotation = time * 90 + i;
        Rebuild(time);
    }

    private void Rebuild(float time)
    {
        var mesh = shards.Mesh;
        mesh.Clear();
        for (var i = 0; i < Fragments; i++)
        {
            var (sin, cos) = MathF.SinCos(time * 3 + i);
            var place = new Vector2(-3 + i % 30 * 0.2f, -5 + i / 30 * 0.5f) + new Vector2(cos, sin) * 0.3f;
            var kind = kinds[i % Kinds];
            var first = mesh.Add(place, kind.Uv(new(0.2f, 0.2f)), SKColors.White);
            mesh.Add(place + new Vector2(cos, sin) * 0.2f, kind.Uv(new(0.8f, 0.2f)), SKColors.White);
            mesh.Add(place + new Vector2(cos - sin, sin + cos) * 0.2f, kind.Uv(new(0.8f, 0.8f)), SKColors.White);
            mesh.Add(place + new Vector2(-sin, cos) * 0.2f, kind.Uv(new(0.2f, 0.8f)), SKColors.White);
            mesh.Quad(first, first + 1, first + 2, first + 3);
        }
    }

    private static SKImage Discs()
    {
        using var surface = SKSurface.Create(new SKImageInfo(512, 512));
        using var paint = new SKPaint { IsAntialias = true };
        for (var kind = 0; kind < Kinds; kind++)
        {
            paint.Color = SKColor.FromHsl(kind * 360f / Kinds, 70, 55);
            surface.Canvas.DrawCircle(kind % 4 * (Side + 4) + Side / 2, kind / 4 * (Side + 4) + Side / 2, Side / 2 - 2, paint);
        }
        return surface.Snapshot();
    }
}
