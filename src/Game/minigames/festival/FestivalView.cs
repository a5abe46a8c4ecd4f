using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Minigames;

/// <summary>The festival on the map: its icon, the sweet that flies into it after a win, and the way to its window.</summary>
internal sealed class FestivalView : Component, IUpdate
{
    private const float CandyFlightSeconds = 0.65f;

    /// <summary>The sweet waits until the map has come out from behind the curtain.</summary>
    private const float MinMapFreeSeconds = 0.25f;

    private readonly LevelSceneContext levelScene;
    private readonly BrenmarSweetFestival festival;
    private readonly FestivalViewModel viewModel;
    private readonly MapIcon mapIcon;
    private readonly Label winCountLabel = new("Count", "", TextStyles.Body with { Size = 19 }) { Size = (70, 28), MinFontSize = 12 };
    private readonly Image winCountPanel = UiKit.Panel("Tag", 0, -33, 76, 26, Color.Hex("#FFF8CF"));
    private readonly Image lockImage = UiKit.Picture("Lock", 38, 34, 44, 44, "lock");
    private float mapFreeSeconds;
    private (string Event, int Wins)? shownWins;

    /// <summary>The icon's texts are written only while somebody can read them.</summary>
    private bool needsRefresh;

    /// <summary>The festival before which nothing is left to give.</summary>
    private string? unclaimedGiftsCheckedFor;

    public FestivalView(LevelSceneContext stage, BrenmarSweetFestival festival)
    {
        this.levelScene = stage;
        this.festival = festival;
        viewModel = new FestivalViewModel(festival);
        var jar = UiKit.Rect("Candy Jar", 0, 6, 92, 88).With(UiKit.Picture("Jar", 0, 2, 92, 93, "icon_festival"), winCountPanel.With(winCountLabel), lockImage);
        mapIcon = stage.AddIcon(MapIconSlot.Festival, new MapIcon("btn_festival", jar, "", () => festival.OpenUnlessFailed(Open)), () => IsIconVisible);
        viewModel.Texts.SetTextDirection(mapIcon);
        festival.Changed.Add(OnFestivalChanged);
    }

    private bool HasEvent => festival.Settings.eventEnabled && festival.Model?.State.definition != null;

    private bool IsIconVisible => HasEvent && Player.HighestLevel + 1 >= festival.Settings.showFromLevel && (viewModel.IsLocked || viewModel.IsRelevantToPlayer);

    public void Update()
    {
        if (needsRefresh && IsIconVisible && levelScene.IsMapFree) Refresh();
        mapFreeSeconds = HasEvent && levelScene.IsMapFree ? mapFreeSeconds + World.Current.Clock.RealDeltaTime : 0;
        if (mapFreeSeconds >= MinMapFreeSeconds && unclaimedGiftsCheckedFor != viewModel.Definition.eventId) GiveUnclaimedGifts();
        if (mapFreeSeconds < MinMapFreeSeconds || shownWins is not { } seen || viewModel.State.wins <= seen.Wins) return;
        shownWins = (viewModel.Definition.eventId, viewModel.State.wins);
        BrenmarSweetFestival.PlaySound("Progress");
        if (!festival.Settings.reducedMotion) RunCoroutine(AnimateCandyIntoIcon());
    }

    private void OnFestivalChanged()
    {
        if (!HasEvent) return;
        needsRefresh = true;
        // The wins that a festival has when the map is built don't fly in.
        if (shownWins?.Event != viewModel.Definition.eventId) shownWins = (viewModel.Definition.eventId, viewModel.State.wins);
    }

    private void Refresh()
    {
        needsRefresh = false;
        lockImage.Active = viewModel.IsLocked;
        winCountLabel.SetText($"{viewModel.State.wins} / {viewModel.Definition.goals[^1]}");
        viewModel.WriteIconTime(mapIcon.Caption);
        mapIcon.NotificationBadge.Active = festival.CanClaim(festival.Model!.NextStage);
    }

    private void Open()
    {
        if (!festival.Ready || !HasEvent || !levelScene.IsMapFree) return;
        FestivalWindow.Open(levelScene, festival);
        festival.ReportUiOpen();
    }

    private void GiveUnclaimedGifts()
    {
        if (!festival.ClockReady) return;
        unclaimedGiftsCheckedFor = viewModel.Definition.eventId;
        if (festival.PayUnclaimedGifts(viewModel.Texts.Get("left")) is not { } gift) return;
        var window = new GiftWindow(gift);
        window.Add(new DestroyWhenDisabled());
        levelScene.AddScreen(window, back: window.Back!);
        RunCoroutine(OfferNextLevelAfter(window));
    }

    /// <summary>The panel of the next level has made way for the gift.</summary>
    private static IEnumerator OfferNextLevelAfter(Window window)
    {
        while (window.Exists() && window.Active) yield return null;
        LevelsMap.ScheduleLevelEntryMenu();
    }

    private IEnumerator AnimateCandyIntoIcon()
    {
        var canvas = mapIcon.Canvas!;
        var candy = UiKit.Picture("Flying Candy", 0, 0, 95, 76, FestivalUiArt.Part("FestivalCandy"));
        canvas.Add(candy);
        levelScene.IsEntryMenuDelayed = true;
        for (var u = 0f; u < 1 && levelScene.IsMapFree; u += World.Current.Clock.RealDeltaTime / CandyFlightSeconds)
        {
            var bow = new Vector2(0, 54 * MathF.Sin(u * MathF.PI));
            candy.Position = Vector2.Lerp(new(0, 87), canvas.ToLocal(winCountLabel.ScreenCentre), Eases.Smooth(u)) + bow;
            candy.Scale = new(1.3f - 0.8f * u);
            yield return null;
        }
        levelScene.IsEntryMenuDelayed = false;
        candy.Destroy();
        mapIcon.Pulse(0.12f, 0.25f);
    }
}
