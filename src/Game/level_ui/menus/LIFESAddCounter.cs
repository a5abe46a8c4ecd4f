namespace Tarnvik.LevelUi;

/// <summary>Shows when the next heart comes. Who had none goes on to the level as soon as one is there.</summary>
public sealed class LIFESAddCounter(Label title, Label time, Row hearts, Label price, Button inbox, Label letters) : Component, IUpdate
{
    private long shown;
    private bool hadNone;

    protected override void OnEnabled()
    {
        shown = -1;
        hadNone = Hearts.Count == 0;
        title.Text = hadNone ? "قلبت تمام شد" : "قلبها";
        price.Text = Figures.Grouped(Prices.Current.Hearts);
        Hearts.Changed.Add(Look);
        Look();
    }

    protected override void OnDisabled() => Hearts.Changed.Remove(Look);

    public void Update()
    {
        LeadOn();
        var left = Hearts.SecondsToNext;
        if (left == shown) return;
        shown = left;
        time.Text = Figures.Time(left);
    }

    private void Look()
    {
        var count = Hearts.Count;
        for (var i = 0; i < hearts.Children.Count; i++) ((Image)hearts.Children[i]).Grey = i >= count;
        // Hearts that wait in the inbox cost nothing.
        inbox.Active = HeartSlots.Full > 0;
        letters.Text = Figures.Grouped(HeartSlots.Full);
        LeadOn();
    }

    /// <summary>Not from behind the coin shop: a purchase may be under way there.</summary>
    private void LeadOn()
    {
        if (MenuReference.THIS?.GemsShop is { Active: true } || Hearts.Count < (hadNone ? 1 : Hearts.num_heart_total) || !Object.Active) return;
        Object.Active = false;
        if (hadNone) GUIUtils.StartGame();
    }
}
