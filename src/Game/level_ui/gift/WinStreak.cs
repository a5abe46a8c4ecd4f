namespace Tarnvik.LevelUi;

/// <summary>
/// Stores how many levels the player has won in a row, up to the three wins that earn the largest gift. A lost or abandoned level resets the number to 0.
/// </summary>
public static class WinStreak
{
    public const string Key = "BrenmarStartGift.giftLevel";

    public static int WinCount
    {
        get => World.Current.Storage.GetInt(Key);
        set
        {
            World.Current.Storage.Set(Key, value);
            World.Current.Storage.TrySave();
        }
    }
}
