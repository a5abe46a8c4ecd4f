namespace Tarnvik.Common;

/// <summary>Keeps a heart counter up to date: the number of hearts and the time until the next one.</summary>
public sealed class timer_heart(Image icon, Label count, Label time, SceneObject? more = null) : Component, IUpdate
{
    private static readonly Color red = Color.Hex("#FF6B81");

    private readonly Sprite heart = World.Current.Assets.Sprite("heart_life"), infiniteHeart = World.Current.Assets.Sprite("heart_infinite");
    private long shownState = long.MinValue;

    protected override void OnEnabled() => shownState = long.MinValue;

    public void Update()
    {
        var infinite = Hearts.InfiniteSecondsLeft;
        var hearts = Hearts.Count;
        var left = infinite > 0 ? infinite : Hearts.SecondsToNext;
        var now = left * 100 + hearts * 2 + (infinite > 0 ? 1 : 0);
        if (now == shownState) return;
        shownState = now;
        icon.Sprite = infinite > 0 ? infiniteHeart : heart;
        if (infinite > 0) count.Text = "";
        else count.SetText($"{hearts}");
        time.WriteTime(left > 0 ? left : null, "پر");
        time.Color = infinite > 0 ? red : null;
        if (more != null) more.Active = infinite <= 0;
    }
}
