namespace Tarnvik.Football;

/// <summary>The eight places of the goal, to shoot at or to dive to.</summary>
internal sealed class GoalZonePicker : Element
{
    private static readonly float[] columnCentres = [580, 444, 276, 140];

    private readonly Element[] zones = new Element[PenaltyShot.ZoneCount];
    private readonly Image[] targetImages = new Image[PenaltyShot.ZoneCount];

    public GoalZonePicker() : base("goal_places")
    {
        Size = (720, 1280);
        Active = false;
        for (var place = 1; place <= PenaltyShot.ZoneCount; place++) Add(CreateZone(place));
        Add(WholeGoal);
    }

    /// <summary>All places together, for who points at them.</summary>
    public Element WholeGoal { get; } = new Element("whole") { Size = (608, 296) }.At(360, 590);

    /// <summary>0 until one is tapped.</summary>
    public int ChosenZone { get; private set; }

    public bool IsOpen => ActiveInHierarchy && ChosenZone == 0;

    /// <summary>Those that can be tapped.</summary>
    public IEnumerable<int> FreeZones => Enumerable.Range(1, PenaltyShot.ZoneCount).Where(place => zones[place - 1].Active);

    public static Point CentreOf(int place) => (columnCentres[(place - 1) % 4], place <= 4 ? 516 : 664);

    public static bool IsInRightHalf(int place) => (place - 1) % 4 < 2;

    public void Open()
    {
        ChosenZone = 0;
        Active = true;
        for (var i = 0; i < zones.Length; i++)
        {
            zones[i].Active = true;
            targetImages[i].Active = true;
            targetImages[i].Show("fb_target");
            targetImages[i].Size = (104, 104);
            zones[i].PopIn(0.025f * i);
        }
    }

    public void Choose(int place)
    {
        if (!IsOpen) return;
        ChosenZone = place;
        for (var i = 0; i < targetImages.Length; i++) targetImages[i].Active = i == place - 1;
        targetImages[place - 1].Show("fb_target_on");
        targetImages[place - 1].Size = (128, 128);
        zones[place - 1].Pulse(0.25f, 0.2f);
        Audio.Play("star_pop");
    }

    /// <summary>Takes the places of one half away, or with null gives all back.</summary>
    public void HideHalf(bool? right)
    {
        for (var i = 0; i < zones.Length; i++) zones[i].Active = IsInRightHalf(i + 1) != right;
    }

    private Element CreateZone(int place)
    {
        var target = targetImages[place - 1] = UiParts.Icon("fb_target", 104);
        target.Add(new PulseAnimation { MaxScale = 1.06f, Seconds = 1 });
        var middle = CentreOf(place);
        var touch = new TouchEvents
        {
            Pressed = _ => Choose(place), Entered = () => target.Color = Palette.Sunlight, Left = () => target.Color = Color.White,
        };
        // The inner places reach to the middle of the goal.
        var area = new Element($"place_{place}") { Size = (place % 4 < 2 ? 140 : 168, 148), BlocksTouches = true, Components = [touch] };
        return zones[place - 1] = area.At(middle.X, middle.Y).With(target);
    }
}
