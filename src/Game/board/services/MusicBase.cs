namespace Tarnvik.Board;

/// <summary>Plays the background music: one track on the map, and a random track in each level.</summary>
public sealed class MusicBase : Component
{
    private static readonly string[] music = ["music_map", "music_level_1", "music_level_2", "music_level_3", "music_level_4"];

    /// <summary>The index of the track that was played in the previous level. 0 if no level has been played yet.</summary>
    private static readonly PerWorldValue<int> lastLevelTrackIndex = new();

    public static MusicBase Instance => Singleton<MusicBase>.Instance;

    protected override void OnEnabled()
    {
        LevelManager.OnMapState += PlayMapMusic;
        LevelManager.OnEnterGame += PlayLevelMusic;
    }

    protected override void OnStart() => VolumeSetting.Music.Apply();

    protected override void OnDisabled()
    {
        LevelManager.OnMapState -= PlayMapMusic;
        LevelManager.OnEnterGame -= PlayLevelMusic;
    }

    private static void PlayMapMusic() => Audio.PlayMusic(music[0]);

    /// <summary>Plays a random track for levels, but never the same track twice in a row.</summary>
    private static void PlayLevelMusic()
    {
        var trackCount = lastLevelTrackIndex.Value == 0 ? music.Length : music.Length - 1;
        var trackIndex = World.Current.EffectsRandom.NextInRange(1, trackCount);
        if (lastLevelTrackIndex.Value > 0 && trackIndex >= lastLevelTrackIndex.Value) trackIndex++;
        lastLevelTrackIndex.Value = trackIndex;
        Audio.PlayMusic(music[trackIndex]);
    }
}
