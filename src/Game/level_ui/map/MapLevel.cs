using System.Globalization;
using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The medallion of a level: its number, its stars, its difficulty, or a lock.</summary>
public sealed class MapLevel : ClickableMapLevel
{
    private const float Size = 0.88f;

    /// <summary>The next level is larger than those that are won, and what is locked is smaller.</summary>
    private const float NextScale = 1.18f, LockedScale = 0.8f;

    /// <summary>The road's point lies at this share of the medallion's height.</summary>
    private const float RoadPointHeight = 0.47f;

    private static readonly TextStyle numberStyle = TextStyles.Number with { Size = 29, Outline = 3.4f };

    /// <summary>Numbers have the outline of their medallion.</summary>
    private static readonly Dictionary<string, TextStyle> numberStylesBySprite = new()
    {
        ["map_node_current"] = numberStyle with { OutlineColor = Color.Hex("#7A0648") },
        ["map_node_gold"] = numberStyle with { OutlineColor = Color.Hex("#7A3A08") },
        ["map_node_hard1"] = numberStyle with { OutlineColor = Palette.OnOrange },
        ["map_node_hard2"] = numberStyle with { OutlineColor = Palette.OnRed },
        ["map_node_hard3"] = numberStyle with { OutlineColor = Color.Hex("#4C0A7C") },
    };

    private static readonly TextStyle defaultNumberStyle = numberStyle with { OutlineColor = Palette.OnBlue };

    private SceneObject? visual;

    /// <summary>All that is drawn. It keeps its scale while the look swells.</summary>
    private SceneObject medallionRoot = null!;

    private bool isCurrent, needsRedraw = true;

    public required int Number { get; init; }
    public int StarsCount { get; private set; }
    public bool IsLocked { get; private set; }

    /// <summary>The pin stands here.</summary>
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

    /// <summary>A special level shines when it was won with all stars.</summary>
    private bool HasGoldenMedallion => DifficultyMark == 9 && StarsCount >= 3;

    private protected override int LevelToOpen => Number;
    private protected override bool IsAnimated => !IsLocked;
    private int DifficultyMark => Number < LevelManager.darajeLevelMatris.Length ? LevelManager.darajeLevelMatris[Number] : 0;

    public void UpdateState(int stars, bool isLocked)
    {
        needsRedraw |= StarsCount != stars || IsLocked != isLocked;
        StarsCount = stars;
        IsLocked = isLocked;
        if (IsActive) Draw();
    }

    /// <summary>The pin has come to a level that was closed until now.</summary>
    public void PlayUnlockEffect()
    {
        visual?.Pulse(0.3f, 0.4f);
        Audio.Play("getStarIngr");
    }

    public void PlayDeniedFeedback() => visual?.ShakeSideways(0.09f);

    protected override void OnCreated() => Object.Add(new TouchArea { Size = new Vector2(0.96f), Order = 1 });

    protected override void OnEnabled() => Draw();

    protected override void OnDisabled() => ResetScale();

    /// <summary>Built when it is first seen: most of a long road never is.</summary>
    private void Draw()
    {
        if (!needsRedraw) return;
        needsRedraw = false;
        visual?.Destroy();
        // At the end of the road the pin stands on a level that is won.
        var next = isCurrent && StarsCount == 0;
        medallionRoot = new SceneObject("medallion") { Scale = new Vector2(next ? NextScale : IsLocked ? LockedScale : 1) };
        visual = Object.Add(new SceneObject("look") { Children = [medallionRoot] });
        var hard = DifficultyMark is >= 1 and <= 3;
        var picture = hard ? $"map_node_hard{DifficultyMark}"
            : next ? "map_node_current"
            : IsLocked ? "map_node_locked" : HasGoldenMedallion ? "map_node_gold" : StarsCount > 0 ? "map_node_done" : "map_node_open";
        AddSprite(picture, 0, Size / 1.28f, new Vector2(0, (RoadPointHeight - 0.5f) * Size));
        if (hard) AddSprite($"skull_{DifficultyMark}", 3, 0.39f, new Vector2(-0.39f, 0.29f));
        if (IsLocked)
        {
            if (hard) AddSprite("lock", 1, 0.3f, new Vector2(0, -0.03f));
            return;
        }
        medallionRoot.Add(new SceneObject("number")
        {
            Position = new Vector2(0, hard ? -0.05f : 0),
            Components =
            [
                new TextRenderer
                {
                    Text = Number.ToString(CultureInfo.InvariantCulture),
                    Style = numberStylesBySprite.GetValueOrDefault(picture, defaultNumberStyle),
                    Order = 2,
                },
            ],
        });
        if (HasGoldenMedallion) AddSprite("crown", 3, 0.34f, new Vector2(0, 0.4f));
        if (StarsCount > 0) AddSprite($"map_node_star_{Math.Min(StarsCount, 3)}", 3, 0.78f / 1.28f, new Vector2(0, -0.3f - 0.16f));
    }

    private void AddSprite(string picture, int order, float scale, Vector2 place) => medallionRoot.Add(MapSprite.Create(picture, order, scale, place));
}
