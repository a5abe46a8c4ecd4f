/*
 * Places mission icons on the target zone and up to three defenders in front of the goal. Tapping
 * a defender runs DribblePast, which takes it off remainingDefenders, animates it away and reports
 * the dribble. The same list determines KeeperSaveChanceBonus, so each dribble makes the next shot
 * easier.
 */
namespace Tarnvik.Football;

/// <summary>Shows the defenders in a football level. Also marks the zone of the goal that the player must hit for the level's missions.</summary>
internal sealed class DefendersView : Element
{
    private const float SaveChanceBonusPerDefender = 0.05f, SaveChanceBonusWithoutDefenders = -0.08f;

    private static readonly Point[][] defenderPositions =
    [
        [(340, 900), (470, 880), (610, 900)], [(330, 880), (520, 930), (640, 860)],
        [(390, 870), (510, 900), (640, 940)], [(320, 890), (450, 930), (590, 870)],
    ];

    private readonly List<Element> remainingDefenders = [], collectableItems = [];

    public DefendersView(FootballLevelAttempt attempt, FootballTeam team, int shotTargetZone, Action onDribbled) : base("defenders")
    {
        Size = (720, 1280);
        ShotTargetZone = shotTargetZone;
        foreach (var (index, mission) in attempt.UnfinishedTargetZoneMissions.Index())
        {
            var missionIcon = UiFactory.CreateIcon(mission.Icon, 64);
            missionIcon.Add(new PulseAnimation { MaxScale = 1.2f, PeriodSeconds = 0.9f });
            var zoneCenter = GoalZonePicker.GetZoneCenter(shotTargetZone);
            // Missions share one zone, so each further icon is shifted 34 right and 24 up to stay
            // visible.
            Add(missionIcon.At(zoneCenter.X + index * 34, zoneCenter.Y - index * 24));
            if (mission.Kind is MissionKind.Stars or MissionKind.Diamond) collectableItems.Add(missionIcon);
        }
        // A free kick has no defenders, but its mission icons have already been added above.
        if (attempt.CurrentDefencePattern == FootballLevelPlan.FreeKickDefencePattern) return;
        foreach (var (index, feetPosition) in defenderPositions[attempt.CurrentDefencePattern % defenderPositions.Length].Index())
        {
            // Skips player 0 and takes consecutive others, wrapping round. With four players and
            // pattern 5, the defenders are players 3, 1 and 2. The team needs at least two
            // players, or the remainder divides by zero.
            var player = team.Players[1 + (attempt.CurrentDefencePattern + index) % (team.Players.Length - 1)];
            // The positions mark the feet; the element's centre lies half its height of 140 above
            // them.
            var defender = new Element($"defender_{index + 1}") { Size = (112, 140), BlocksTouches = true }.At(feetPosition.X, feetPosition.Y - 70);
            defender.Add(new TouchEvents { OnPressed = _ => DribblePast(defender, onDribbled) });
            remainingDefenders.Add(defender.WithChildren(FootballUi.CreateCharacterImage(player.SpriteName, 56, 140, 0.46f)).PopIn(0.08f * index));
            Add(defender);
        }
    }

    /// <summary>The zone of the goal that the player must hit for the level's missions.</summary>
    public int ShotTargetZone { get; }

    public IReadOnlyList<Element> RemainingDefenders => remainingDefenders;

    /// <summary>
    /// Three defenders give -0.08 + 0.15 = 0.07, two give 0.02, one gives -0.03 and none gives
    /// -0.08.
    /// </summary>
    public float KeeperSaveChanceBonus => SaveChanceBonusWithoutDefenders + SaveChanceBonusPerDefender * remainingDefenders.Count;

    /// <summary>Removes the star or gem from the goal after the ball has hit it.</summary>
    public void RemoveCollectedItems()
    {
        foreach (var item in collectableItems) item.Destroy();
    }

    private void DribblePast(Element defender, Action onDribbled)
    {
        // A defender who is already flying off is no longer in the list, so a second tap isn't
        // counted.
        if (!remainingDefenders.Remove(defender)) return;
        defender.BlocksTouches = false;
        var direction = defender.Offset.X < 400 ? -1 : 1;
        defender.Animate(0.5f, progress =>
        {
            defender.Position = new Vector2(direction * 200 * progress, 90 * MathF.Sin(progress * MathF.PI));
            defender.Rotation = -direction * 400 * progress;
            // Stays opaque for the first two thirds of the animation, then fades to 0.
            defender.Alpha = MathF.Min(1, 3 * (1 - progress));
        }).OnCompleted(defender.Destroy);
        // The count is already reduced, so the pitch rises from 1.1 to 1.25 and 1.4 over three
        // dribbles.
        Audio.Play("swish_1", pitch: 1.4f - 0.15f * remainingDefenders.Count);
        onDribbled();
    }
}
