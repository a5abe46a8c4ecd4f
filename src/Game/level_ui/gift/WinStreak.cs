namespace Tarnvik.LevelUi;

/// <summary>Stores how many levels the player has won in a row. A lost or abandoned level resets the number to 0.</summary>
public static class WinStreak
{
    public const string Key = "BrenmarStartGift.giftLevel";

    public static int WinCount
    {
        get => World.Current.Store.GetInt(Key);
        set
        {
            World.Current.Store.Set(Key, value);
            World.Current.Store.TrySave();
        }
    }
}
