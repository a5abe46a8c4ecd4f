using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>The garden and one button for the next level, in the place of the map of the lands, if the settings ask for it.</summary>
public sealed class StaticMapPlay : Element
{
    private static readonly Tuned<MapSwitcher> tuned = new("MapSwitcher");

    private readonly Button play = new("btn_next_level", Skin.Main)
    {
        Anchor = Anchor.Bottom, Offset = (0, -110), Size = (416, 142), Click = { PressPlay },
    };

    private StaticMapPlay() : base("StaticMapPlay")
    {
        Anchor = Anchor.Stretch;
        foreach (var picture in Land.Worn.Pictures) Add(new Scenery(picture, picture));
        Add(new Sides());
        Add(play);
        Add(new Watch { Opened = ShowLevel });
    }

    private static int Reached => Math.Min(Main_marhaleHA.LevelsWon + 1, LoadingManager.GetLastLevelNum());

    public static void Build(LevelStage stage)
    {
        if (!tuned.Value.staticMap) return;
        stage.Manager.ReplaceMap(stage.Root.Add(new Canvas("Static Map", Layers.Default) { Active = false, Children = [new StaticMapPlay()] }));
    }

    private static void PressPlay() => LevelsMap.Offer(Reached);

    private void ShowLevel() => play.Text = LevelsMap.IsCupNext(Reached) ? $"جام {Player.CupStep}" : $"مرحله {Reached}";
}

public sealed record MapSwitcher
{
    public bool staticMap { get; init; }
}
