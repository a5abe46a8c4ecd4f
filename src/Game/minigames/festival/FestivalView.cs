using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Minigames;

/// <summary>The festival's icon on the map. A click on the icon opens the festival's window. After a win, a sweet flies into the icon.</summary>
internal sealed class FestivalView : Component, IUpdate
{
    private const float CandyFlightSeconds = 0.65f;

    /// <summary>How long the map must be visible before the sweet flies into the icon. The scene transition would hide an earlier flight.</summary>
    private const float MinIdleMapSeconds = 0.25f;

    private readonly LevelMapUi levelMapUi;
    private readonly BrenmarSweetFestival festival;
    private readonly FestivalViewModel viewModel;
    private readonly MapFeatureIcon mapIcon;
    private readonly Label winCountLabel = new("Count", "", TextStyles.BodyText with { FontSize = 19 }) { Size = (70, 28), MinFontSize = 12 };
    private readonly Image winCountPanel = MinigameUi.Panel("Tag", 0, -33, 76, 26, Color.FromHex("#FFF8CF"));
    private readonly Image lockImage = MinigameUi.Picture("Lock", 38, 34, 44, 44, "lock");
    private float idleMapSeconds;
    private (string Event, int Wins)? shownWins;

    /// <summary>True if the icon's texts are out of date. They are updated only while the icon is visible.</summary>
    private bool needsRefresh;

    /// <summary>
    /// Set to the current festival's ID after the game has looked for uncollected gifts from earlier festivals. This prevents another search in the next frame.
    /// </summary>
    private string? lastFestivalCheckedForUnclaimedGifts;

    public FestivalView(LevelMapUi levelMapUi, BrenmarSweetFestival festival)
    {
        this.levelMapUi = levelMapUi;
        this.festival = festival;
        viewModel = new FestivalViewModel(festival);
        var jar = MinigameUi.Rect("Candy Jar", 0, 6, 92, 88)
            .WithChildren(MinigameUi.Picture("Jar", 0, 2, 92, 93, "icon_festival"), winCountPanel.WithChildren(winCountLabel), lockImage);
        mapIcon = levelMapUi.AddMapIcon(
            MapIconSlot.Festival, new MapFeatureIcon("btn_festival", jar, "", () => festival.OpenOrShowError(Open)), () => IsIconVisible);
        viewModel.Texts.SetTextDirection(mapIcon);
        festival.Changed.Add(OnFestivalChanged);
    }

    private bool HasFestival => festival.Settings.eventEnabled && festival.Model?.State.definition != null;

    private bool IsIconVisible =>
        HasFestival && Player.HighestLevel + 1 >= festival.Settings.showFromLevel && (viewModel.IsLocked || viewModel.IsRelevantToPlayer);

    public void Update()
    {
        if (needsRefresh && IsIconVisible && levelMapUi.ShouldShowMapIcons) Refresh();
        idleMapSeconds = HasFestival && levelMapUi.IsMapFullyVisible ? idleMapSeconds + World.Current.Clock.RealDeltaTime : 0;
        if (idleMapSeconds >= MinIdleMapSeconds && lastFestivalCheckedForUnclaimedGifts != viewModel.Definition.eventId) ShowUnclaimedGifts();
        if (idleMapSeconds < MinIdleMapSeconds || shownWins is not { } lastShown || viewModel.State.wins <= lastShown.Wins || !IsIconVisible) return;
        shownWins = (viewModel.Definition.eventId, viewModel.State.wins);
        BrenmarSweetFestival.PlaySound("Progress");
        if (!festival.Settings.reducedMotion) RunCoroutine(AnimateCandyIntoIcon());
    }

    private void OnFestivalChanged()
    {
        if (!HasFestival) return;
        needsRefresh = true;
        // When the icon shows a festival for the first time, treat all wins so far as already shown. Only later wins are animated.
        if (shownWins?.Event != viewModel.Definition.eventId) shownWins = (viewModel.Definition.eventId, viewModel.State.wins);
    }

    private void Refresh()
    {
        needsRefresh = false;
        lockImage.Active = viewModel.IsLocked;
        winCountLabel.SetText($"{viewModel.State.wins} / {viewModel.Definition.goals[^1]}");
        viewModel.ShowStatusOrCountdownOnIcon(mapIcon.Caption);
        mapIcon.NotificationBadge.Active = festival.CanClaim(festival.Model!.NextStage);
    }

    private void Open()
    {
        if (!festival.Ready || !HasFestival || !levelMapUi.IsMapFullyVisible) return;
        FestivalWindow.Open(levelMapUi, festival);
        festival.ReportUiOpen();
    }

    private void ShowUnclaimedGifts()
    {
        if (!festival.ClockReady) return;
        lastFestivalCheckedForUnclaimedGifts = viewModel.Definition.eventId;
        if (festival.PayUnclaimedGifts(viewModel.Texts.Get("left")) is not { } gift) return;
        var window = new GiftWindow(gift);
        window.Add(new DestroyWhenDisabled());
        levelMapUi.AddScreenOverMap(window, onBack: window.BackKeyAction!);
        RunCoroutine(OfferNextLevelWhenClosed(window));
    }

    private static IEnumerator OfferNextLevelWhenClosed(Window window)
    {
        while (window.Exists() && window.Active) yield return null;
        LevelsMap.ScheduleLevelStartMenu();
    }

    private IEnumerator AnimateCandyIntoIcon()
    {
        var canvas = mapIcon.Canvas!;
        var candy = MinigameUi.Picture("Flying Candy", 0, 0, 95, 76, FestivalUiArt.Part("FestivalCandy"));
        canvas.Add(candy);
        levelMapUi.IsLevelStartMenuDelayed = true;
        for (var progress = 0f; progress < 1 && levelMapUi.IsMapFullyVisible; progress += World.Current.Clock.RealDeltaTime / CandyFlightSeconds)
        {
            var curveOffset = new Vector2(0, 54 * MathF.Sin(progress * MathF.PI));
            candy.Position = Vector2.Lerp(new(0, 87), canvas.WorldToLocal(winCountLabel.ScreenCentre), Easings.SmoothStartAndEnd(progress)) + curveOffset;
            candy.Scale = new(1.3f - 0.8f * progress);
            yield return null;
        }
        levelMapUi.IsLevelStartMenuDelayed = false;
        candy.Destroy();
        mapIcon.Pulse(0.12f, 0.25f);
    }
}
