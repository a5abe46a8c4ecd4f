namespace Tarnvik.Football;

/// <summary>What stands between the ball and the goal in a level: three defenders to be dribbled by a tap, and the missions' marks.</summary>
internal sealed class Defenders : Element
{
    /// <summary>What each one who is left adds to the keeper's chance, and what is taken from it when none is.</summary>
    private const float SaveBonusPerDefender = 0.05f, SaveBonusWithoutDefenders = -0.08f;

    private static readonly Point[][] formations =
    [
        [(340, 900), (470, 880), (610, 900)], [(330, 880), (520, 930), (640, 860)],
        [(390, 870), (510, 900), (640, 940)], [(320, 890), (450, 930), (590, 870)],
    ];

    private readonly List<Element> remainingDefenders = [];

    public Defenders(LevelTally tally, FootballTeam team, int mark, Action dribbled) : base("defenders")
    {
        Size = (720, 1280);
        MarkedZone = mark;
        foreach (var (index, mission) in tally.OpenZoneMissions.Index())
        {
            var sign = UiParts.Icon(mission.Icon, 64);
            sign.Add(new PulseAnimation { MaxScale = 1.2f, Seconds = 0.9f });
            var place = GoalZonePicker.CentreOf(mark);
            Add(sign.At(place.X + index * 34, place.Y - index * 24));
        }
        if (tally.DefencePattern == FootballLevelPlan.FreeKickPattern) return;
        foreach (var (index, feet) in formations[tally.DefencePattern % formations.Length].Index())
        {
            var player = team.Players[1 + (tally.DefencePattern + index) % (team.Players.Length - 1)];
            var defender = new Element($"defender_{index + 1}") { Size = (112, 140), BlocksTouches = true }.At(feet.X, feet.Y - 70);
            defender.Add(new TouchEvents { Pressed = _ => DribblePast(defender, dribbled) });
            remainingDefenders.Add(defender.With(FootballUi.CharacterImage(player.SpriteName, 56, 140, 0.46f)).PopIn(0.08f * index));
            Add(defender);
        }
    }

    /// <summary>The place of the goal that the missions ask for.</summary>
    public int MarkedZone { get; }

    public IReadOnlyList<Element> RemainingDefenders => remainingDefenders;

    public float KeeperSaveBonus => SaveBonusWithoutDefenders + SaveBonusPerDefender * remainingDefenders.Count;

    private void DribblePast(Element defender, Action dribbled)
    {
        if (!remainingDefenders.Remove(defender)) return;
        defender.BlocksTouches = false;
        var side = defender.Offset.X < 400 ? -1 : 1;
        defender.Animate(0.5f, share =>
        {
            defender.Position = new Vector2(side * 200 * share, 90 * MathF.Sin(share * MathF.PI));
            defender.Rotation = -side * 400 * share;
            defender.Alpha = MathF.Min(1, 3 * (1 - share));
        }).Then(defender.Destroy);
        Audio.Play("swish_1", pitch: 1.4f - 0.15f * remainingDefenders.Count);
        dribbled();
    }
}
