namespace Tarnvik.Progression;

/// <summary>Animates new stars, which jump out of the start button and then fly into the star chest.</summary>
/// <param name="starChestIcon">The counter of the star chest. It increases with each star that arrives.</param>
public sealed class StarFlyController(Element startButton, ChestProgressView starChestIcon) : Component
{
    /// <summary>
    /// For each star, two positions relative to the start button: the top of its jump, and the place where it waits before flying to the chest.
    /// </summary>
    private static readonly (Vector2 Pop, Vector2 Land)[] starPositions =
    [
        (new(-150, 260), new(-180, 220)),
        (new(0, 300), new(0, 240)),
        (new(150, 260), new(180, 220)),
    ];

    private const float popUpDuration = 0.4f, moveDownDuration = 0.3f, waitBeforeFly = 0.5f, flyDuration = 0.8f, waitBetweenStars = 0.2f;

    /// <summary>The images of the flying stars. If the player has won more stars than there are images, an image can represent several stars.</summary>
    private readonly Image[] stars =
        [.. Enumerable.Range(1, starPositions.Length).Select(static i => new Image($"star_{i}", "star_lit") { Active = false, Size = (116, 116) })];

    /// <summary>The layer that contains the flying stars. It must be in front of the start button and the chest.</summary>
    public Element StarFlightLayer => field ??= new Element("stars") { Anchor = Anchor.Stretch, IsTouchable = false, Children = stars };

    /// <summary>
    /// If an earlier animation was interrupted, the chest already contains its stars. Subtracts them from the counter, because the next animation adds them
    /// again.
    /// </summary>
    protected override void OnStart()
    {
        if (NewlyWonStars.StarCountSentToChest is > 0 and var sentStars)
            starChestIcon.SetProgress(Math.Max(0, StarChest.Stars - sentStars), StarChest.RequiredStarCount);
    }

    /// <summary>Starts the animation. The returned coroutine ends when the last star has arrived.</summary>
    public Coroutine? LaunchStars(int starsToShow) => RunCoroutine(SpawnStars(Math.Clamp(starsToShow, 1, stars.Length), starsToShow));

    private IEnumerator SpawnStars(int shownCount, int totalCount)
    {
        // The chest already contains the flying stars.
        var starCountBefore = StarChest.Stars - totalCount;
        var start = StarFlightLayer.GetLocalPositionOf(startButton);
        for (var i = 0; i < shownCount; i++)
        {
            PopOutStar(stars[i], start, starPositions[i]);
            yield return Wait.Seconds(waitBetweenStars);
        }
        yield return Wait.Seconds(waitBeforeFly);
        for (var i = 0; i < shownCount; i++)
        {
            yield return Fly(stars[i]);
            // If the player has won more stars than there are star images, an image can add several stars to the counter.
            HandleStarArrival(stars[i], starCountBefore + Math.Max(totalCount, 1) * (i + 1) / shownCount);
        }
    }

    private void PopOutStar(Image star, Vector2 start, (Vector2 Pop, Vector2 Land) positions)
    {
        var turn = World.Current.EffectsRandom.NextInRange(-180f, 180f);
        star.Position = start;
        star.Scale = new Vector2(0.05f);
        star.Rotation = 0;
        star.Alpha = 0.3f;
        star.Active = true;
        star.Animate(popUpDuration, progress =>
        {
            var eased = Easings.OutQuad(progress);
            star.Position = start + positions.Pop * eased;
            star.Rotation = turn * eased;
            star.Scale = new Vector2(float.Lerp(0.05f, 1.3f, progress));
            star.Alpha = float.Lerp(0.3f, 1, progress);
        }).OnCompleted(() =>
        {
            PlaySound("star_pop");
            SpawnSparkleAt(star.Position);
            star.Animate(moveDownDuration, progress =>
            {
                star.Position = start + Vector2.Lerp(positions.Pop, positions.Land, progress);
                star.Scale = new Vector2(float.Lerp(1.3f, 1, progress));
            }).WithEase(Easings.InOutQuad);
        });
    }

    private void SpawnSparkleAt(Vector2 position) => StarFlightLayer.Add(new Sparkle("sparkle", 10) { Position = position });

    private Tween Fly(Image star)
    {
        star.CancelTweens();
        PlaySound("star_whoosh");
        var (from, to) = (star.Position, StarFlightLayer.GetLocalPositionOf(starChestIcon.Icon));
        var middlePosition = (from + to) / 2 + new Vector2(World.Current.EffectsRandom.NextInRange(-50f, 50f), 300);
        return star.Animate(flyDuration, progress =>
        {
            star.Position = CurvedFlightPath.GetPosition(from, middlePosition, to, Easings.InOutCubic(progress));
            star.Scale = new Vector2(float.Lerp(1, 0.3f, Easings.InOutSine(progress)));
        });
    }

    private void HandleStarArrival(Image star, int count)
    {
        PlaySound("star_arrives");
        star.Active = false;
        starChestIcon.SetProgress(count, StarChest.RequiredStarCount);
        starChestIcon.PlayShakeAnimation();
    }

    private static void PlaySound(string clip) => Audio.Play(clip, pitch: World.Current.EffectsRandom.NextInRange(0.95f, 1.05f));
}
