namespace Tarnvik.Football;

/// <summary>Lets the player choose one of the eight zones of the goal, to kick there or to send the goalkeeper there.</summary>
internal sealed class GoalZonePicker : Element
{
    private static readonly float[] columnCenters = [580, 444, 276, 140];

    private readonly Element[] zoneAreas = new Element[PenaltyShot.GoalZoneCount];
    private readonly Image[] targetImages = new Image[PenaltyShot.GoalZoneCount];

    public GoalZonePicker() : base("goal_places")
    {
        Size = (720, 1280);
        Active = false;
        for (var zone = 1; zone <= PenaltyShot.GoalZoneCount; zone++) Add(CreateZone(zone));
        Add(GoalArea);
    }

    /// <summary>An area that covers all zones of the goal. A lesson highlights this area.</summary>
    public Element GoalArea { get; } = new Element("whole") { Size = (608, 296) }.At(360, 590);

    /// <summary>0 if the player hasn't chosen a zone of the goal yet.</summary>
    public int ChosenZone { get; private set; }

    public bool IsOpen => IsActiveInHierarchy && ChosenZone == 0;

    /// <summary>The zones that the player can choose. A smoke card can hide half of them.</summary>
    public IEnumerable<int> SelectableZones => Enumerable.Range(1, PenaltyShot.GoalZoneCount).Where(zone => zoneAreas[zone - 1].Active);

    public static Point GetZoneCenter(int zone) => (columnCenters[(zone - 1) % 4], zone <= 4 ? 516 : 664);

    public static bool IsInRightHalf(int zone) => (zone - 1) % 4 < 2;

    public void Open()
    {
        ChosenZone = 0;
        Active = true;
        for (var i = 0; i < zoneAreas.Length; i++)
        {
            zoneAreas[i].Active = true;
            targetImages[i].Active = true;
            targetImages[i].ShowSprite("fb_target");
            targetImages[i].Size = (104, 104);
            zoneAreas[i].PopIn(0.025f * i);
        }
    }

    public void ChooseZone(int zone)
    {
        if (!IsOpen) return;
        ChosenZone = zone;
        for (var i = 0; i < targetImages.Length; i++) targetImages[i].Active = i == zone - 1;
        targetImages[zone - 1].ShowSprite("fb_target_on");
        targetImages[zone - 1].Size = (128, 128);
        zoneAreas[zone - 1].Pulse(0.25f, 0.2f);
        Audio.Play("star_pop");
    }

    /// <summary>Hides the zones in one half of the goal, or shows all zones if the argument is null.</summary>
    public void HideGoalHalf(bool? isRightHalf)
    {
        for (var i = 0; i < zoneAreas.Length; i++) zoneAreas[i].Active = IsInRightHalf(i + 1) != isRightHalf;
    }

    private Element CreateZone(int zone)
    {
        var target = targetImages[zone - 1] = UiFactory.CreateIcon("fb_target", 104);
        target.Add(new PulseAnimation { MaxScale = 1.06f, PeriodSeconds = 1 });
        var center = GetZoneCenter(zone);
        var touch = new TouchEvents
        {
            OnPressed = _ => ChooseZone(zone), OnHoverStarted = () => target.Color = Palette.LightRays, OnHoverEnded = () => target.Color = Color.White,
        };
        // The inner zones are wider, so that they reach to the middle of the goal.
        var area = new Element($"place_{zone}") { Size = (zone % 4 < 2 ? 140 : 168, 148), BlocksTouches = true, Components = [touch] };
        return zoneAreas[zone - 1] = area.At(center.X, center.Y).WithChildren(target);
    }
}
