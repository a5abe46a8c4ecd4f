/*
 * Presents the stored chests as a grid of cards and lets the player start a countdown, open a
 * chest or take the free one. Refresh is called once per frame; it updates the free chest button
 * directly and compares slot states to decide whether the grid has to be built anew. SlotView
 * builds each card for the state it finds, and OnSlotTapped leads either to TryOpen or to the
 * ChestDetailsWindow dialog. The slots hold the lasting state, so the window only reads it and
 * calls their methods.
 */
namespace Tarnvik.Football;

/// <summary>The four slots and the free chest.</summary>
internal sealed class ChestsWindow : Dialog
{
    private readonly StadiumScene stadium;
    private readonly Grid slots = new Grid("slots") { Columns = 2, Cell = (284, 262), Gap = 16, FromRight = true }.FromTop(0, 386);
    private readonly Button freeChestButton = FootballUi.WideButton("btn_free_sandoogh", Skin.GreenButton, "", sandoogh.free_sandoogh_in_shop, 230);
    /// <summary>
    /// Compared with the current states in Refresh. No real list of states joins to an empty
    /// string, so the grid is filled on the first call.
    /// </summary>
    private string shownStates = "";

    public ChestsWindow(StadiumScene stadium, Action closed) : base("Panel_sandooghha", "صندوقها", 860)
    {
        this.stadium = stadium;
        var gift = UiParts.Box(Skin.MyRow, 584, 128).FromTop(0, 742).With(
            FootballChestKind.etaye_sandoogh_free.CreateImage(104).At(516, 60), FootballUi.TextLine("صندوق رایگان", TextStyles.Name, 190).At(362, 60),
            freeChestButton.At(136, 64));
        // It lies over the lobby's own, as if that stayed lit.
        this.With(slots, gift, LobbyScreen.GemCounter().FromTop(-64, -162)).WithCloseButton(closed);
        Add(new EachFrame(Refresh));
    }

    private void Refresh()
    {
        freeChestButton.Interactable = sandoogh.CanTakeFreeChest;
        // A time is passed only while more than 0 seconds remain. Otherwise it is null, and the
        // text says whether the free chest can be taken or there is no room for it.
        freeChestButton.Label.WriteTime(sandoogh.SecondsToFreeChest is > 0 and var left ? left : null, freeChestButton.Interactable ? "بگیر" : "جا نداری");
        var now = string.Concat(sandoogh.Slots.Select(static slot => slot.State));
        if (now == shownStates) return;
        // Stored before the rebuild, so the next frame compares against what is now on screen.
        shownStates = now;
        slots.ClearChildren().With(sandoogh.Slots.Select(SlotView));
    }

    private Element SlotView(ChestSlot slot)
    {
        if (slot.Kind is not { } kind)
        {
            return UiParts.Box(Skin.InnerPanel, 284, 262, $"ja_sandugh{slot.Number}")
                .With(UiParts.WrappedLabel("هر برد در مسابقه\nیک صندوق دارد", TextStyles.Secondary, 220, 120));
        }
        // Read once for the whole card. This can't go stale for long, since a changed state makes
        // Refresh build a new card.
        var state = slot.State;
        var chest = kind.CreateImage(150).FromTop(0, 124);
        var isShut = state != ChestSlotState.Open;
        var foot = FootballUi.TextLine(isShut ? $"{kind.UnlockHours} ساعت" : "باز کن!", TextStyles.Name, isShut ? 136 : 240, "showTime").FromTop(isShut ? 56 : 0, 220);
        var card = new Button($"btn_sandugh{slot.Number}", state == ChestSlotState.Open ? Skin.MyRow : Skin.Card);
        card.Clicked.Add(() => OnSlotTapped(slot));
        if (state == ChestSlotState.Open) card.Add(UiParts.Rays(250, 1).FromTop(0, 124));
        card.With(chest, FootballUi.TextLine(kind.Name, TextStyles.Body, 240).FromTop(0, 34), foot);
        if (isShut) card.Add(OpenNowPriceRow(slot));
        // Each of the three filled states gets its own effect. Only a counting chest also needs a
        // frame action, which writes the time left over the fixed number of hours in the foot.
        if (state == ChestSlotState.Open) halate_open(chest);
        else if (state == ChestSlotState.Locked) card.Add(halate_lock());
        else card.Add(halate_timerSandugh()).Add(new EachFrame(() => foot.WriteTime(slot.SecondsLeft)));
        return card;
    }

    /// <summary>What it costs to open a chest at once.</summary>
    private static Row OpenNowPriceRow(ChestSlot slot)
    {
        var price = new Label("price", "", TextStyles.Name);
        // The watcher lives on the label itself, so it goes away with the card when the grid is
        // cleared. The check for an empty slot comes first, because without a chest there is no
        // price to work out.
        price.Add(new ValueWatcher<int>(() => slot.State == ChestSlotState.Empty ? 0 : slot.OpenNowPrice, gems => price.Text = NumberFormat.Grouped(gems)));
        return new Row("open_now") { FromRight = true, Gap = 4, Children = [UiParts.Icon("gem", 40), price] }.FromTop(-78, 220);
    }

    /// <summary>The lock floats up and down.</summary>
    private static Image halate_lock()
    {
        var header = UiParts.Icon("lock", 62).FromTop(80, 150);
        // With pingPong the lock travels back the way it came instead of jumping to its start.
        header.MoveTo(new Vector2(0, 9), 1).WithEase(Eases.Smooth).Repeat(0, pingPong: true);
        return header;
    }

    /// <summary>A bar of light passes up and down over the chest, and thins out at both ends.</summary>
    private static Image halate_timerSandugh()
    {
        var navare_sefid = new Image("navare_sefid", "fb_glow") { Size = (190, 34) }.FromTop(0, 72);
        navare_sefid.Animate(0.9f, share =>
        {
            // The bar rises by 110 in one pass: halfway through it stands at -55 with its full
            // height.
            navare_sefid.Position = new Vector2(0, -110 * share);
            navare_sefid.Scale = new Vector2(1, MathF.Sin(share * MathF.PI));
        }).Repeat(0, pingPong: true);
        return navare_sefid;
    }

    /// <summary>The chest swells, rocks three times, shrinks and rests.</summary>
    private static void halate_open(Image chest)
    {
        // Pairs of time and scale. The first and last scale are both 1, so the loop restarts
        // without a jump, and the stretch from 2 to 2.5 is the pause.
        var size = new Curve((0, 1), (0.4f, 1.2f), (1.6f, 1.2f), (2, 1), (2.5f, 1));
        chest.Animate(size.Length, share =>
        {
            var time = share * size.Length;
            chest.Scale = new Vector2(size.At(time));
            // Three full sine waves fit between 0.4 and 1.6. At time 1 the share is 0.5, or one
            // and a half waves, so the chest passes through upright.
            chest.Rotation = -5 * MathF.Sin(Math.Clamp((time - 0.4f) / 1.2f, 0, 1) * 3 * MathF.Tau);
        }).Repeat(0);
    }

    private void OnSlotTapped(ChestSlot slot)
    {
        if (slot.State == ChestSlotState.Open) TryOpen(slot);
        else stadium.Open(ChestDetailsWindow(slot));
    }

    private bool TryOpen(ChestSlot slot)
    {
        // The order matters: a successful Open clears the slot, after which Kind would be null.
        // False means there was no chest or the gems didn't suffice, and then no window opens.
        if (slot.Kind is not { } kind || slot.Open() is not { } cards) return false;
        stadium.Open(new ChestCardsWindow(kind, cards, stadium.Sounds));
        return true;
    }

    /// <summary>
    /// Builds the dialog for a chest that is locked or counting. The kind is fixed at this moment,
    /// while state, time and price are read again in each frame.
    /// </summary>
    private Dialog ChestDetailsWindow(ChestSlot slot)
    {
        var kind = slot.Kind!;
        var dialog = new Dialog("panel_sandoogh_disc", $"صندوق {kind.Name}", 640).WithCloseButton();
        var chest = kind.CreateImage(360).FromTop(0, 240);
        var throb = chest.Add(new sandughMotion1());
        var words = UiParts.WrappedLabel($"{kind.CardCount} کارت دارد و تو {kind.CardsToPick} تا را برمیداری.\nباز شدنش {kind.UnlockHours} ساعت طول میکشد.",
            TextStyles.Heading, 560, 110);
        var start = FootballUi.WideButton("btn_start_timer", Skin.GreenButton, "", dialog.CloseThen(slot.StartClock_qev));
        var now = FootballUi.PriceButton("btn_open_with_gem", Skin.VioletButton, slot.OpenNowPrice, "gem", () =>
        {
            // On success the cards window is already open when this dialog closes. On failure the
            // dialog stays, and the message replaces the description for as long as it is shown.
            if (TryOpen(slot)) dialog.Close();
            else
            {
                words.Text = "برای باز کردن این صندوق الماس کم داری.";
                throb.PulseTwice();
                Audio.Play("denied");
            }
        });
        dialog.Add(new EachFrame(() =>
        {
            if (slot.State == ChestSlotState.Open) dialog.Close();
            // Below this line a chest must be present, since the price is derived from its kind.
            // The slot can be empty here right after the chest was bought open.
            if (slot.State is ChestSlotState.Open or ChestSlotState.Empty) return;
            // Only one countdown may run at a time, so the button is blocked for this chest and
            // for all others while one does.
            start.Interactable = !sandoogh.IsCountdownRunning;
            start.Label.WriteTime(slot.State == ChestSlotState.Counting ? slot.SecondsLeft : null, start.Interactable ? "شروع کن" : "اول آن یکی!");
            now.Text = NumberFormat.Grouped(slot.OpenNowPrice);
        }));
        return dialog.With(UiParts.Rays(380).FromTop(0, 240), chest, words.FromTop(0, 420), start.FromTop(144, 544), now.FromTop(-144, 544));
    }
}
