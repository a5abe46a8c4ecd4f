using System.Globalization;

namespace Tarnvik.LevelUi;

/// <summary>Loads and saves the stars that the player has won in each level. A level is locked while the one before it has no stars.</summary>
public interface IMapProgressManager
{
    int LoadLevelStarsCount(int level);
    void SaveLevelStarsCount(int level, int starCount);
    void ClearLevelProgress(int level);

    /// <summary>Returns the first level without stars, which is the next one to win.</summary>
    int GetLastLevel();

    string GetLevelKey(int level);
    string GetScoreKey(int level);
    void SaveLevelStarsCount(int level, int starCount, int score);
}

/// <summary>Saves the stars of each level in the game's key-value storage. All instances share the same data.</summary>
public sealed class StoredMapProgressManager : IMapProgressManager
{
    /// <summary>The game writes a value under this key, but never reads it.</summary>
    public const string LastWonLevelKey = "LastLevel";

    /// <summary>All levels before this one have stars, so the search for the first level without stars begins here.</summary>
    private int firstLevelToSearch;

    private int currentLevel;

    private static KeyValueStorage Storage => World.Current.Storage;

    public int CurrentLevel
    {
        get => currentLevel == 0 ? currentLevel = GetLastLevel() : currentLevel;
        set => currentLevel = value;
    }

    public string GetLevelKey(int level) => Player.GetLevelStarsKey(level);
    public string GetScoreKey(int level) => string.Create(CultureInfo.InvariantCulture, $"Level.{level:000}.Score");

    /// <summary>
    /// Returns 0 for a level that hasn't been won. Level 0 doesn't exist, but counts as won with one star, because <see cref="GetLastLevel"/> begins its search
    /// there.
    /// </summary>
    public int LoadLevelStarsCount(int level) => level == 0 ? 1 : Storage.GetInt(GetLevelKey(level));

    public int GetLastLevel()
    {
        while (LoadLevelStarsCount(firstLevelToSearch) >= 1) firstLevelToSearch++;
        return firstLevelToSearch;
    }

    public void SaveLevelStarsCount(int level, int starCount)
    {
        Storage.Set(GetLevelKey(level), starCount);
        if (GetLastLevel() < level) Storage.Set(LastWonLevelKey, level);
        Storage.TrySave();
    }

    public void SaveLevelStarsCount(int level, int starCount, int score)
    {
        Storage.Set(GetScoreKey(level), score);
        SaveLevelStarsCount(level, starCount);
    }

    public void ClearLevelProgress(int level)
    {
        Storage.DeleteKey(GetLevelKey(level));
        firstLevelToSearch = Math.Min(firstLevelToSearch, level);
    }

    public void OpenAllLevels()
    {
        using (Storage.BeginBatch())
        {
            for (var level = 1; level < 1000; level++) SaveLevelStarsCount(level, 3);
        }
    }
}
