using System.Globalization;

namespace Tarnvik.LevelUi;

/// <summary>The stars of the levels.</summary>
public interface IMapProgressManager
{
    int LoadLevelStarsCount(int level);
    void SaveLevelStarsCount(int level, int stars);
    void ClearLevelProgress(int level);

    /// <summary>The first level without stars.</summary>
    int GetLastLevel();

    string GetLevelKey(int level);
    string GetScoreKey(int level);
    void SaveLevelStarsCount(int level, int stars, int score);
}

/// <summary>Keeps them in the store. Any number of instances share it.</summary>
public sealed class StoredMapProgressManager : IMapProgressManager
{
    /// <summary>Under which the highest level with stars is stored.</summary>
    public const string LastLevelKey = "LastLevel";

    /// <summary>Where the next search for a level without stars begins: levels never lose theirs in play.</summary>
    private int firstLevelToCheck;

    private int currentLevel;

    private static Store Store => World.Current.Store;

    public int CurrentLevel
    {
        get => currentLevel == 0 ? currentLevel = GetLastLevel() : currentLevel;
        set => currentLevel = value;
    }

    public string GetLevelKey(int level) => Player.StarsKey(level);
    public string GetScoreKey(int level) => string.Create(CultureInfo.InvariantCulture, $"Level.{level:000}.Score");

    /// <summary>The road begins before level 1 with a star, so that level 1 is open.</summary>
    public int LoadLevelStarsCount(int level) => level == 0 ? 1 : Store.Int(GetLevelKey(level));

    public int GetLastLevel()
    {
        while (LoadLevelStarsCount(firstLevelToCheck) >= 1) firstLevelToCheck++;
        return firstLevelToCheck;
    }

    public void SaveLevelStarsCount(int level, int stars)
    {
        Store.Set(GetLevelKey(level), stars);
        if (GetLastLevel() < level) Store.Set(LastLevelKey, level);
        Store.TrySave();
    }

    public void SaveLevelStarsCount(int level, int stars, int score)
    {
        Store.Set(GetScoreKey(level), score);
        SaveLevelStarsCount(level, stars);
    }

    public void ClearLevelProgress(int level)
    {
        Store.Delete(GetLevelKey(level));
        firstLevelToCheck = Math.Min(firstLevelToCheck, level);
    }

    public void OpenAllLevels()
    {
        using (Store.Batch())
        {
            for (var level = 1; level < 1000; level++) SaveLevelStarsCount(level, 3);
        }
    }
}
