namespace Tarnvik.Football;

/// <summary>Takes the player's part on the pitch: for the teaser, and for scripts.</summary>
internal static class AutoKicker
{
    /// <summary>So long the stadium may show no pitch before there is nothing to play.</summary>
    private const double TimeoutSeconds = 15;

    /// <summary>Chooses each place after a moment, as somebody who is being watched would.</summary>
    public static IEnumerator PlayForSpectator(ArenaScreen arena)
    {
        while (true)
        {
            yield return Wait.Until(() => arena.Pitch.ZonePicker.IsOpen);
            yield return Wait.Seconds(1);
            arena.Pitch.ZonePicker.Choose(RandomFreeZone(arena));
        }
    }

    /// <summary>Taps every offer, every defender and a place, until the game is over or a window asks something.</summary>
    /// <param name="surely">Every kick goes the player's way.</param>
    public static IEnumerator Play(StadiumScene stadium, int kicks = int.MaxValue, bool surely = false)
    {
        var clock = World.Current.Clock;
        var end = clock.RealTime + TimeoutSeconds;
        yield return Wait.Until(() => stadium.CurrentScreen is ArenaScreen || clock.RealTime > end);
        if (stadium.CurrentScreen is not ArenaScreen arena) throw new ScriptException("no football is being played");
        while (kicks > 0 && arena.Exists() && !stadium.HasWindow)
        {
            if (arena.OptionButtons.Children.FirstOrDefault(IsUsableOption) is Element offer) yield return SimulatedPointer.Tap(offer.ScreenCentre);
            else if (arena.Pitch.ZonePicker.IsOpen || stadium.Spotlight.IsShown)
            {
                yield return ChooseZone(arena, surely);
                if (arena.Pitch.ZonePicker.ChosenZone != 0) kicks--;
            }
            // The other side may still raise a shield after the choice.
            else if (surely && arena.playWithEnemy) ForceSuccess(arena);
            yield return null;
        }
    }

    private static bool IsUsableOption(SceneObject offer) => offer is OptionButton { Touchable: true, IsUsable: true, Scale.X: 1 };

    private static IEnumerator ChooseZone(ArenaScreen arena, bool surely)
    {
        var defenders = arena.Pitch.GrassLayer.Children.OfType<Defenders>().FirstOrDefault();
        foreach (var defender in defenders?.RemainingDefenders.ToArray() ?? []) yield return SimulatedPointer.Tap(defender.ScreenCentre);
        if (surely) ForceSuccess(arena);
        var place = defenders != null && arena.Pitch.ZonePicker.FreeZones.Contains(defenders.MarkedZone) ? defenders.MarkedZone : RandomFreeZone(arena);
        yield return SimulatedPointer.Tap(arena.Pitch.ZonePicker.ToScreen(GoalZonePicker.CentreOf(place)));
    }

    /// <summary>A burning ball behind the strong shield always goes in, and nobody scores through four tricks.</summary>
    private static void ForceSuccess(ArenaScreen arena)
    {
        if (arena.playWithEnemy) arena.ActiveOptions.all_option_false();
        int[] options = arena.playWithEnemy
            ? [OptionCard.LaserId, OptionCard.DizzyPlayerId, OptionCard.BirdId, OptionCard.PowerCutId]
            : [OptionCard.StrongShieldId, OptionCard.FireBallId];
        foreach (var option in options) arena.ActiveOptions.active_option(option);
    }

    private static int RandomFreeZone(ArenaScreen arena) => World.Current.CosmeticRandom.Pick(arena.Pitch.ZonePicker.FreeZones.ToArray());
}
