/*
 * Shows what each ChestSlot holds and turns taps into calls on it. A FrameAction runs Refresh,
 * which polls sandoogh, because countdowns end on their own and nothing here is notified of it.
 * When a slot state differs from the last poll, the grid is emptied and CreateSlotView makes new
 * cards. From there OnSlotTapped opens a ready chest through TryOpenChest or shows the details
 * window, whose gem button uses the same TryOpenChest. Opening empties the slot in storage, and
 * the next Refresh picks that up.
 */
namespace Tarnvik.Football;

/// <summary>Shows the four slots with the player's football chests, and below them the next free chest.</summary>
internal sealed class FootballChestsWindow : Dialog
{
    private readonly StadiumScene stadium;
    private readonly Grid slotGrid = new Grid(
        "slots")
    { ColumnCount = 2, CellSize = (284, 262), ChildSpacing = 16, IsRightToLeft = true }.WithOffsetFromTopCentre(0, 386);
    private readonly Button freeChestButton = FootballUi.CreateWideButton("btn_free_sandoogh", Skin.GreenButton, "", sandoogh.free_sandoogh_in_shop, 230);
    /// <summary>
    /// The names of all slot states joined in slot order, such as "LockedEmptyEmptyOpen". The empty
    /// start value forces the first build of the grid.
    /// </summary>
    private string slotStatesAtLastRefresh = "";

    public FootballChestsWindow(StadiumScene stadium, Action onClosed) : base("Panel_sandooghha", "صندوقها", 860)
    {
        this.stadium = stadium;
        var freeChestRow = UiFactory.CreatePanelImage(Skin.HighlightedRow, 584, 128).WithOffsetFromTopCentre(0, 742).WithChildren(
            FootballChestKind.etaye_sandoogh_free.CreateChestImage(104).At(516, 60),
            FootballUi.CreateTextLine("صندوق رایگان", TextStyles.ListRowTitle, 190).At(362, 60),
            freeChestButton.At(136, 64));
        // The lobby's gem counter is darkened behind this window, so show a bright one in the same place. Fade it in when the window has stopped growing,
        // because it moves with the window.
        var gemCounter = StadiumLobbyScreen.CreateGemCounter().WithOffsetFromTopCentre(-64, -162);
        gemCounter.Alpha = 0;
        gemCounter.FadeTo(1, 0.15f).WithDelay(0.35f);
        this.WithChildren(slotGrid, freeChestRow, gemCounter).AddCloseButton(onClosed);
        Add(new FrameAction(Refresh));
    }

    private void Refresh()
    {
        // Polled along with the label below, whose text depends on it: when no waiting time is
        // left, it says "take" if the button works and "no room" if it doesn't.
        freeChestButton.IsInteractable = sandoogh.CanTakeFreeChest;
        freeChestButton.Label.ShowTime(sandoogh.SecondsToFreeChest is > 0 and var left ? left : null, freeChestButton.IsInteractable ? "بگیر" : "جا نداری");
        var slotStates = string.Concat(sandoogh.ChestSlots.Select(static slot => slot.State));
        // Cards stay in place as long as this matches, which keeps their looping animations
        // running and their buttons alive. Anything on a card that changes within one state must
        // therefore refresh itself, as the price row and the countdown label do.
        if (slotStates == slotStatesAtLastRefresh) return;
        slotStatesAtLastRefresh = slotStates;
        slotGrid.ClearChildren().WithChildren(sandoogh.ChestSlots.Select(CreateSlotView));
    }

    private Element CreateSlotView(ChestSlot slot)
    {
        // Kind is null just when the slot's state is Empty, so the code below deals with Locked,
        // Counting and Open only.
        if (slot.Kind is not { } kind)
        {
            return UiFactory.CreatePanelImage(Skin.InnerPanel, 284, 262, $"ja_sandugh{slot.Number}")
                .WithChildren(UiFactory.CreateWrappedLabel("هر برد در مسابقه\nیک صندوق دارد", TextStyles.SecondaryText, 220, 120));
        }
        var state = slot.State;
        var chest = kind.CreateChestImage(150).WithOffsetFromTopCentre(0, 124);
        var isClosed = state != ChestSlotState.Open;
        // A closed chest shares its bottom line with the gem price, so this label is narrower and
        // sits 56 to the right. An open one has no price, and its label is centred at the full
        // width of 240.
        var footerLabel = FootballUi.CreateTextLine(
            isClosed ? $"{kind.UnlockHours} ساعت" : "باز کن!", TextStyles.ListRowTitle, isClosed ? 136 : 240, "showTime")
            .WithOffsetFromTopCentre(isClosed ? 56 : 0, 220);
        var card = new Button($"btn_sandugh{slot.Number}", state == ChestSlotState.Open ? Skin.HighlightedRow : Skin.Card);
        card.OnClicked.Add(() => OnSlotTapped(slot));
        if (state == ChestSlotState.Open) card.Add(UiFactory.CreateLightRays(250, 1).WithOffsetFromTopCentre(0, 124));
        card.WithChildren(chest, FootballUi.CreateTextLine(kind.Name, TextStyles.BodyText, 240).WithOffsetFromTopCentre(0, 34), footerLabel);
        if (isClosed) card.Add(CreateOpenNowPriceRow(slot));
        if (state == ChestSlotState.Open) halate_open(chest);
        else if (state == ChestSlotState.Locked) card.Add(halate_lock());
        else card.Add(halate_timerSandugh()).Add(new FrameAction(() => footerLabel.ShowTime(slot.SecondsUntilOpen)));
        return card;
    }

    /// <summary>
    /// The gem price of a counting chest falls as time passes, so the label watches the value
    /// instead of getting a fixed text. It reads 0 for an empty slot because OpenNowGemPrice
    /// dereferences Kind, which is null once the chest has been opened, and this row may still
    /// exist until the next Refresh.
    /// </summary>
    private static Row CreateOpenNowPriceRow(ChestSlot slot)
    {
        var price = new Label("price", "", TextStyles.ListRowTitle);
        price.Add(new ValueWatcher<int>(
            () => slot.State == ChestSlotState.Empty ? 0 : slot.OpenNowGemPrice, gemPrice => price.Text = NumberAndTimeFormat.FormatThousands(gemPrice)));
        return new Row("open_now") { IsRightToLeft = true, ChildSpacing = 4, Children = [UiFactory.CreateIcon("gem", 40), price] }.WithOffsetFromTopCentre(
            -78, 220);
    }

    /// <summary>Creates the floating lock of a chest whose countdown hasn't been started.</summary>
    private static Image halate_lock()
    {
        var header = UiFactory.CreateIcon("lock", 62).WithOffsetFromTopCentre(80, 150);
        // Reversing every second run makes the movement of 9 units continuous; a plain repeat
        // would snap the lock back after each run.
        header.MoveTo(new Vector2(0, 9), 1).WithEase(Easings.SmoothStartAndEnd).Repeat(0, reversesEverySecondRun: true);
        return header;
    }

    /// <summary>Creates the effect for a chest whose countdown is running: a bar of light that moves up and down.</summary>
    private static Image halate_timerSandugh()
    {
        var navare_sefid = new Image("navare_sefid", "fb_glow") { Size = (190, 34) }.WithOffsetFromTopCentre(0, 72);
        navare_sefid.Animate(0.9f, progress =>
        {
            navare_sefid.Position = new Vector2(0, -110 * progress);
            // Only the height is scaled: sin(0) and sin(π) give a flat bar at both ends, and
            // progress 0.5 gives the full 34. The change of direction is thus hidden.
            navare_sefid.Scale = new Vector2(1, MathF.Sin(progress * MathF.PI));
        }).Repeat(0, reversesEverySecondRun: true);
        return navare_sefid;
    }

    /// <summary>Animates a chest that can be opened: it grows, rocks three times, shrinks and pauses.</summary>
    private static void halate_open(Image chest)
    {
        // Each pair is a time and a scale with straight lines between, so time 0.2 gives 1.1. The
        // last time, 2.5, sets the length of one loop.
        var size = new LinearCurve((0, 1), (0.4f, 1.2f), (1.6f, 1.2f), (2, 1), (2.5f, 1));
        chest.Animate(size.DurationSeconds, progress =>
        {
            var time = progress * size.DurationSeconds;
            chest.Scale = new Vector2(size.GetValueAt(time));
            // Clamping maps the times before 0.4 to 0 and those after 1.6 to 1, and both give a
            // sine of about 0. The tilt, at most 5 either way, thus happens only at full size.
            chest.Rotation = -5 * MathF.Sin(Math.Clamp((time - 0.4f) / 1.2f, 0, 1) * 3 * MathF.Tau);
        }).Repeat(0);
    }

    private void OnSlotTapped(ChestSlot slot)
    {
        // The result isn't needed here. An open chest has no seconds left, so its price comes to
        // 0, and Refresh redraws the slot afterwards.
        if (slot.State == ChestSlotState.Open) TryOpenChest(slot);
        else stadium.Open(CreateChestDetailsWindow(slot));
    }

    /// <summary>
    /// Kind is taken first, since Open removes it from storage along with the chest. Open has also
    /// given the prizes by the time it returns, so the cards window only reveals them and closing
    /// it early loses nothing.
    /// </summary>
    private bool TryOpenChest(ChestSlot slot)
    {
        if (slot.Kind is not { } kind || slot.Open() is not { } cards) return false;
        stadium.Open(new ChestCardsWindow(kind, cards, stadium.Sounds));
        return true;
    }

    /// <summary>
    /// Needs a slot that holds a chest. The button that leads here exists only on such slots.
    /// </summary>
    private Dialog CreateChestDetailsWindow(ChestSlot slot)
    {
        var kind = slot.Kind!;
        var dialog = new Dialog("panel_sandoogh_disc", $"صندوق {kind.Name}", 640).AddCloseButton();
        var chest = kind.CreateChestImage(360).WithOffsetFromTopCentre(0, 240);
        var chestPulse = chest.Add(new sandughMotion1());
        var descriptionLabel = UiFactory.CreateWrappedLabel(
            $"{kind.CardCount} کارت دارد و تو {kind.CardsToPick} تا را برمیداری.\nباز شدنش {kind.UnlockHours} ساعت طول میکشد.",
            TextStyles.Heading, 560, 110);
        var startButton = FootballUi.CreateWideButton("btn_start_timer", Skin.GreenButton, "", dialog.CreateCloseHandler(slot.StartClock_qev));
        var openNowButton = FootballUi.CreatePriceButton("btn_open_with_gem", Skin.VioletButton, slot.OpenNowGemPrice, "gem", () =>
        {
            // Here a chest is present, so a failure is explained to the player as too few gems.
            // Nothing was spent or changed, and the button can be tried again.
            if (TryOpenChest(slot)) dialog.Close();
            else
            {
                descriptionLabel.Text = "برای باز کردن این صندوق الماس کم داری.";
                chestPulse.PulseTwice();
                Audio.Play("denied");
            }
        });
        dialog.Add(new FrameAction(() =>
        {
            // The countdown can run out while this window is open. The chest then opens for free
            // from its slot, so an offer to pay makes no sense any more.
            if (slot.State == ChestSlotState.Open) dialog.Close();
            // Reading the price of an empty slot would fail on its missing kind. That state occurs
            // when the gem button has just opened the chest.
            if (slot.State is ChestSlotState.Open or ChestSlotState.Empty) return;
            // Mirrors the check in StartClock_qev, which does nothing while any countdown runs. If
            // this chest is the one counting, the label shows its time; otherwise it asks the
            // player to wait for the other one.
            startButton.IsInteractable = !sandoogh.IsChestCountdownRunning;
            startButton.Label.ShowTime(
                slot.State == ChestSlotState.Counting ? slot.SecondsUntilOpen : null, startButton.IsInteractable ? "شروع کن" : "اول آن یکی!");
            openNowButton.Text = NumberAndTimeFormat.FormatThousands(slot.OpenNowGemPrice);
        }));
        return dialog.WithChildren(
            UiFactory.CreateLightRays(380).WithOffsetFromTopCentre(0, 240), chest, descriptionLabel.WithOffsetFromTopCentre(0, 420),
            startButton.WithOffsetFromTopCentre(144, 544),
            openNowButton.WithOffsetFromTopCentre(-144, 544));
    }
}
