using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The way from the main page to the stadium. It needs none of the stadium's pictures.</summary>
internal static class StadiumGate
{
    public static void AddTo(Page page) =>
        page.Options.AddButton("btn_football", Skin.Green, "shoe_gold", "فوتبال", () => LoadScene_online(page));

    public static FreeReward FreeChest(Page page) =>
        new("free_sandoogh", "shoe_gold", "صندوق ورزشگاه", "هر دو روز یک صندوق", static () => sandoogh.OffersFree, () => LoadScene_online(page));

    public static void LoadScene_online(Page page) => page.Levels.Load(SceneIndex.Football);
}
