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
        var stadium = new Stadium(root, new group_mgr(onPage: false));
        stadium.MatchWon.Add(Contests.CountMatch);
        world.WaysToPlay["kick"] = () => AutoKicker.Play(stadium, kicks: 1);
        world.WaysToPlay["goal"] = () => AutoKicker.Play(stadium, kicks: 1, surely: true);
        world.WaysToPlay["football"] = () => AutoKicker.Play(stadium);
        world.WaysToPlay["champion"] = () => AutoKicker.Play(stadium, surely: true);
    }
}
