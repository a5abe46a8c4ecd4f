namespace Tarnvik.LevelUi;

/// <summary>
/// Shows when the next heart comes. Only this shop remembers what a heart is wanted for: it goes on to that as soon as one is there.
/// Who wants nothing but hearts can stay until all are.
/// </summary>
public sealed class LIFESAddCounter(Label title, Element wait, Label time, Row hearts, Label price, Button inbox, Label letters) : Component, IUpdate
{
    private long shown;
    private Action? wantedFor;
    private bool leadsOn;

    private Window Window => (Window)Object;

    /// <summary>A purchase may be under way there.</summary>
    private static bool IsBehindCoinShop => MenuReference.THIS?.GemsShop is { Active: true };

    /// <param name="then">What a heart is wanted for; null for nothing yet.</param>
    public void Open(Action? then)
    {
        // The counter above the shop leads here, too.
        if (Object.Active) return;
        wantedFor = then;
        Object.Active = true;
    }

    protected override void OnEnabled()
    {
        shown = -1;
        leadsOn = false;
        Window.Interactable = true;
        price.Text = Figures.Grouped(Prices.Current.Hearts);
        Hearts.Changed.Add(Look);
        Look();
    }

    protected override void OnDisabled()
    {
        wantedFor = null;
        Hearts.Changed.Remove(Look);
    }

    public void Update()
    {
        LeadOn();
        var left = Hearts.SecondsToNext;
        if (left == shown) return;
        shown = left;
        time.WriteTime(left);
    }

    private void Look()
    {
        var count = Hearts.Count;
        title.Text = count == 0 ? "قلبهایت تمام شد" : "قلبها";
        wait.Active = count < Hearts.num_heart_total;
        for (var i = 0; i < hearts.Children.Count; i++) ((Image)hearts.Children[i]).Grey = i >= count;
        inbox.Interactable = HeartSlots.Full > 0;
        letters.Text = Figures.Grouped(HeartSlots.Full);
        LeadOn();
    }

    private void LeadOn()
    {
        if (leadsOn || IsBehindCoinShop || Window.IsClosing || !Object.Active) return;
        if (Hearts.Count < (wantedFor != null ? 1 : Hearts.num_heart_total)) return;
        leadsOn = true;
        Window.Interactable = false;
        Run(ShowHearts());
    }

    /// <summary>The new hearts beat once before the window goes.</summary>
    private IEnumerator ShowHearts()
    {
        Audio.Play("heart");
        foreach (var (i, heart) in hearts.Children.Take(Hearts.Count).Index()) heart.Pulse(0.3f, 0.3f).After(0.06f * i).InRealTime();
        yield return Wait.RealSeconds(0.6f);
        // It can still be opened meanwhile.
        while (IsBehindCoinShop) yield return null;
        var next = wantedFor;
        Window.Close();
        next?.Invoke();
    }
}
