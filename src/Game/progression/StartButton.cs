namespace Tarnvik.Progression;

/// <summary>The way into the levels, above the pool of the garden.</summary>
internal static class StartButton
{
    public static Button Build(Main_marhaleHA levels)
    {
        var next = Math.Max(1, World.Current.Store.Int("akharinMarhale") + 1);
        var button = new Button("btnStart", Skin.Main, $"مرحله {next}")
        {
            Anchor = Anchor.At(0.5f, 712 / 1280f), Pivot = (0.5f, 0.5f), Size = (416, 142), Click = { levels.startGame },
            Children = [new Image("forward", "arrow_left") { Anchor = Anchor.Left, Offset = (26, -6), Size = (66, 66) }],
        };
        button.Label.Offset = (20, -5);
        return button;
    }
}
