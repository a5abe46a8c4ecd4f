namespace Tarnvik.Football;

/// <summary>Takes the player's part on the pitch: for the teaser, and for scripts.</summary>
internal static class AutoKicker
{
    /// <summary>So long the stadium may show no pitch before there is nothing to play.</summary>
    private const double Patience = 15;

    /// <summary>Chooses each place after a moment, as somebody who is being watched would.</summary>
    public static IEnumerator Watchable(Arena arena)
    {
        while (true)
        {
            yield return Wait.Until(() => arena.Pitch.Mouth.IsOpen);
            yield return Wait.Seconds(1);
            arena.Pitch.Mouth.Choose(AnyPlace(arena));
        }
    }

    /// <summary>Taps every offer, every defender and a place, until the game is over or a window asks something.</summary>
    /// <param name="surely">Every kick goes the player's way.</param>
    public static IEnumerator Play(Stadium stadium, int kicks = int.MaxValue, bool surely = false)
    {
        var clock = World.Current.Clock;
        var end = clock.RealTime + Patience;
        yield return Wait.Until(() => stadium.Shown is Arena || clock.RealTime > end);
        if (stadium.Shown is not Arena arena) throw new ScriptException("no football is being played");
        while (kicks > 0 && arena.Exists() && !stadium.HasWindow)
        {
            if (arena.Offers.Children.FirstOrDefault(IsOnOffer) is Element offer) yield return Finger.Tap(offer.ScreenCentre);
            else if (arena.Pitch.Mouth.IsOpen || stadium.Spotlight.IsShown)
            {
                yield return Choose(arena, surely);
                if (arena.Pitch.Mouth.Chosen != 0) kicks--;
            }
            // The other side may still raise a shield after the choice.
            else if (surely && arena.playWithEnemy) Rig(arena);
            yield return null;
        }
    }

    private static bool IsOnOffer(SceneObject offer) => offer is OptionButton { Touchable: true, IsUsable: true, Scale.X: 1 };

    private static IEnumerator Choose(Arena arena, bool surely)
    {
        var defenders = arena.Pitch.Grass.Children.OfType<Defenders>().FirstOrDefault();
        foreach (var defender in defenders?.Standing.ToArray() ?? []) yield return Finger.Tap(defender.ScreenCentre);
        if (surely) Rig(arena);
        var place = defenders != null && arena.Pitch.Mouth.Free.Contains(defenders.Mark) ? defenders.Mark : AnyPlace(arena);
        yield return Finger.Tap(arena.Pitch.Mouth.ToScreen(GoalMouth.PlaceOf(place)));
    }

    /// <summary>A burning ball behind the strong shield always goes in, and nobody scores through four tricks.</summary>
    private static void Rig(Arena arena)
    {
        if (arena.playWithEnemy) arena.Flags.all_option_false();
        int[] options = arena.playWithEnemy
            ? [MatchOption.Laser, MatchOption.DizzyPlayer, MatchOption.Bird, MatchOption.PowerCut]
            : [MatchOption.Separ_ghodrati1, MatchOption.FireBall];
        foreach (var option in options) arena.Flags.active_option(option);
    }

    private static int AnyPlace(Arena arena) => World.Current.Decoration.Pick(arena.Pitch.Mouth.Free.ToArray());
}
