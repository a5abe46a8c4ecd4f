namespace SoundMaker.Recipes;

/// <summary>All music of the game. Each piece lasts about a minute or longer, so that players don't hear the same melody again too soon.</summary>
internal static class MusicTracks
{
    public static readonly SoundGroup All = new("music")
    {
        CreateLoop("music_map", 72 * 6, 0.2, MusicOutsideLevels.CreateMapTune),
        CreateLoop("music_level_1", 48 * 6, 0.216, LevelMusic.CreateWalkingTune),
        CreateLoop("music_level_2", 24 * 8, 0.3125, LevelMusic.CreateEveningTune),
        CreateLoop("music_level_3", 40 * 7, 0.215, LevelMusic.CreateFastTune),
        CreateLoop("music_level_4", 56 * 6, 0.182, LevelMusic.CreateDanceTune),
        CreateLoop("music_festival", 56 * 6, 0.165, MusicOutsideLevels.CreateFestivalTune),
    };

    private static SoundRecipe CreateLoop(string name, int stepCount, double stepSeconds, Func<double, Sound[]> createTune) =>
        new(name, SoundLevels.MusicLoudness, stepCount * stepSeconds, () => createTune(stepSeconds));
}
