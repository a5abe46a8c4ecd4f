namespace Tarnvik.Football;

/// <summary>Takes the player's part on the pitch: for the teaser, and for scripts.</summary>
internal static class AutoKicker
{
    /// <summary>So long the stadium may show no pitch before there is nothing to play.</summary>
    private const double TimeoutSeconds = 15;

    /// <summary>Chooses each place after a moment, as somebody who is being watched would.</summary>
    public static IEnumerator PlayForSpectator(ShootoutScreen shootout)
    {
        while (true)
        {
            yield return Wait.Until(() => shootout.Pitch.ZonePicker.IsOpen);
            yield return Wait.Seconds(1);
            shootout.Pitch.ZonePicker.ChooseZone(PickRandomFreeZone(shootout));
        }
    }

    /// <summary>Taps every offer, every defender and a place, until the game is over or a window asks something.</summary>
    /// <param name="alwaysSucceeds">Every kick goes the player's way.</param>
    public static IEnumerator Play(StadiumScene stadium, int maxKicks = int.MaxValue, bool alwaysSucceeds = false)
    {
        var clock = World.Current.Clock;
        var timeoutTime = clock.RealTime + TimeoutSeconds;
        yield return Wait.Until(() => stadium.CurrentScreen is ShootoutScreen || clock.RealTime > timeoutTime);
        if (stadium.CurrentScreen is not ShootoutScreen shootout) throw new ScriptException("no football is being played");
        while (maxKicks > 0 && shootout.Exists() && !stadium.HasOpenWindow)
        {
            if (shootout.CardButtonLayer.Children.FirstOrDefault(IsUsableCardButton) is Element cardButton) yield return SimulatedPointer.Tap(cardButton.ScreenCentre);
            else if (shootout.Pitch.ZonePicker.IsOpen || stadium.Spotlight.IsShown)
            {
                yield return TapGoalZone(shootout, alwaysSucceeds);
                if (shootout.Pitch.ZonePicker.ChosenZone != 0) maxKicks--;
            }
            // The other side may still raise a shield after the choice.
            else if (alwaysSucceeds && shootout.playWithEnemy) ForceSuccessfulKick(shootout);
            yield return null;
        }
    }

    private static bool IsUsableCardButton(SceneObject cardButton) => cardButton is PlayCardButton { IsTouchable: true, IsUsable: true, Scale.X: 1 };

    private static IEnumerator TapGoalZone(ShootoutScreen shootout, bool alwaysSucceeds)
    {
        var defenders = shootout.Pitch.GrassLayer.Children.OfType<DefendersView>().FirstOrDefault();
        foreach (var defender in defenders?.RemainingDefenders.ToArray() ?? []) yield return SimulatedPointer.Tap(defender.ScreenCentre);
        if (alwaysSucceeds) ForceSuccessfulKick(shootout);
        var zone = defenders != null && shootout.Pitch.ZonePicker.SelectableZones.Contains(defenders.MarkedZone) ? defenders.MarkedZone : PickRandomFreeZone(shootout);
        yield return SimulatedPointer.Tap(shootout.Pitch.ZonePicker.ToScreen(GoalZonePicker.GetZoneCenter(zone)));
    }

    /// <summary>A burning ball behind the strong shield always goes in, and nobody scores through four tricks.</summary>
    private static void ForceSuccessfulKick(ShootoutScreen shootout)
    {
        if (shootout.playWithEnemy) shootout.ActiveCardEffects.all_option_false();
        int[] cardIds = shootout.playWithEnemy
            ? [FootballCard.LaserId, FootballCard.DizzyPlayerId, FootballCard.BirdId, FootballCard.PowerCutId]
            : [FootballCard.StrongShieldId, FootballCard.FireBallId];
        foreach (var cardId in cardIds) shootout.ActiveCardEffects.active_option(cardId);
    }

    private static int PickRandomFreeZone(ShootoutScreen shootout) => World.Current.EffectsRandom.PickItem(shootout.Pitch.ZonePicker.SelectableZones.ToArray());
}
