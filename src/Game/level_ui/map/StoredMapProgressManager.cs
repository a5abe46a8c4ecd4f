using System.Globalization;

namespace Tarnvik.LevelUi;

/// <summary>The stars of the levels.</summary>
public interface IMapProgressManager
{
    int LoadLevelStarsCount(int level);
    void SaveLevelStarsCount(int level, int starCount);
    void ClearLevelProgress(int level);

    /// <summary>The first level without stars.</summary>
    int GetLastLevel();

    string GetLevelKey(int level);
    string GetScoreKey(int level);
    void SaveLevelStarsCount(int level, int starCount, int score);
}

/// <summary>Keeps them in the store. Any number of instances share it.</summary>
public sealed class StoredMapProgressManager : IMapProgressManager
{
    /// <summary>Under which the highest level with stars is stored.</summary>
    public const string HighestWonLevelKey = "LastLevel";

    /// <summary>Where the next search for a level without stars begins: levels never lose theirs in play.</summary>
    private int firstLevelToSearch;

    private int currentLevel;

    private static KeyValueStorage Store => World.Current.Store;

    public int CurrentLevel
    {
        get => currentLevel == 0 ? currentLevel = GetLastLevel() : currentLevel;
        set => currentLevel = value;
    }

    public string GetLevelKey(int level) => Player.GetLevelStarsKey(level);
    public string GetScoreKey(int level) => string.Create(CultureInfo.InvariantCulture, $"Level.{level:000}.Score");

    /// <summary>The road begins before level 1 with a star, so that level 1 is open.</summary>
    public int LoadLevelStarsCount(int level) => level == 0 ? 1 : Store.GetInt(GetLevelKey(level));

    public int GetLastLevel()
    {
        while (LoadLevelStarsCount(firstLevelToSearch) >= 1) firstLevelToSearch++;
        return firstLevelToSearch;
    }

    public void SaveLevelStarsCount(int level, int starCount)
    {
        Store.Set(GetLevelKey(level), starCount);
        if (GetLastLevel() < level) Store.Set(HighestWonLevelKey, level);
        Store.TrySave();
    }

    public void SaveLevelStarsCount(int level, int starCount, int score)
    {
        Store.Set(GetScoreKey(level), score);
        SaveLevelStarsCount(level, starCount);
    }

    public void ClearLevelProgress(int level)
    {
        Store.DeleteKey(GetLevelKey(level));
        firstLevelToSearch = Math.Min(firstLevelToSearch, level);
    }

    public void OpenAllLevels()
    {
        using (Store.BeginBatch())
        {
            for (var level = 1; level < 1000; level++) SaveLevelStarsCount(level, 3);
        }
    }
}
