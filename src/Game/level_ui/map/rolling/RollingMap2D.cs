namespace Tarnvik.LevelUi;

/// <summary>An alternative level map, on which the road leads over a hill.</summary>
public sealed class RollingMap2D : Component, IUpdate, IDragHandler, IMouseWheelHandler
{
    private const float ScrollPerDragUnit = 2.2f, WheelStep = 110, MaxVelocity = 2600, Friction = 6;

    private readonly RollingMapSettings settings;
    private readonly MapGroundGraphic ground = new() { Anchor = Anchor.Stretch };
    private readonly RollingMapDecorations decorations = new();
    private readonly RollingMapLevelButton[] levelButtons;
    private readonly Label? status;
    private (RollingMapProjection Hill, int Unlocked) shownState;
    private float velocity, lastHeight;
    private bool dragging;

    private RollingMap2D(RollingMapSettings settings, int levelCount, int unlockedLevel, int startLevel)
    {
        this.settings = settings;
        totalLevels = Math.Clamp(levelCount, 1, 1_000_000);
        SetUnlockedLevel(unlockedLevel);
        FocusLevel(startLevel);
        var count = (int)MathF.Ceiling((settings.hillRadius * MathF.PI / 2 + 400) / settings.levelSpacing) + 5;
        levelButtons = [.. Enumerable.Range(0, count).Select(_ => new RollingMapLevelButton(SelectLevel))];

        // Add distant levels first, so that nearer ones are drawn over them.
        View = new Element("Rolling Viewport")
        {
            Anchor = Anchor.StretchHeight, Size = (720, Element.AutoSize), Margin = settings.showDemoHeader ? MapDemoHeaderAndFooter.MapMargin : default,
            Children = [ground, decorations, .. Enumerable.Reverse(levelButtons)],
        };
        if (settings.showDemoHeader) status = MapDemoHeaderAndFooter.CreateStatusLabel();
    }

    public Element View { get; }
    public int totalLevels { get; }
    public int unlockedLevel { get; private set; }
    public Signal<int> onLevelSelected { get; } = new();

    public float Scroll { get; private set => field = Math.Clamp(value, 0, MaxScroll); }
    public float MaxScroll => MathF.Max(0, settings.levelSpacing * (totalLevels - 2));

    public static RollingMap2D Build(RollingMapSettings settings, int totalLevels = 120, int unlockedLevel = 7, int startLevel = 3)
    {
        var map = new RollingMap2D(settings, totalLevels, unlockedLevel, startLevel);
        var mapElement = new Element("Generated Map") { Anchor = Anchor.StretchToAppWindow, BlocksTouches = true, ClipsContent = true, Children = [map.View] };
        if (map.status != null) mapElement.WithChildren(MapDemoHeaderAndFooter.CreateHeader(), MapDemoHeaderAndFooter.CreateFooter(map.status));
        return mapElement.Add(map);
    }

    /// <summary>Scrolls to a level, so that the previous level is near the lower edge of the map.</summary>
    public void FocusLevel(int level)
    {
        velocity = 0;
        Scroll = settings.levelSpacing * (Math.Clamp(level, 1, totalLevels) - 2);
    }

    public void SetUnlockedLevel(int level) => unlockedLevel = Math.Clamp(level, 1, totalLevels);

    public void SelectLevel(int level)
    {
        if (level < 1 || level > totalLevels) return;
        if (level <= unlockedLevel)
        {
            ShowStatus($"LEVEL {level} SELECTED");
            onLevelSelected.Raise(level);
            return;
        }
        ShowStatus($"LEVEL {level}  /  LOCKED");
        Audio.Play("denied");
    }

    private void ShowStatus(string text)
    {
        if (status != null) status.Text = text;
    }

    /// <summary>Returns false for drags that begin on the bars above and below the map.</summary>
    public bool AcceptsDrag(Touch touch) => View.FromScreen(touch.StartPosition).Y is var height && height >= 0 && height < View.Height;

    public void HandleDragStart(Touch touch)
    {
        dragging = true;
        velocity = 0;
        lastHeight = View.FromScreen(touch.Position).Y;
    }

    public void Drag(Touch touch)
    {
        var height = View.FromScreen(touch.Position).Y;
        var scrollDistance = settings.dragSensitivity * (height - lastHeight) * ScrollPerDragUnit;
        lastHeight = height;
        Scroll += scrollDistance;
        velocity = Math.Clamp(scrollDistance / World.Current.Clock.RealDeltaTime, -MaxVelocity, MaxVelocity);
    }

    public void HandleDragEnd(Touch touch) => dragging = false;

    public void HandleMouseWheel(float by)
    {
        Scroll -= by * WheelStep;
        velocity = 0;
    }

    protected override void OnDisabled()
    {
        dragging = false;
        velocity = 0;
    }

    public void Update()
    {
        if (MathF.Abs(velocity) > 0.1f) ScrollByVelocity(World.Current.Clock.RealDeltaTime);
        var newState = (new RollingMapProjection(Scroll, View.Size, settings.hillRadius, settings.horizon), unlockedLevel);
        if (newState == shownState) return;
        shownState = newState;
        Refresh(shownState.Hill);
    }

    /// <summary>Keeps the map moving after a drag, but ever more slowly. If the finger rested on the map before it was lifted, the map stays still.</summary>
    private void ScrollByVelocity(float seconds)
    {
        var newScroll = dragging ? Scroll : Scroll + velocity * seconds;
        Scroll = newScroll;
        velocity = Scroll == newScroll ? velocity * MathF.Exp(-Friction * seconds) : 0;
    }

    private void Refresh(RollingMapProjection projection)
    {
        ground.RebuildMesh(projection);
        decorations.Show(projection, settings.levelSpacing * totalLevels);
        var first = Math.Max(1, (int)MathF.Floor((Scroll - RollingMapProjection.VisibleDistanceBehind) / settings.levelSpacing) + 1);
        for (var i = 0; i < levelButtons.Length; i++)
        {
            var level = first + i;
            var roadDistance = settings.levelSpacing * (level - 1);
            levelButtons[i].Active = level <= totalLevels && projection.Visible(roadDistance);
            if (levelButtons[i].Active) levelButtons[i].Show(level, unlockedLevel, projection, roadDistance);
        }
    }
}

public sealed record RollingMapSettings
{
    /// <summary>If true, the game shows a level map on which the road leads over a hill, instead of the normal level map.</summary>
    public bool enabled { get; init; }

    /// <summary>If true, bars above and below the map show the map's name and the level that was last tapped. Meant for the demo.</summary>
    public bool showDemoHeader { get; init; } = true;

    public float levelSpacing { get; init => field = MathF.Max(value, 80); } = 220;
    public float hillRadius { get; init => field = Math.Clamp(value, 700, 1600); } = 1100;
    public float horizon { get; init; } = 0.86f;
    public float dragSensitivity { get; init; } = 1;
}
