namespace Tarnvik.Progression;

/// <summary>The way into the levels, above the pool of the garden: it names the next level, or the step of the cup.</summary>
internal static class StartButton
{
    /// <param name="sound">Heard with the press.</param>
    public static Element Build(Main_marhaleHA levels, Action sound)
    {
        levels.btnStart_ui = Make("btnStart", $"مرحله {Main_marhaleHA.LevelsWon + 1}", sound, levels.startGame);
        levels.btnStart_ui.Add(new Image("forward", "arrow_left") { Anchor = Anchor.Left, Offset = (26, -6), Size = (66, 66) });
        levels.btnStart_ui_CUP = Make("btnStart_CUP", "", sound, levels.startGame);
        levels.btnStart_ui_CUP.Add(new Image("cup", "cup") { Anchor = Anchor.Left, Offset = (26, -8), Size = (88, 88) });
        levels.tex_numberGaamCUP = [levels.btnStart_ui_CUP.Label];
        (levels.NormalState, levels.CupState) = ([levels.btnStart_ui], [levels.btnStart_ui_CUP]);
        return new Element("start") { Anchor = Anchor.At(0.5f, 712 / 1280f), Pivot = (0.5f, 0.5f), Size = (416, 142), Children = [levels.btnStart_ui, levels.btnStart_ui_CUP] };
    }

    private static Button Make(string name, string text, Action sound, Action start)
    {
        var button = new Button(name, Skin.Main, text) { Anchor = Anchor.Stretch, Click = { sound, start } };
        button.Label.Offset = (20, -5);
        return button;
    }
}
