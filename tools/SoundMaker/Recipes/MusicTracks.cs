namespace SoundMaker.Recipes;

/// <summary>
/// The music, all in D major: the santur leads, the daf drives, and the ney breathes in the gardens. Lines are written bar by bar
/// (see <see cref="Gestures.Melody"/>). Each piece goes round for minutes, so no phrase comes back at once.
/// </summary>
internal static class MusicTracks
{
    public static readonly SoundGroup All = new("music")
    {
        CreateLoop("music_map", 72 * 6, 0.2, PageMusic.CreateMapTune),
        CreateLoop("music_level_1", 48 * 6, 0.216, LevelMusic.CreateWalkTune),
        CreateLoop("music_level_2", 24 * 8, 0.3125, LevelMusic.CreateEveningTune),
        CreateLoop("music_level_3", 40 * 7, 0.215, LevelMusic.CreateHammersTune),
        CreateLoop("music_level_4", 56 * 6, 0.182, LevelMusic.CreateDanceTune),
        CreateLoop("music_festival", 56 * 6, 0.165, PageMusic.CreateFestivalTune),
    };

    /// <summary>A loop of so many steps; <paramref name="stepSeconds"/> is the length of one in seconds.</summary>
    private static SoundRecipe CreateLoop(string name, int stepCount, double stepSeconds, Func<double, Sound[]> createTune) =>
        new(name, SoundLevels.Music, stepCount * stepSeconds, () => createTune(stepSeconds));
}
