using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.LevelUi;

/// <summary>Music, sounds and vibrations; during a level also the ways out of it. The game waits behind it.</summary>
internal static class SettingsMenu
{
    public static Window Build()
    {
        var window = new Window("Settings", Skin.Window) { Active = false, Size = (MenuParts.Width, 634), Offset = (0, -30) };
        void Close() => window.Close();
        window.Back = Close;
        var music = new LoudnessRow("Music", "موسیقی", Skin.RoundViolet, "music_on", "music_off", Loudness.Music);
        var sounds = new LoudnessRow("Sound", "صداها", Skin.RoundBlue, "sound_on", "sound_off", Loudness.Sounds);
        foreach (var part in (Element[])
        [
            new Image("plaque", Skin.Plaque.Picture) { Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 14), Size = (380, 94), Children = [new Label("تنظیمات", Skin.Plaque.Text) { Offset = (0, -3) }] },
            new Image("fields", Skin.Inner.Picture)
            {
                Anchor = Anchor.Top, Offset = (0, 88), Size = (592, 368),
                Children = [new Column("rows") { Anchor = Anchor.Stretch, Margin = new(14, 16, 14, 16), Gap = 14, Fill = true, Align = (0.5f, 0), Children = [music, sounds, new VibrationRow()] }],
            },
            new Row("ways")
            {
                Anchor = Anchor.Bottom, Offset = (0, -46), Gap = 20, FromRight = true,
                Children = [Way("btn_again", Skin.Blue, "refresh", "از نو", static () => LevelManager.THIS.RestartLevel()), Way("btn_leave", Skin.Orange, "leave", "رها میکنم", Leave)],
            },
            MenuParts.CloseButton(Close),
        ]) window.Add(part);
        window.Add(new SavedWhenShut());
        return window;

        void Leave()
        {
            window.Active = false;
            LevelManager.THIS.gameStatus = GameState.Map;
        }
    }

    private static Button Way(string name, Look look, string icon, string text, Action click)
    {
        var button = new Button(name, look, text) { Size = (278, 84), Click = { click }, Children = [new Image("icon", icon) { Anchor = Anchor.Right, Offset = (-22, -5), Size = (52, 52) }] };
        button.Label.Offset = (-24, -5);
        return button;
    }

    /// <summary>A slider sets many values on its way; the last one is saved.</summary>
    private sealed class SavedWhenShut : Component
    {
        protected override void OnDisabled() => World.Current.Store.Save();
    }
}
