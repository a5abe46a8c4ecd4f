using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Shows decorations around the board that warn of a hard level. Each of the three grades of difficulty has its own set.</summary>
public sealed class artSakhti_darvel : Component
{
    private readonly List<SceneObject> obj_sakhti_1 = [], obj_sakhti_2 = [], obj_sakhti_3 = [];

    protected override void OnEnabled() => LevelManager.OnEnterGame += levelMapDarvelColor;

    protected override void OnDisabled() => LevelManager.OnEnterGame -= levelMapDarvelColor;

    public void levelMapDarvelColor()
    {
        var grade = LevelManager.THIS.NullIfDestroyed()?.daraje_Level ?? 0;
        List<SceneObject>[] sets = [obj_sakhti_1, obj_sakhti_2, obj_sakhti_3];
        foreach (var (index, set) in sets.Index())
        {
            foreach (var decoration in set) decoration.Active = grade == index + 1;
        }
    }

    /// <summary>Creates the lanterns and skulls that warn of a hard level. They are hidden at first.</summary>
    /// <param name="background">The element behind the board, to which the lanterns are added.</param>
    /// <param name="panel">The panel above the board. The skulls are added to its edge.</param>
    public static artSakhti_darvel Build(Element background, Element panel)
    {
        var art = new artSakhti_darvel();
        Add(art.obj_sakhti_1, 1, "#FFFFFF");
        Add(art.obj_sakhti_2, 2, "#E7A8FF");
        Add(art.obj_sakhti_3, 3, "#FF9A8A");
        return art;

        void Add(List<SceneObject> set, int grade, string light)
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var lantern = new Image($"lantern_{grade}", "lantern")
                {
                    Active = false, IsTouchable = false, Anchor = Anchor.Top, Offset = (side * 276, 168), Size = (84, 112),
                    Color = Color.FromHex(light), Components = [new SwayAnimation(degrees: 5, verticalDistance: 0, side)],
                };
                background.Add(lantern);
                set.Add(lantern);
            }
            var skull = new Image($"skull_{grade}", $"skull_{grade}")
            {
                Active = false, IsTouchable = false, Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (310, 54), Size = (80, 80),
                Components = [new PulseAnimation()],
            };
            panel.Add(skull);
            set.Add(skull);
        }
    }
}
