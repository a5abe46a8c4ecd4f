using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.LevelUi;

/// <summary>Music, sounds and vibrations; during a level also the ways out of it. The game waits behind it.</summary>
internal static class SettingsMenu
{
    private static readonly string escapeWarning = $"اگر بیرون بروی، فرار بعدی فرداست یا پس از {EscapeRules.WinsForNextEscape} برد تازه";

    public static Window Build()
    {
        var window = new Window("Settings", Skin.WindowPanel) { Active = false, Size = (MenuParts.Width, 690), Offset = (0, -30) };
        window.Back = window.Close;
        var rows = AddSoundRows(new Column("rows") { Anchor = Anchor.Top, Offset = (0, 16), Size = (564, Element.Auto), Gap = 14, Fill = true });
        var fields = new Image("fields", Skin.InnerPanel.SpriteName) { Anchor = Anchor.Top, Offset = (0, 88), Children = [rows] };
        var cost = MenuParts.HeartCost();
        var warning = new Label("txt_warning", "", TextStyles.Heading with { Size = 26 })
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Size = (580, 44), MinFontSize = 20,
        };
        warning.Add(new ValueWatcher<string>(LeaveWarning, text => warning.Text = text));
        var again = IconTextButton("btn_again", Skin.BlueButton, "refresh", "از نو", Again);
        again.Label.Offset = (4, -5);
        again.Add(cost);
        again.Add(new VisibilityEvents { Opened = () => cost.Active = !LevelManager.THIS.chalesh_fararZur_Active });
        cost.Anchor = Anchor.Left;
        cost.Offset = (16, -5);
        cost.Size = (62, 62);
        window.With(
            Panels.Plaque("مکث"),
            fields,
            warning,
            new Row("ways")
            {
                Anchor = Anchor.Bottom, Offset = (0, -46), Gap = 20, FromRight = true,
                Children = [again, IconTextButton("btn_leave", Skin.OrangeButton, "leave", "خروج", Leave)],
            },
            MenuParts.CloseButton(window.Close));
        window.Add(new ValueWatcher<float>(() => rows.Height, height =>
        {
            fields.Size = (592, height + 40);
            warning.Offset = (0, height + 176);
            window.Size = (MenuParts.Width, height + 362);
        }));
        // A slider sets many values on its way; the last one is saved.
        window.Add(new VisibilityEvents { Closed = static () => World.Current.Store.TrySave() });
        return window;

        void Again()
        {
            var manager = LevelManager.THIS;
            if (manager.IsWon) GUIUtils.ReplayWonLevel(window);
            // An escape costs no heart, so it needs none.
            else if (manager.chalesh_fararZur_Active) manager.RestartLevel();
            else GUIUtils.StartGame();
        }

        void Leave()
        {
            if (LevelManager.THIS.IsWon) GUIUtils.ContinueAfterWin(window);
            else GUIUtils.ReturnToMap(window);
        }
    }

    /// <summary>The main page has the same in its options.</summary>
    public static Column AddSoundRows(Column rows)
    {
        // Only a controller trembles. To look for one takes time, and it may be plugged in while the rows are seen.
        var vibration = new VibrationRow { Active = false };
        rows.Add(new ValueWatcher<bool>(static () => World.Current.Platform.CanRumble, canRumble => vibration.Active = canRumble));
        return rows.With(
            new VolumeRow("Music", "موسیقی", Skin.RoundVioletButton, "music_on", "music_off", VolumeSetting.Music),
            new VolumeRow("Sound", "صداها", Skin.RoundBlueButton, "sound_on", "sound_off", VolumeSetting.Sounds),
            vibration);
    }

    private static Button IconTextButton(string name, PanelStyle look, string icon, string text, Action click)
    {
        var picture = new Image("icon", icon) { Anchor = Anchor.Right, Offset = (-22, -5), Size = (52, 52) };
        var button = new Button(name, look, text) { Size = (278, 84), Clicked = { click }, Children = [picture] };
        button.Label.Offset = (-24, -5);
        return button;
    }

    /// <summary>The heart was paid when the level began, and only a win brings it back.</summary>
    private static string LeaveWarning() =>
        LevelManager.THIS.chalesh_fararZur_Active ? escapeWarning
        : LevelManager.THIS.IsWon ? "این مرحله را بردی؛ بمان تا ستارههایت را ببینی"
        : Hearts.IsInfinite ? "قلب بیپایان داری؛ قلبی از دست نمیدهی"
        : InitScript.Instance.HasLevelCostLife ? "اگر بیرون بروی، قلب این مرحله را از دست میدهی"
        : "این مرحله قلبی از تو نگرفته است";
}
