using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>Switches one of its objects on, by chance, and leaves the others as they are.</summary>
public sealed class entekhab_random(params SceneObject[] objList) : Component
{
    protected override void OnStart()
    {
        if (objList.Length > 0) World.Current.EffectsRandom.PickItem(objList).Active = true;
    }
}

/// <summary>Shows one of its objects by chance, but none of the last few, also after a restart.</summary>
/// <param name="id">Those with the same share what they remember.</param>
public sealed class entekhab_random_BeduneTekrar(SceneObject[] objList, int id = 1, int repeatProtection = 3) : Component
{
    protected override void OnStart() => RandomSelect();

    public void RandomSelect()
    {
        if (objList.Length == 0) return;
        var store = World.Current.Store;
        var key = $"EntekhabRandom_History_{id}";
        var (pick, recentPickText) = PickWithoutRecent(store.GetText(key), objList.Length, repeatProtection, World.Current.EffectsRandom);
        for (var i = 0; i < objList.Length; i++) objList[i].Active = i == pick;
        store.Set(key, recentPickText);
        store.TrySave();
    }

    /// <param name="recentPickText">The last picks, oldest first, with commas between them. What is no such pick is passed over.</param>
    public static (int PickedIndex, string NewHistory) PickWithoutRecent(string recentPickText, int choiceCount, int excludedPickCount, RandomStream random)
    {
        var historyLength = Math.Clamp(excludedPickCount, 0, choiceCount - 1);
        var recentPicks = recentPickText.Split(',')
            .Select(static pickText => int.TryParse(pickText, CultureInfo.InvariantCulture, out var index) ? index : -1)
            .Where(index => index >= 0 && index < choiceCount).TakeLast(historyLength).ToArray();
        var pick = random.PickItem(Enumerable.Range(0, choiceCount).Except(recentPicks).ToArray());
        return (pick, string.Join(',', recentPicks.Append(pick).TakeLast(historyLength)));
    }
}

/// <summary>Shows one of several sets of objects: the first to new players, and any to all others.</summary>
public sealed class show_eleman_startScene(params SceneObject[] objLists) : Component
{
    private const int MaxNewPlayerLevel = 3;

    protected override void OnStart()
    {
        var onShavad = Player.HighestLevel <= MaxNewPlayerLevel ? 0 : World.Current.EffectsRandom.NextInRange(0, objLists.Length);
        for (var i = 0; i < objLists.Length; i++) objLists[i].Active = i == onShavad;
    }
}
