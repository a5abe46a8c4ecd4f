using System.Globalization;
using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>The settings of the mascot. Also creates its animations by cutting their frames out of the sprite sheets.</summary>
public sealed record MascotAtlasLibrary43
{
    public const string Path = "BrenmarMascot43/AtlasLibrary43";

    /// <summary>The path of the JSON file that says where the frames are on the sprite sheets, and how long each frame is shown.</summary>
    public string manifest { get; init; } = "";

    /// <summary>The numbers of remaining moves and seconds at which the mascot begins to look worried.</summary>
    public int stressMoves { get; init; } = 5;
    public int stressSeconds { get; init; } = 30;

    /// <summary>The minimum time between two cheers of the mascot, in seconds. Cheers after a payment ignore this limit.</summary>
    public float cheerCooldown { get; init; } = 6;

    public static MascotAtlasLibrary43? Load() => OptionalSettingsFile<MascotAtlasLibrary43>.Read(Path);

    public MascotFlipbook.Sequence[] CreateSequences()
    {
        if (World.Current.Assets.FindText(manifest) is not { } text || Json.Read(text, LevelUiJsonContext.Default.Manifest) is not { } manifestData)
            throw new InvalidDataException("Mascot43: manifest missing.");

        var clips = manifestData.clips.ToDictionary(static clip => clip.name, clip => CutFrames(manifestData, clip));
        return Array.ConvertAll(manifestData.tracks, track => CreateSequence(track, clips[track.source]));
    }

    private static Sprite?[] CutFrames(Manifest manifest, Clip clip)
    {
        var frames = new Sprite?[clip.frameCount];
        foreach (var page in clip.pages)
        {
            var atlas = World.Current.Assets.FindSprite(page.file) ?? throw new InvalidDataException($"Mascot43: atlas missing: {page.file}");
            var scale = atlas.Size / new Vector2(page.width, page.height);
            for (var i = 0; i < page.count; i++)
            {
                var (row, column) = manifest.columns == 0 ? (0, i) : Math.DivRem(i, manifest.columns);
                var corner = (new Vector2(manifest.padding) + manifest.cellSize * new Vector2(column, row)) * scale;
                var area = SKRect.Create(corner.X, corner.Y, manifest.frameSize * scale.X, manifest.frameSize * scale.Y);
                var number = page.firstFrame + i;
                frames[number] = atlas.Crop(area, string.Create(CultureInfo.InvariantCulture, $"{clip.name}_{number:0000}"));
            }
        }
        return frames;
    }

    private static MascotFlipbook.Sequence CreateSequence(Track track, Sprite?[] frames)
    {
        if (track.indices.Length == 0 || track.durations.Length != track.indices.Length)
            throw new InvalidDataException($"Mascot43: invalid timing: {track.name}");
        if (track.indices.Any(index => frames[index] == null) || track.durations.Any(static seconds => seconds <= 0))
            throw new InvalidDataException($"Mascot43: invalid frame: {track.name}");

        return new(track.name, Array.ConvertAll(track.indices, index => frames[index]!), track.durations, track.loop);
    }

    /// <summary>Describes how the frames are arranged on the sprite sheets. Sizes are in pixels. If <c>columns</c> is 0, all frames are in one row.</summary>
    internal sealed record Manifest(int frameSize, int cellSize, int columns, int padding)
    {
        public Clip[] clips { get; set; } = [];
        public Track[] tracks { get; set; } = [];
    }

    internal sealed record Clip(string name, int frameCount)
    {
        public Page[] pages { get; set; } = [];
    }

    internal sealed record Page(string file, int firstFrame, int count, int width, int height);

    internal sealed record Track(string name, string source, bool loop)
    {
        public int[] indices { get; set; } = [];
        public float[] durations { get; set; } = [];
    }
}
