namespace Tarnvik.Board;

/// <summary>The music: one piece for the map, others for the levels.</summary>
public sealed class MusicBase : Component
{
    private const float MapVolume = 0.5f, LevelVolume = 0.4f;
    private static readonly string[] music = ["music_map", "music_level_1", "music_level_2", "music_level_3"];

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

    private static void PlayMap() => World.Current.Sound.PlayMusic(music[0], MapVolume);
    private static void PlayLevel() => World.Current.Sound.PlayMusic(music[World.Current.Decoration.Range(1, music.Length)], LevelVolume);
}
