namespace Tarnvik.Football;

/// <summary>The eight places of the goal, to shoot at or to dive to.</summary>
internal sealed class GoalMouth : Element
{
    private static readonly float[] columns = [580, 444, 276, 140];

    private readonly Element[] places = new Element[PenaltyShot.Places];
    private readonly Image[] targets = new Image[PenaltyShot.Places];

    public GoalMouth() : base("goal_places")
    {
        Size = (720, 1280);
        Active = false;
        for (var place = 1; place <= PenaltyShot.Places; place++) Add(Build(place));
        Add(Whole);
    }

    /// <summary>All places together, for who points at them.</summary>
    public Element Whole { get; } = new Element("whole") { Size = (608, 296) }.At(360, 590);

    /// <summary>0 until one is tapped.</summary>
    public int Chosen { get; private set; }

    public bool IsOpen => ActiveInHierarchy && Chosen == 0;

    /// <summary>Those that can be tapped.</summary>
    public IEnumerable<int> Free => Enumerable.Range(1, PenaltyShot.Places).Where(place => places[place - 1].Active);

    public static Point PlaceOf(int place) => (columns[(place - 1) % 4], place <= 4 ? 516 : 664);

    public static bool IsRight(int place) => (place - 1) % 4 < 2;

    public void Open()
    {
        Chosen = 0;
        Active = true;
        for (var i = 0; i < places.Length; i++)
        {
            places[i].Active = true;
            targets[i].Active = true;
            targets[i].Show("fb_target");
            targets[i].Size = (104, 104);
            places[i].Popping(0.025f * i);
        }
    }

    public void Choose(int place)
    {
        if (!IsOpen) return;
        Chosen = place;
        for (var i = 0; i < targets.Length; i++) targets[i].Active = i == place - 1;
        targets[place - 1].Show("fb_target_on");
        targets[place - 1].Size = (128, 128);
        places[place - 1].Pulse(0.25f, 0.2f);
        Audio.Play("star_pop");
    }

    /// <summary>Takes the places of one half away, or with null gives all back.</summary>
    public void Hide(bool? right)
    {
        for (var i = 0; i < places.Length; i++) places[i].Active = IsRight(i + 1) != right;
    }

    private Element Build(int place)
    {
        var target = targets[place - 1] = Parts.Icon("fb_target", 104);
        target.Add(new Breathing { To = 1.06f, Seconds = 1 });
        var middle = PlaceOf(place);
        var touch = new TouchEvents
        {
            Pressed = _ => Choose(place), Entered = () => target.Color = Palette.Sunlight, Left = () => target.Color = Color.White,
        };
        // The inner places reach to the middle of the goal.
        var area = new Element($"place_{place}") { Size = (place % 4 < 2 ? 140 : 168, 148), IsTarget = true, Components = [touch] };
        return places[place - 1] = area.At(middle.X, middle.Y).With(target);
    }
}
