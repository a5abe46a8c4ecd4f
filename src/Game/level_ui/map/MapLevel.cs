using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The round button of a level on the map. It shows the level's difficulty, and either a lock or the level's number and stars.</summary>
public sealed class MapLevel : MapLevelButton
{
    private const float Size = 0.88f;

    private const float CurrentLevelScale = 1.18f, LockedLevelScale = 0.8f;

    /// <summary>The height at which the road passes behind the button, from 0 (the button's top edge) to 1 (its bottom edge).</summary>
    private const float RoadPointHeightRatio = 0.47f;

    private static readonly TextStyle numberStyle = TextStyles.Number with { FontSize = 29, OutlineWidth = 3.4f };

    private static readonly Dictionary<string, TextStyle> numberStylesBySprite = new()
    {
        ["map_node_current"] = numberStyle with { OutlineColor = Color.FromHex("#7A0648") },
        ["map_node_gold"] = numberStyle with { OutlineColor = Color.FromHex("#7A3A08") },
        ["map_node_hard1"] = numberStyle with { OutlineColor = Palette.OutlineOnOrange },
        ["map_node_hard2"] = numberStyle with { OutlineColor = Palette.OutlineOnRed },
        ["map_node_hard3"] = numberStyle with { OutlineColor = Color.FromHex("#4C0A7C") },
    };

    private static readonly TextStyle defaultNumberStyle = numberStyle with { OutlineColor = Palette.OutlineOnBlue };

    private SceneObject? visual;

    /// <summary>The parent of the button's sprites, scaled to the button's normal size. Animations scale <see cref="visual"/> instead.</summary>
    private SceneObject medallionRoot = null!;

    private bool isCurrent, needsRedraw = true;

    public required int Number { get; init; }
    public int StarsCount { get; private set; }
    public bool IsLocked { get; private set; }

    /// <summary>True if the player's pin stands at this level.</summary>
    public bool IsCurrent
    {
        get => isCurrent;
        set
        {
            needsRedraw |= isCurrent != value;
            isCurrent = value;
            if (IsActive) Draw();
        }
    }

    private bool HasGoldenMedallion => DifficultyGrade == 9 && StarsCount >= 3;

    private protected override int LevelToOpen => Number;
    private protected override bool IsScaleAnimated => !IsLocked;
    private int DifficultyGrade => Number < LevelManager.darajeLevelMatris.Length ? LevelManager.darajeLevelMatris[Number] : 0;

    public void UpdateState(int starCount, bool isLocked)
    {
        needsRedraw |= StarsCount != starCount || IsLocked != isLocked;
        StarsCount = starCount;
        IsLocked = isLocked;
        if (IsActive) Draw();
    }

    /// <summary>Called when the player's pin has moved to this level after a win, even if the level was already unlocked before.</summary>
    public void PlayUnlockAnimation()
    {
        visual?.Pulse(0.3f, 0.4f);
        Audio.Play("getStarIngr");
    }

    public void PlayLockedAnimation() => visual?.ShakeSideways(0.09f);

    protected override void OnCreated() => Object.Add(new TouchArea { Size = new Vector2(0.96f), TouchOrder = 1 });

    protected override void OnEnabled() => Draw();

    protected override void OnDisabled() => ResetScale();

    /// <summary>
    /// Creates the sprites of the button if they are missing or outdated. Not called for inactive buttons, which are outside the visible part of the map.
    /// </summary>
    private void Draw()
    {
        if (!needsRedraw) return;
        needsRedraw = false;
        visual?.Destroy();
        // The player's pin usually stands at the next level. If all levels are won, it stands at the last one, which already has stars.
        var isNextLevel = isCurrent && StarsCount == 0;
        medallionRoot = new SceneObject("medallion") { Scale = new Vector2(isNextLevel ? CurrentLevelScale : IsLocked ? LockedLevelScale : 1) };
        visual = Object.Add(new SceneObject("look") { Children = [medallionRoot] });
        var isHard = DifficultyGrade is >= 1 and <= 3;
        var spriteName = isHard ? $"map_node_hard{DifficultyGrade}"
            : isNextLevel ? "map_node_current"
            : IsLocked ? "map_node_locked" : HasGoldenMedallion ? "map_node_gold" : StarsCount > 0 ? "map_node_done" : "map_node_open";
        AddSprite(spriteName, 0, Size / 1.28f, new Vector2(0, (RoadPointHeightRatio - 0.5f) * Size));
        if (isHard) AddSprite($"skull_{DifficultyGrade}", 3, 0.39f, new Vector2(-0.39f, 0.29f));
        if (IsLocked)
        {
            if (isHard) AddSprite("lock", 1, 0.3f, new Vector2(0, -0.03f));
            return;
        }
        medallionRoot.Add(new SceneObject("number")
        {
            Position = new Vector2(0, isHard ? -0.05f : 0),
            Components =
            [
                new TextRenderer
                {
                    Text = Number.ToString(CultureInfo.InvariantCulture),
                    Style = numberStylesBySprite.GetValueOrDefault(spriteName, defaultNumberStyle),
                    OrderInLayer = 2,
                },
            ],
        });
        if (HasGoldenMedallion) AddSprite("crown", 3, 0.34f, new Vector2(0, 0.4f));
        if (StarsCount > 0) AddSprite($"map_node_star_{Math.Min(StarsCount, 3)}", 3, 0.78f / 1.28f, new Vector2(0, -0.3f - 0.16f));
    }

    private void AddSprite(string spriteName, int sortingOrder, float scale, Vector2 position) =>
        medallionRoot.Add(MapSprite.Create(spriteName, sortingOrder, scale, position));
}
