using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>Adds variety to the garden on the main page by showing one of several hidden objects, for example a balloon.</summary>
public sealed class entekhab_random(params SceneObject[] objList) : Component
{
    protected override void OnStart()
    {
        if (objList.Length > 0) World.Current.EffectsRandom.PickItem(objList).Active = true;
    }
}

/// <summary>Shows one of several objects at random, but none of those shown most recently, even after a restart.</summary>
/// <param name="id">Components with the same ID share the list of recently shown objects.</param>
/// <param name="repeatProtection">The number of recently shown objects that aren't shown again.</param>
public sealed class entekhab_random_BeduneTekrar(SceneObject[] objList, int id = 1, int repeatProtection = 3) : Component
{
    protected override void OnStart() => RandomSelect();

    public void RandomSelect()
    {
        if (objList.Length == 0) return;
        var storage = World.Current.Storage;
        var key = $"EntekhabRandom_History_{id}";
        var (pick, recentPickText) = PickWithoutRecent(storage.GetText(key), objList.Length, repeatProtection, World.Current.EffectsRandom);
        for (var i = 0; i < objList.Length; i++) objList[i].Active = i == pick;
        storage.Set(key, recentPickText);
        storage.TrySave();
    }

    /// <summary>Picks a random index that wasn't picked recently.</summary>
    /// <param name="recentPickText">The indexes that were picked last, oldest first and separated by commas. Invalid ones are ignored.</param>
    /// <returns>The index, and the new list of recent picks, which the caller must store.</returns>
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

/// <summary>Shows one of several objects when the scene starts. New players see the first object, all other players a random one.</summary>
public sealed class show_eleman_startScene(params SceneObject[] objLists) : Component
{
    private const int MaxNewPlayerLevel = 3;

    protected override void OnStart()
    {
        var onShavad = Player.HighestLevel <= MaxNewPlayerLevel ? 0 : World.Current.EffectsRandom.NextInRange(0, objLists.Length);
        for (var i = 0; i < objLists.Length; i++) objLists[i].Active = i == onShavad;
    }
}
