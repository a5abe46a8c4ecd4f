using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Shows when the next heart comes. Who had none goes on to the level as soon as one is there.</summary>
public sealed class LIFESAddCounter(Label title, Label time, Row hearts, Label price, Button inbox, Label letters) : Component, IUpdate
{
    private long shown;
    private bool hadNone, leadsOn;

    private Window Window => (Window)Object;

    protected override void OnEnabled()
    {
        shown = -1;
        leadsOn = false;
        Window.Interactable = true;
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
        time.WriteTime(left);
    }

    private void Look()
    {
        var count = Hearts.Count;
        for (var i = 0; i < hearts.Children.Count; i++) ((Image)hearts.Children[i]).Grey = i >= count;
        inbox.Interactable = HeartSlots.Full > 0;
        letters.Text = Figures.Grouped(HeartSlots.Full);
        LeadOn();
    }

    /// <summary>Not from behind the coin shop: a purchase may be under way there.</summary>
    private void LeadOn()
    {
        if (leadsOn || MenuReference.THIS?.GemsShop is { Active: true }) return;
        if (Hearts.Count < (hadNone ? 1 : Hearts.num_heart_total) || !Object.Active) return;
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
        Window.Close();
        if (hadNone && LevelManager.THIS.Live() != null) GUIUtils.StartGame();
    }
}
