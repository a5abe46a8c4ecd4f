using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>Switches one of its objects on, by chance, and leaves the others as they are.</summary>
public sealed class entekhab_random(params SceneObject[] objList) : Component
{
    protected override void OnStart()
    {
        if (objList.Length > 0) World.Current.CosmeticRandom.Pick(objList).Active = true;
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
        var (pick, history) = PickNext(store.Text(key), objList.Length, repeatProtection, World.Current.CosmeticRandom);
        for (var i = 0; i < objList.Length; i++) objList[i].Active = i == pick;
        store.Set(key, history);
        store.TrySave();
    }

    /// <param name="history">The last picks, oldest first, with commas between them. What is no such pick is passed over.</param>
    public static (int Pick, string History) PickNext(string history, int count, int protection, RandomStream random)
    {
        var kept = Math.Clamp(protection, 0, count - 1);
        var last = history.Split(',')
            .Select(static piece => int.TryParse(piece, CultureInfo.InvariantCulture, out var index) ? index : -1)
            .Where(index => index >= 0 && index < count).TakeLast(kept).ToArray();
        var pick = random.Pick(Enumerable.Range(0, count).Except(last).ToArray());
        return (pick, string.Join(',', last.Append(pick).TakeLast(kept)));
    }
}

/// <summary>Shows one of several sets of objects: the first to new players, and any to all others.</summary>
public sealed class show_eleman_startScene(params SceneObject[] objLists) : Component
{
    private const int LastNewPlayerLevel = 3;

    protected override void OnStart()
    {
        var onShavad = Player.HighestLevel <= LastNewPlayerLevel ? 0 : World.Current.CosmeticRandom.Range(0, objLists.Length);
        for (var i = 0; i < objLists.Length; i++) objLists[i].Active = i == onShavad;
    }
}
