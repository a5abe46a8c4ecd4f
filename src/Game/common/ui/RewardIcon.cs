/*
 * Builds a temporary canvas for each call, animates it with a single tween and destroys it when
 * that ends, so callers have nothing to clean up.
 */
namespace Tarnvik.Common;

/// <summary>What the player has just been given hops into the middle of the picture and vanishes.</summary>
public static class RewardIcon
{
    private const float Seconds = 1.6f;

    public static void Show(string picture, int amount)
    {
        var icon = new Image("icon", picture) { Size = (200, 200) };
        var text = new Label("txt_amount", $"+{amount}", Type.Amount) { Anchor = Anchor.Bottom, Offset = (0, 30) };
        var reward = new Element("Reward") { Size = (220, 220), Children = [icon, text] };
        World.Current.Scenes.Add(new Canvas("RewardIcon", Layers.Windows, 2) { Touchable = false, Children = [reward] });
        World.Current.Tweens.To(Seconds, share =>
        {
            // Full size is reached at a quarter of the time, after 0.4 seconds.
            reward.Scale = new Vector2(Eases.OutBack(Math.Min(1, share * 4)));
            // Stays put until share 0.6, then moves up to 48 units.
            reward.Position = new Vector2(0, 120 * Math.Max(0, share - 0.6f));
            // Opaque until share 0.75, then fades to 0.
            reward.Alpha = Math.Min(1, (1 - share) * 4);
        }, reward).Then(() => reward.Parent!.Destroy());
    }
}
