using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The score bar above the board. It has three stars, which light up one by one as the score increases.</summary>
public sealed class ProgressBarScript : Component, IUpdate
{
    private const float StarSize = 42;

    /// <summary>The minimum distance between two stars, as a fraction of the bar's width. It keeps stars with similar scores from overlapping.</summary>
    private const float MinStarGapRatio = 0.19f;

    /// <summary>
    /// The position of the last star, as a fraction of the bar's width. It is less than 1, so that the star doesn't cover the edge of the panel.
    /// </summary>
    private const float LastStarPositionRatio = 0.985f;

    /// <summary>The delay before the next star lights up if one move earns several stars. It lets the player notice each of them.</summary>
    private const double SecondsBetweenStars = 0.25;

    private readonly Image[] stars = new Image[3];

    /// <summary>The position of each star, as a fraction of the bar's width. The bar reaches a star when the score earns that star.</summary>
    private readonly float[] starPositions = new float[3];

    private int litStarCount, shownScore = -1;
    private float shownFill;
    private double nextStarTime;

    private ProgressBar ScoreBar => (ProgressBar)Object;

    /// <summary>Returns how much of the bar a score fills, from 0 to 1.</summary>
    private float CalculateFill(int score, LevelData level)
    {
        if (level.star3 <= 0) return 0;
        var (fillBefore, before) = (0f, 0);
        for (var i = 0; i < stars.Length; i++)
        {
            var next = GetStarScore(level, i);
            if (score < next) return float.Lerp(fillBefore, starPositions[i], (float)(score - before) / (next - before));
            (fillBefore, before) = (starPositions[i], next);
        }
        return 1;
    }

    private static int GetStarScore(LevelData level, int starIndex) => starIndex switch { 0 => level.star1, 1 => level.star2, _ => level.star3 };

    protected override void OnCreated()
    {
        for (var i = 0; i < stars.Length; i++)
        {
            var lit = new Image("lit", "star_lit") { Anchor = Anchor.Stretch, Active = false };
            stars[i] = new Image($"star_{i + 1}", "star_lit")
            {
                Anchor = Anchor.Left, Pivot = (0.5f, 0.5f), Size = (StarSize, StarSize), IsGrey = true, Children = [lit],
            };
            ScoreBar.Add(stars[i]);
        }
    }

    // Don't use OnLevelLoaded here. It is also raised when the pieces are shuffled, and a shuffle must not reset the score bar.
    protected override void OnEnabled() => LevelManager.OnEnterGame += InitBar;
    protected override void OnDisabled() => LevelManager.OnEnterGame -= InitBar;

    /// <summary>Empties the bar and positions the stars for a new level.</summary>
    private void InitBar()
    {
        shownFill = 0;
        shownScore = -1;
        litStarCount = 0;
        ScoreBar.Progress = 0;
        if (LevelManager.THIS.NullIfDestroyed()?.levelData is not { } level) return;
        var maxStarPosition = LastStarPositionRatio;
        for (var i = stars.Length - 1; i >= 0; i--)
        {
            stars[i].Children[0].Active = false;
            starPositions[i] = MathF.Min(maxStarPosition, (float)GetStarScore(level, i) / Math.Max(level.star3, 1));
            maxStarPosition = starPositions[i] - MinStarGapRatio;
            stars[i].Offset = (float.Lerp(ScoreBar.Width, StarSize / 2 - 2, starPositions[i]), -1);
        }
    }

    public void Update()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { levelData: { } level } manager) return;
        // Light as many stars as the player has earned, whatever the score is. Every win earns at least one star, even with a low score.
        if (litStarCount < Math.Min(manager.stars, stars.Length) && World.Current.Clock.GameTime >= nextStarTime) LightStar(litStarCount++);
        if (LevelManager.Score == shownScore) return;
        var goal = CalculateFill(LevelManager.Score, level);
        shownFill = MathF.Min(goal, shownFill + MathF.Max((goal - shownFill) * 0.12f, 0.002f));
        ScoreBar.Progress = shownFill;
        if (shownFill >= goal) shownScore = LevelManager.Score;
    }

    private void LightStar(int starIndex)
    {
        nextStarTime = World.Current.Clock.GameTime + SecondsBetweenStars;
        var litStar = stars[starIndex].Children[0];
        litStar.Active = true;
        litStar.Pulse(0.8f, 0.35f);
        var sounds = SoundBase.Instance;
        sounds.PlayLimitSound(sounds.star[starIndex]);
    }
}
