namespace Tarnvik.Football;

/// <summary>Plays the football game without a player, for the demo match and for test scripts.</summary>
internal static class FootballAutoPlayer
{
    /// <summary>A test script fails if no football match or level starts within this time.</summary>
    private const double MatchStartTimeoutSeconds = 15;

    /// <summary>Plays the demo match automatically. Waits a second before each kick, so that the player can follow the match.</summary>
    public static IEnumerator PlayDemoMatch(ShootoutScreen shootout)
    {
        while (true)
        {
            yield return Wait.Until(() => shootout.Pitch.ZonePicker.IsOpen);
            yield return Wait.Seconds(1);
            shootout.Pitch.ZonePicker.ChooseZone(PickRandomSelectableZone(shootout));
        }
    }

    /// <summary>Plays a football match or level automatically, by tapping the screen like a player. Used by test scripts.</summary>
    /// <param name="maxKicks">The number of kicks after which to stop.</param>
    /// <param name="alwaysSucceeds">If true, the player scores with every kick and the opponent with none.</param>
    public static IEnumerator Play(StadiumScene stadium, int maxKicks = int.MaxValue, bool alwaysSucceeds = false)
    {
        var clock = World.Current.Clock;
        var timeoutTime = clock.RealTime + MatchStartTimeoutSeconds;
        yield return Wait.Until(() => stadium.CurrentScreen is ShootoutScreen || clock.RealTime > timeoutTime);
        if (stadium.CurrentScreen is not ShootoutScreen shootout) throw new ScriptException("no football match is running");
        while (maxKicks > 0 && shootout.Exists() && !stadium.HasOpenWindow)
        {
            if (shootout.CardButtonLayer.Children.FirstOrDefault(IsUsableCardButton) is Element cardButton)
                yield return SimulatedPointer.Tap(cardButton.ScreenCentre);
            else if (shootout.Pitch.ZonePicker.IsOpen || stadium.Spotlight.IsLessonShown)
            {
                yield return TapGoalZone(shootout, alwaysSucceeds);
                if (shootout.Pitch.ZonePicker.ChosenZone != 0) maxKicks--;
            }
            // After the player has chosen a zone, the opponent can still play a shield card, which blocks trick cards. So remove any shield and activate the
            // trick cards again.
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
        var zone = defenders != null && shootout.Pitch.ZonePicker.SelectableZones.Contains(defenders.ShotTargetZone)
            ? defenders.ShotTargetZone
            : PickRandomSelectableZone(shootout);
        yield return SimulatedPointer.Tap(shootout.Pitch.ZonePicker.ToScreen(GoalZonePicker.GetZoneCenter(zone)));
    }

    /// <summary>Activates cards that let the player win this kick: the player's own shot scores, but an opponent's shot fails.</summary>
    private static void ForceSuccessfulKick(ShootoutScreen shootout)
    {
        if (shootout.playWithEnemy) shootout.ActiveCardEffects.all_option_false();
        int[] cardIds = shootout.playWithEnemy
            ? [FootballCard.LaserCardId, FootballCard.DizzyPlayerCardId, FootballCard.BirdCardId, FootballCard.PowerCutCardId]
            : [FootballCard.StrongShieldCardId, FootballCard.FireBallCardId];
        foreach (var cardId in cardIds) shootout.ActiveCardEffects.active_option(cardId);
    }

    private static int PickRandomSelectableZone(ShootoutScreen shootout) =>
        World.Current.EffectsRandom.PickItem(shootout.Pitch.ZonePicker.SelectableZones.ToArray());
}
