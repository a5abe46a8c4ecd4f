/*
 * Reads the state of the hearts on every update, but changes the icon, labels and button only when
 * the packed state differs from the one shown last.
 */
namespace Tarnvik.Common;

/// <summary>Keeps a heart counter up to date. Shows the number of hearts, and the time until the next heart or until infinite hearts end.</summary>
public sealed class timer_heart(Image icon, Label countLabel, Label timeLabel, SceneObject? getMoreButton = null) : Component, IUpdate
{
    private static readonly Color red = Color.FromHex("#FF6B81");

    private readonly Sprite heartSprite = World.Current.Assets.GetSprite("heart_life"), infiniteHeartSprite = World.Current.Assets.GetSprite("heart_infinite");
    private long shownState = long.MinValue;

    /// <summary>
    /// Forces the next update to write everything again, even if the hearts haven't changed.
    /// </summary>
    protected override void OnEnabled() => shownState = long.MinValue;

    public void Update()
    {
        var infiniteSecondsLeft = Hearts.InfiniteHeartsSecondsLeft;
        var heartCount = Hearts.Count;
        var secondsLeft = infiniteSecondsLeft > 0 ? infiniteSecondsLeft : Hearts.SecondsToNextHeart;
        // Packs three values into one number: 90 seconds and 3 hearts give 9006, or 9007 with
        // infinite hearts. Different states can't collide while the count stays below 50.
        var newState = secondsLeft * 100 + heartCount * 2 + (infiniteSecondsLeft > 0 ? 1 : 0);
        if (newState == shownState) return;
        shownState = newState;
        icon.Sprite = infiniteSecondsLeft > 0 ? infiniteHeartSprite : heartSprite;
        if (infiniteSecondsLeft > 0) countLabel.Text = "";
        else countLabel.SetText($"{heartCount}");
        timeLabel.ShowTime(secondsLeft > 0 ? secondsLeft : null, "پر");
        timeLabel.Color = infiniteSecondsLeft > 0 ? red : null;
        if (getMoreButton != null) getMoreButton.Active = infiniteSecondsLeft <= 0;
    }
}
