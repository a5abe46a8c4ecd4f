namespace Tarnvik.Board;

/// <summary>The music: one piece for the map, others for the levels.</summary>
public sealed class MusicBase : Component
{
    private static readonly string[] music = ["music_map", "music_level_1", "music_level_2", "music_level_3", "music_level_4"];

    /// <summary>What the last level had, by its place; 0 before the first level.</summary>
    private static readonly WorldLocal<int> last = new();

    public static MusicBase Instance => Singleton<MusicBase>.Instance;

    protected override void OnEnabled()
    {
        LevelManager.OnMapState += PlayMap;
        LevelManager.OnEnterGame += PlayLevel;
    }

    protected override void OnStart() => Loudness.Music.Apply();

    protected override void OnDisabled()
    {
        LevelManager.OnMapState -= PlayMap;
        LevelManager.OnEnterGame -= PlayLevel;
    }

    private static void PlayMap() => Audio.PlayMusic(music[0]);

    /// <summary>The same piece never comes twice running.</summary>
    private static void PlayLevel()
    {
        var others = last.Value == 0 ? music.Length : music.Length - 1;
        var next = World.Current.Decoration.Range(1, others);
        if (last.Value > 0 && next >= last.Value) next++;
        last.Value = next;
        Audio.PlayMusic(music[next]);
    }
}
