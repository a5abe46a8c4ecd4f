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
        stadium.MatchWon.Add(ContestScoring.AddWonMatch);
        world.AutoPlayersByScriptWord["kick"] = () => AutoKicker.Play(stadium, maxKicks: 1);
        world.AutoPlayersByScriptWord["goal"] = () => AutoKicker.Play(stadium, maxKicks: 1, alwaysSucceeds: true);
        world.AutoPlayersByScriptWord["football"] = () => AutoKicker.Play(stadium);
        world.AutoPlayersByScriptWord["champion"] = () => AutoKicker.Play(stadium, alwaysSucceeds: true);
    }
}
