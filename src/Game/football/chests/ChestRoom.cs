/*
 * Draws the chest slots and the free chest button, and keeps both in step with sandoogh while the
 * dialog is open. Follow runs each frame, but rebuilds the slot cards only when some slot's state
 * has changed. A tap on a card goes to Touch, which opens a chest that is ready and shows the
 * Description dialog for one that isn't. Both ways of opening meet in TryOpen, which hands the
 * cards to a ChestCards dialog. Nothing here stores a chest's state; it is read from the slot each
 * time.
 */
namespace Tarnvik.Football;

/// <summary>The four slots and the free chest.</summary>
internal sealed class ChestRoom : Dialog
{
    private readonly Stadium stadium;
    private readonly Grid slots = new Grid("slots") { Columns = 2, Cell = (284, 262), Gap = 16, FromRight = true }.FromTop(0, 386);
    private readonly Button free = Props.Wide("btn_free_sandoogh", Skin.Green, "", sandoogh.free_sandoogh_in_shop, 230);
    /// <summary>
    /// The joined slot states at the last rebuild. It starts empty, so the first Follow sees a
    /// difference and fills the grid.
    /// </summary>
    private string shown = "";

    public ChestRoom(Stadium stadium, Action closed) : base("Panel_sandooghha", "صندوقها", 860)
    {
        this.stadium = stadium;
        var gift = Parts.Box(Skin.MyRow, 584, 128).FromTop(0, 742).With(
            SandooghKind.etaye_sandoogh_free.Picture(104).At(516, 60), Props.Line("صندوق رایگان", Type.Name, 190).At(362, 60),
            free.At(136, 64));
        // It lies over the lobby's own, as if that stayed lit.
        this.With(slots, gift, Lobby.Gems().FromTop(-64, -162)).Closable(closed);
        Add(new EachFrame(Follow));
    }

    private void Follow()
    {
        free.Interactable = sandoogh.OffersFree;
        free.Label.WriteTime(sandoogh.SecondsToFree is > 0 and var left ? left : null, free.Interactable ? "بگیر" : "جا نداری");
        // Rebuilding each frame would restart the animations and replace buttons under the
        // player's finger. What changes while the state stays the same, the price and the time
        // left, updates itself inside the card.
        var now = string.Concat(sandoogh.All.Select(static slot => slot.State));
        if (now == shown) return;
        shown = now;
        slots.Emptied().With(sandoogh.All.Select(Slot));
    }

    private Element Slot(ChestSlot slot)
    {
        if (slot.Kind is not { } kind)
        {
            return Parts.Box(Skin.Inner, 284, 262, $"ja_sandugh{slot.Number}")
                .With(Parts.Lines("هر برد در مسابقه\nیک صندوق دارد", Type.Second, 220, 120));
        }
        var state = slot.State;
        var chest = kind.Picture(150).FromTop(0, 124);
        // Empty slots have returned above, so this means locked or counting. The foot then moves
        // right and gets narrower, which leaves the left side to the price.
        var isShut = state != SlotState.Open;
        var foot = Props.Line(isShut ? $"{kind.Hours} ساعت" : "باز کن!", Type.Name, isShut ? 136 : 240, "showTime").FromTop(isShut ? 56 : 0, 220);
        var card = new Button($"btn_sandugh{slot.Number}", state == SlotState.Open ? Skin.MyRow : Skin.Card);
        card.Click.Add(() => Touch(slot));
        if (state == SlotState.Open) card.Add(Parts.Rays(250, 1).FromTop(0, 124));
        card.With(chest, Props.Line(kind.Name, Type.Body, 240).FromTop(0, 34), foot);
        if (isShut) card.Add(PriceNow(slot));
        if (state == SlotState.Open) halate_open(chest);
        else if (state == SlotState.Locked) card.Add(halate_lock());
        else card.Add(halate_timerSandugh()).Add(new EachFrame(() => foot.WriteTime(slot.SecondsLeft)));
        return card;
    }

    /// <summary>What it costs to open a chest at once.</summary>
    private static Row PriceNow(ChestSlot slot)
    {
        var price = new Label("price", "", Type.Name);
        // An empty slot gives 0 instead of asking for its price, because the chest can be opened
        // before Follow removes this card.
        price.Add(new Following<int>(() => slot.State == SlotState.Empty ? 0 : slot.Price, gems => price.Text = Figures.Grouped(gems)));
        return new Row("open_now") { FromRight = true, Gap = 4, Children = [Parts.Icon("gem", 40), price] }.FromTop(-78, 220);
    }

    /// <summary>The lock floats up and down.</summary>
    private static Image halate_lock()
    {
        var header = Parts.Icon("lock", 62).FromTop(80, 150);
        header.MoveTo(new Vector2(0, 9), 1).With(Eases.Smooth).Repeat(0, pingPong: true);
        return header;
    }

    /// <summary>A bar of light passes up and down over the chest, and thins out at both ends.</summary>
    private static Image halate_timerSandugh()
    {
        var navare_sefid = new Image("navare_sefid", "fb_glow") { Size = (190, 34) }.FromTop(0, 72);
        navare_sefid.Animate(0.9f, share =>
        {
            navare_sefid.Position = new Vector2(0, -110 * share);
            // The sine is 0 at both ends and 1 halfway, so the bar has no height where it turns
            // round.
            navare_sefid.Scale = new Vector2(1, MathF.Sin(share * MathF.PI));
        }).Repeat(0, pingPong: true);
        return navare_sefid;
    }

    /// <summary>The chest swells, rocks three times, shrinks and rests.</summary>
    private static void halate_open(Image chest)
    {
        var size = new Curve((0, 1), (0.4f, 1.2f), (1.6f, 1.2f), (2, 1), (2.5f, 1));
        chest.Animate(size.Length, share =>
        {
            var time = share * size.Length;
            chest.Scale = new Vector2(size.At(time));
            // The clamp limits the rocking to the time from 0.4 to 1.6, when the size stays at
            // 1.2. At time 0.5 the share is 1/12, a quarter of a swing, which gives -5; outside
            // the span the sine is about 0 and the chest stands straight.
            chest.Rotation = -5 * MathF.Sin(Math.Clamp((time - 0.4f) / 1.2f, 0, 1) * 3 * MathF.Tau);
        }).Repeat(0);
    }

    private void Touch(ChestSlot slot)
    {
        if (slot.State == SlotState.Open) TryOpen(slot);
        else stadium.Open(Description(slot));
    }

    private bool TryOpen(ChestSlot slot)
    {
        // The kind is read before Open, which empties the slot; the new dialog still needs it.
        if (slot.Kind is not { } kind || slot.Open() is not { } cards) return false;
        stadium.Open(new ChestCards(kind, cards, stadium.Sounds));
        return true;
    }

    private Dialog Description(ChestSlot slot)
    {
        // Expects a filled slot. Touch is reached only from cards that were built for one.
        var kind = slot.Kind!;
        var dialog = new Dialog("panel_sandoogh_disc", $"صندوق {kind.Name}", 640).Closable();
        var chest = kind.Picture(360).FromTop(0, 240);
        var throb = chest.Add(new sandughMotion1());
        var words = Parts.Lines($"{kind.Cards} کارت دارد و تو {kind.Choose} تا را برمیداری.\nباز شدنش {kind.Hours} ساعت طول میکشد.",
            Type.Heading, 560, 110);
        var start = Props.Wide("btn_start_timer", Skin.Green, "", dialog.Then(slot.StartClock_qev));
        var now = Props.Priced("btn_open_with_gem", Skin.Violet, slot.Price, "gem", () =>
        {
            if (TryOpen(slot)) dialog.Close();
            else
            {
                words.Text = "برای باز کردن این صندوق الماس کم داری.";
                throb.Throb();
                Audio.Play("denied");
            }
        });
        // Runs while the dialog is shown: the countdown may end and the price may fall in the
        // meantime. It stops at an open or empty slot, where there is no time or price left to
        // show.
        dialog.Add(new EachFrame(() =>
        {
            if (slot.State == SlotState.Open) dialog.Close();
            if (slot.State is SlotState.Open or SlotState.Empty) return;
            // False while any chest counts, this one or another. The label tells them apart: the
            // time left for this one, a hint to wait for the other.
            start.Interactable = !sandoogh.IsCounting;
            start.Label.WriteTime(slot.State == SlotState.Counting ? slot.SecondsLeft : null, start.Interactable ? "شروع کن" : "اول آن یکی!");
            now.Text = Figures.Grouped(slot.Price);
        }));
        return dialog.With(Parts.Rays(380).FromTop(0, 240), chest, words.FromTop(0, 420), start.FromTop(144, 544), now.FromTop(-144, 544));
    }
}
