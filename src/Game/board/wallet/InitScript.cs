namespace Tarnvik.Board;

/// <summary>The player's lives, coins and boosters. Each change is stored at once.</summary>
public sealed partial class InitScript : Component
{
    private static readonly WorldLocal<InitScript?> instance = new();

    public static InitScript Instance => instance.Value!;

    public int CapOfLife = 5;

    /// <summary>A won game costs its life, too.</summary>
    public bool losingLifeEveryGame;

    /// <summary>Levels between two requests for a rating; 0 for none.</summary>
    public int ShowRateEvery;

    private static Store Store => World.Current.Store;

    public static int lifes
    {
        get => Store.Int("Lifes", Instance.CapOfLife);
        private set
        {
            Store.Set("Lifes", value);
            Store.Save();
        }
    }

    protected override void OnCreated() => instance.Value = this;

    public void AddLife(int count) => lifes = Math.Min(lifes + count, CapOfLife);

    public void SpendLife(int count)
    {
        if (lifes >= 1) lifes -= count;
    }

    public void SpendBoost(BoostType kind)
    {
        Store.Set(kind.ToString(), Store.Int(kind.ToString()) - 1);
        Store.Save();
    }

    public void AddGems(int amount)
    {
        Store.Set("coinNumber", Store.Int("coinNumber") + amount);
        Store.Save();
    }

    public void ShowGemsReward(int amount) => AddGems(amount);

    public void ShowRate()
    {
    }
}
