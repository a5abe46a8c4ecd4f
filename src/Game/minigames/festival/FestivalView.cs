using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Minigames;

/// <summary>The festival on the map: its icon, the sweet that flies into it after a win, and the way to its window.</summary>
internal sealed class FestivalView : Component, IUpdate
{
    private const float FlightSeconds = 0.65f;

    /// <summary>The sweet waits until the map has come out from behind the curtain.</summary>
    private const float QuietSeconds = 0.25f;

    private readonly LevelStage stage;
    private readonly BrenmarSweetFestival festival;
    private readonly FestivalReading reading;
    private readonly MapIcon icon;
    private readonly Label count = new("Count", "", Type.Body with { Size = 19 }) { Size = (70, 28), SmallestSize = 12 };
    private readonly Image tag = UiKit.Panel("Tag", 0, -33, 76, 26, Color.Hex("#FFF8CF"));
    private readonly Image padlock = UiKit.Picture("Lock", 38, 34, 44, 44, "lock");
    private float quiet;
    private (string Event, int Wins)? shown;

    /// <summary>The icon's texts are written only while somebody can read them.</summary>
    private bool stale;

    /// <summary>The festival before which nothing is left to give.</summary>
    private string? settled;

    public FestivalView(LevelStage stage, BrenmarSweetFestival festival)
    {
        this.stage = stage;
        this.festival = festival;
        reading = new FestivalReading(festival);
        var jar = UiKit.Rect("Candy Jar", 0, 6, 92, 88).With(UiKit.Picture("Jar", 0, 2, 92, 93, "icon_festival"), tag.With(count), padlock);
        icon = stage.AddIcon(MapPlace.Festival, new MapIcon("btn_festival", jar, "", () => festival.Enter(Open)), () => HasIcon);
        reading.Words.Direct(icon);
        festival.Changed.Add(Notice);
    }

    private bool HasEvent => festival.Settings.eventEnabled && festival.Model?.State.definition != null;

    private bool HasIcon => HasEvent && Player.HighestLevel + 1 >= festival.Settings.showFromLevel && (reading.IsLocked || reading.HasPart);

    public void Update()
    {
        if (stale && HasIcon && stage.IsMapFree) Refresh();
        quiet = HasEvent && stage.IsMapFree ? quiet + World.Current.Clock.RealDeltaTime : 0;
        if (quiet >= QuietSeconds && settled != reading.Definition.eventId) GiveLeft();
        if (quiet < QuietSeconds || shown is not { } seen || reading.State.wins <= seen.Wins) return;
        shown = (reading.Definition.eventId, reading.State.wins);
        BrenmarSweetFestival.PlaySound("Progress");
        if (!festival.Settings.reducedMotion) Run(FlyIn());
    }

    private void Notice()
    {
        if (!HasEvent) return;
        stale = true;
        // The wins that a festival has when the map is built don't fly in.
        if (shown?.Event != reading.Definition.eventId) shown = (reading.Definition.eventId, reading.State.wins);
    }

    private void Refresh()
    {
        stale = false;
        padlock.Active = reading.IsLocked;
        count.Write($"{reading.State.wins} / {reading.Definition.goals[^1]}");
        reading.WriteIconTime(icon.Caption);
        icon.Mark.Active = festival.CanClaim(festival.Model!.NextStage);
    }

    private void Open()
    {
        if (!festival.Ready || !HasEvent || !stage.IsMapFree) return;
        FestivalWindow.Open(stage, festival);
        festival.ReportUiOpen();
    }

    private void GiveLeft()
    {
        if (!festival.ClockReady) return;
        settled = reading.Definition.eventId;
        if (festival.TakeLeft(reading.Words.T("left")) is not { } gift) return;
        var window = new GiftWindow(gift);
        window.Add(new Fleeting());
        stage.AddScreen(window, back: window.Back!);
        Run(OfferAfter(window));
    }

    /// <summary>The panel of the next level has made way for the gift.</summary>
    private static IEnumerator OfferAfter(Window window)
    {
        while (window.Exists() && window.Active) yield return null;
        LevelsMap.OfferNext();
    }

    private IEnumerator FlyIn()
    {
        var canvas = icon.Canvas!;
        var candy = UiKit.Picture("Flying Candy", 0, 0, 95, 76, FestivalUiArt.Part("FestivalCandy"));
        canvas.Add(candy);
        stage.IsTelling = true;
        for (var u = 0f; u < 1 && stage.IsMapFree; u += World.Current.Clock.RealDeltaTime / FlightSeconds)
        {
            var bow = new Vector2(0, 54 * MathF.Sin(u * MathF.PI));
            candy.Position = Vector2.Lerp(new(0, 87), canvas.ToLocal(count.ScreenCentre), Eases.Smooth(u)) + bow;
            candy.Scale = new(1.3f - 0.8f * u);
            yield return null;
        }
        stage.IsTelling = false;
        candy.Destroy();
        icon.Pulse(0.12f, 0.25f);
    }
}
