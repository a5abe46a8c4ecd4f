/*
 * Fills the given root with sound components and a StadiumScene, whose group_mgr is told that it
 * is not on the main page. Won matches are passed on to the contests, and four script commands are
 * registered that play this stadium.
 */
using Tarnvik.Board;
using Tarnvik.Football;
using Tarnvik.Net;
using Tarnvik.Social;

namespace Tarnvik;

/// <summary>Builds the scene of the stadium, a mini-game with penalty shoot-outs.</summary>
internal static class FootballScene
{
    public static void Build(SceneObject root)
    {
        var world = World.Current;
        root.Add(new SceneObject("Sound") { Components = [new SoundBase(), new MusicBase()] });
        var stadium = new StadiumScene(root, new group_mgr(isOnMainPage: false));
        stadium.MatchWon.Add(ContestScoring.AddWonMatchToContests);
        // The lambdas capture this stadium, so they are assigned again on each build. Older ones
        // would act on the previous stadium.
        world.AutoPlayModesByName["kick"] = () => FootballAutoPlayer.Play(stadium, maxKicks: 1);
        world.AutoPlayModesByName["goal"] = () => FootballAutoPlayer.Play(stadium, maxKicks: 1, alwaysSucceeds: true);
        world.AutoPlayModesByName["football"] = () => FootballAutoPlayer.Play(stadium);
        world.AutoPlayModesByName["champion"] = () => FootballAutoPlayer.Play(stadium, alwaysSucceeds: true);
    }
}
