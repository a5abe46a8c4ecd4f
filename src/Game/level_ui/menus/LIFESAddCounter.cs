namespace Tarnvik.LevelUi;

/// <summary>
/// Shows when the next heart comes. Only this shop remembers what a heart is wanted for: it goes on to that as soon as one is there.
/// Who wants nothing but hearts can stay until all are.
/// </summary>
public sealed class LIFESAddCounter(Label title, Element wait, Label time, Row hearts, Label price, Button inbox, Label letters) : Component, IUpdate
{
    private long shownSeconds;
    private Action? onHeartAvailable;
    private bool isContinuing;

    private Window Window => (Window)Object;

    /// <summary>A purchase may be under way there.</summary>
    private static bool IsBehindCoinShop => MenuReference.THIS?.GemsShop is { Active: true };

    /// <param name="then">What a heart is wanted for; null for nothing yet.</param>
    public void Open(Action? then)
    {
        // The counter above the shop leads here, too.
        if (Object.Active) return;
        onHeartAvailable = then;
        Object.Active = true;
    }

    protected override void OnEnabled()
    {
        shownSeconds = -1;
        isContinuing = false;
        Window.Interactable = true;
        price.Text = NumberFormat.Grouped(Prices.Current.Hearts);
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
        var left = Hearts.SecondsToNext;
        if (left == shownSeconds) return;
        shownSeconds = left;
        time.WriteTime(left);
    }

    private void Refresh()
    {
        var count = Hearts.Count;
        title.Text = count == 0 ? "قلبهایت تمام شد" : "قلبها";
        wait.Active = count < Hearts.num_heart_total;
        for (var i = 0; i < hearts.Children.Count; i++) ((Image)hearts.Children[i]).IsGrey = i >= count;
        inbox.Interactable = HeartSlots.FilledCount > 0;
        letters.Text = NumberFormat.Grouped(HeartSlots.FilledCount);
        ContinueIfHeartsReady();
    }

    private void ContinueIfHeartsReady()
    {
        if (isContinuing || IsBehindCoinShop || Window.IsClosing || !Object.Active) return;
        if (Hearts.Count < (onHeartAvailable != null ? 1 : Hearts.num_heart_total)) return;
        isContinuing = true;
        Window.Interactable = false;
        RunCoroutine(AnimateHeartsAndClose());
    }

    /// <summary>The new hearts beat once before the window goes.</summary>
    private IEnumerator AnimateHeartsAndClose()
    {
        Audio.Play("heart");
        foreach (var (i, heart) in hearts.Children.Take(Hearts.Count).Index()) heart.Pulse(0.3f, 0.3f).WithDelay(0.06f * i).InRealTime();
        yield return Wait.RealSeconds(0.6f);
        // It can still be opened meanwhile.
        while (IsBehindCoinShop) yield return null;
        var next = onHeartAvailable;
        Window.Close();
        next?.Invoke();
    }
}
