using Tarnvik.Board;
using Tarnvik.Football;
using Tarnvik.Net;
using Tarnvik.Social;

namespace Tarnvik;

/// <summary>The stadium: penalty shoot-outs in six leagues, practice, and levels of its own.</summary>
internal static class FootballScene
{
    public static void Build(SceneObject root)
    {
        var world = World.Current;
        root.Add(new SceneObject("Sound") { Components = [new SoundBase(), new MusicBase()] });
        var stadium = new StadiumScene(root, new group_mgr(onPage: false));
        stadium.MatchWon.Add(Contests.AddWonMatch);
        world.AutoPlayModes["kick"] = () => AutoKicker.Play(stadium, kicks: 1);
        world.AutoPlayModes["goal"] = () => AutoKicker.Play(stadium, kicks: 1, surely: true);
        world.AutoPlayModes["football"] = () => AutoKicker.Play(stadium);
        world.AutoPlayModes["champion"] = () => AutoKicker.Play(stadium, surely: true);
    }
}
