namespace Tarnvik.LevelUi;

/// <summary>The wins in a row, which end with a level that is lost or given up. They outlive the scene and the game.</summary>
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
