namespace Tarnvik.LevelUi;

/// <summary>Updates the heart shop, and closes it as soon as the player has enough hearts.</summary>
public sealed class LIFESAddCounter(Label titleLabel, Element waitPanel, Label timeLabel, Row heartRow, Label priceLabel) : Component, IUpdate
{
    private long shownSecondsToNextHeart;
    private Action? onHeartAvailable;
    private bool isContinuing;

    private Window Window => (Window)Object;

    /// <summary>While the coin shop is open, the heart shop doesn't close by itself, because the player may be buying coins to pay for hearts.</summary>
    private static bool IsCoinShopOpen => MenuReference.THIS?.GemsShop is { Active: true };

    /// <param name="heartAvailableCallback">Called as soon as the player has a heart, for example to start a level. Null if no action needs a heart.</param>
    public void Open(Action? heartAvailableCallback)
    {
        // If the shop is already open, keep its callback. The heart counter above the open shop also calls this method, but without a callback.
        if (Object.Active) return;
        onHeartAvailable = heartAvailableCallback;
        Object.Active = true;
    }

    protected override void OnEnabled()
    {
        shownSecondsToNextHeart = -1;
        isContinuing = false;
        Window.IsInteractable = true;
        priceLabel.Text = NumberAndTimeFormat.FormatThousands(Prices.Current.Hearts);
        Hearts.Changed.Add(Refresh);
        Refresh();
    }

    protected override void OnDisabled()
    {
        onHeartAvailable = null;
        Hearts.Changed.Remove(Refresh);
    }

    public void Update()
    {
        ContinueIfHeartsReady();
        var left = Hearts.SecondsToNextHeart;
        if (left == shownSecondsToNextHeart) return;
        shownSecondsToNextHeart = left;
        timeLabel.ShowTime(left);
    }

    private void Refresh()
    {
        var count = Hearts.Count;
        titleLabel.Text = count == 0 ? "قلبهایت تمام شد" : "قلبها";
        waitPanel.Active = count < Hearts.num_heart_total;
        for (var i = 0; i < heartRow.Children.Count; i++) ((Image)heartRow.Children[i]).IsGrey = i >= count;
        ContinueIfHeartsReady();
    }

    private void ContinueIfHeartsReady()
    {
        if (isContinuing || IsCoinShopOpen || Window.IsClosing || !Object.Active) return;
        if (Hearts.Count < (onHeartAvailable != null ? 1 : Hearts.num_heart_total)) return;
        isContinuing = true;
        Window.IsInteractable = false;
        RunCoroutine(AnimateHeartsAndClose());
    }

    /// <summary>Lets the hearts beat once, then closes the window and performs the action for which the player needed a heart.</summary>
    private IEnumerator AnimateHeartsAndClose()
    {
        Audio.Play("heart");
        foreach (var (i, heart) in heartRow.Children.Take(Hearts.Count).Index()) heart.Pulse(0.3f, 0.3f).WithDelay(0.06f * i).UseRealTime();
        yield return Wait.RealSeconds(0.6f);
        // The player may have opened the coin shop during the animation. Wait until the coin shop is closed.
        while (IsCoinShopOpen) yield return null;
        var next = onHeartAvailable;
        Window.Close();
        next?.Invoke();
    }
}
